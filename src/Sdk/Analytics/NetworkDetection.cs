using System.Net.NetworkInformation;
using Engine;

namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>How the machine is connected. The platform's word for any local network, cable too, is "WIFI".</summary>
public sealed class NetworkDetection
{
    public const string UNKNOWN = "UNKNOWN";

    public string GetNetworkType()
    {
        try
        {
            return Device.HasNetwork ? "WIFI" : "NONE";
        }
        catch (NetworkInformationException)
        {
            return UNKNOWN;
        }
    }
}
