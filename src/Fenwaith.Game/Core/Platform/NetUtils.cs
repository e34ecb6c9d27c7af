using System.Net.NetworkInformation;

namespace Fenwaith.Game;

/// <summary>
/// Hardware identifiers. A desktop computer only has the address of its network adapter, which is never sent to a server.
/// </summary>
public static class NetUtils
{
    private static bool _isMacAddressResolved;

    static NetUtils() => GameHost.GameStarting += static () => _isMacAddressResolved = false;

    public static string GetMacAddress()
    {
        if (!_isMacAddressResolved) Log.Info("MacAddress = ");
        _isMacAddressResolved = true;
        return "";
    }

    public static string GetIMEI() => "";

    /// <summary>Returns the hardware address of the first network adapter that has one, for troubleshooting.</summary>
    public static string ShowNetworkInterfaces()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces()
                .Select(static adapter => adapter.GetPhysicalAddress().ToString())
                .FirstOrDefault(static address => address != "", "");
        }
        catch (NetworkInformationException error)
        {
            Log.Info(error.Message);
            return "";
        }
    }

    public static string GetAdvertisingIdentifier() => "";
    public static string GetVendorIdentifier() => "";
}
