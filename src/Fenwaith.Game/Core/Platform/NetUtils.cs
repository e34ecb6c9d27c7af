using System.Net.NetworkInformation;

namespace Fenwaith.Game;

/// <summary>Hardware identifiers. Nothing of them leaves the machine, and a desktop computer has no others than its network's.</summary>
public static class NetUtils
{
    private static bool _isMacAddressResolved;

    static NetUtils() => GameHost.Fresh += static () => _isMacAddressResolved = false;

    public static string GetMacAddress()
    {
        if (!_isMacAddressResolved) FWDebug.Log("MacAddress = ");
        _isMacAddressResolved = true;
        return "";
    }

    public static string GetIMEI() => "";

    /// <summary>The first address that a network interface has, for whoever looks for a fault in the network.</summary>
    public static string ShowNetworkInterfaces()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces()
                .Select(static one => one.GetPhysicalAddress().ToString())
                .FirstOrDefault(static address => address != "", "");
        }
        catch (NetworkInformationException error)
        {
            FWDebug.LogRuntime(error.Message);
            return "";
        }
    }

    public static string GetAdvertisingIdentifier() => "";
    public static string GetVendorIdentifier() => "";
}
