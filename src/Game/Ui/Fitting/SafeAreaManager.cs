namespace Game;

/// <summary>Corrections for machines that say too much or too little about what covers their screen.</summary>
public sealed class SafeAreaManager : Component
{
    public List<safeAdjust> safeDevices = [];

    public enum safeEdge
    {
        top,
        bottom,
        left,
        right,
    }

    public static SafeAreaManager? m { get; private set; }

    public float GetSafeAreaMultiplierByDevice(safeEdge edge)
    {
        var model = Device.Model;
        var device = safeDevices.Find(candidate => candidate.deviceModel == model);
        var multiplier = edge switch
        {
            safeEdge.top => device.multiplier_top,
            safeEdge.bottom => device.multiplier_bot,
            _ => 1,
        };
        return multiplier > 0 ? multiplier : 1;
    }

    protected override void OnCreated() => m = this;

    /// <param name="deviceModel">As <see cref="Device.Model"/> says it.</param>
    /// <param name="multiplier_top">0 leaves the edge as it is.</param>
    public readonly record struct safeAdjust(string deviceModel, float multiplier_top, float multiplier_bot);
}
