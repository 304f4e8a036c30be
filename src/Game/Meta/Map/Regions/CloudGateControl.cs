using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Clouds over what the player has not seen yet. Its animator parts them in the state "Clear".</summary>
public sealed class CloudGateControl : Component
{
    private const string clearState = "Clear";

    [Required]
    private Animator _animator;

    [Content]
    private SceneObject? _clearGateParticlesPrefab;

    private SceneObject? _clearGateParticles;

    public void CreateGateClearParticles()
    {
        if (_clearGateParticlesPrefab != null)
            _clearGateParticles = Transform.InstantiateChild(_clearGateParticlesPrefab);
    }

    public IEnumerator<Wait> ClearGateRoutine()
    {
        _animator.Play(clearState);
        while (IsActiveAndEnabled && _animator.isPlaying())
            yield return Wait.Frame;
        Destroy(_clearGateParticles);
    }
}

/// <summary>A region that is entered for the first time lies under clouds, which part before the player's eyes.</summary>
public sealed class RegionReveal : Component
{
    [Required]
    private CloudGateControl clouds;

    private int shownRegion;

    protected override void OnEnabled()
    {
        MessengerEvents.MainMapState.OnRegionTransition.AddListener(Cover);
        RegionManager.UpdateRegionUiEvent.AddListener(NoteRegion);
    }

    protected override void OnDisabled()
    {
        MessengerEvents.MainMapState.OnRegionTransition.RemoveListener(Cover);
        RegionManager.UpdateRegionUiEvent.RemoveListener(NoteRegion);
        clouds.SceneObject.Active = false;
    }

    private void NoteRegion() => shownRegion = RegionManager.Instance.GetCurrentRegionId();

    private void Cover()
    {
        // The map is also entered anew for a configuration that brings no region.
        if (shownRegion == RegionManager.Instance.GetCurrentRegionId())
            return;
        clouds.SceneObject.Active = true;
        MapQueue.AddLocking(Part(), int.MinValue, nameof(RegionReveal));
    }

    private IEnumerator<Wait> Part()
    {
        try
        {
            AudioAssistant.Shot("RegionRevealed");
            clouds.CreateGateClearParticles();
            yield return Wait.For(clouds.ClearGateRoutine());
        }
        finally
        {
            if (clouds != null)
                clouds.SceneObject.Active = false;
        }
    }
}

/// <summary>For the close button of a panel that promises more levels. Nothing follows from closing it.</summary>
public sealed class MoreLevelSoon : Component
{
    public void OnCloseMoreLevelsSoon()
    {
    }
}
