using Backend.Analytics;
using Backend.Identities;
using Backend.Predictions;
using Backend.Status;

namespace Backend;

/// <summary>All that the backend serves, a line for each folder.</summary>
internal static class Services
{
    public static void Open(Backstage stage)
    {
        Markwell.Open(stage);

        ServerTime.Open(stage);
        Whirlen.Open(stage);
        Nevrin.Open(stage);
    }
}
