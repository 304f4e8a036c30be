namespace Game;

/// <summary>Switches another object on and off.</summary>
public sealed class ObjectPingPong : PingPong
{
    public SceneObject? ObjectToToggleOnOff;

    /// <summary>From -1 to 1: the higher, the longer it is on.</summary>
    public float switchBias;

    protected override void OnFrame() => ObjectToToggleOnOff.SetActive(Math.Clamp(switchBias, -1, 1) + MathF.Sin(Phase) >= 0);
}
