using Engine;

namespace deviceYearClass;

/// <summary>How strong the machine is, as the year in which it would have been a good one.</summary>
public static class YearClass
{
    private const int MemoryOf2015 = 3072;

    public static int DeviceYearClass { get; } = Device.Memory > MemoryOf2015 ? 2015 : 2014;
}
