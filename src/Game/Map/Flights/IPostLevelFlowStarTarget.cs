using System.Numerics;

namespace Game;

/// <summary>Something on the map to which a star flies after a won level.</summary>
public interface IPostLevelFlowStarTarget
{
    void OnTargetHit();

    /// <summary>Makes itself known on the bus, before the call returns.</summary>
    void OnMapFxTargetRequested();

    Vector3 GetTargetPosition();

    Transform? GetTargetTransform();

    bool HasTarget();

    /// <summary>The level has brought it something that has not been shown yet.</summary>
    bool IsScheduled();

    void Unschedule();
}

/// <summary>A live event that shows on the map what a level has brought it.</summary>
public interface IPostLevelFlowClient
{
    /// <inheritdoc cref="IPostLevelFlowStarTarget.IsScheduled"/>
    bool IsScheduled();

    void Unschedule();

    int GetPointsAmount();

    /// <summary>How many times over those points count.</summary>
    int GetRepeatsAmount();
}
