namespace Game;

/// <summary>Corrections for devices that report a wrong safe area.</summary>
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

    /// <param name="deviceModel">As in <see cref="Device.Model"/>.</param>
    /// <param name="multiplier_top">The factor for the inset at the top; 0 leaves it as it is.</param>
    public readonly record struct safeAdjust(string deviceModel, float multiplier_top, float multiplier_bot);
}
