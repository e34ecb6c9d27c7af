namespace Fenwaith.Game;

/// <summary>Hardware identifiers. A desktop computer gives none of them away, so each is an empty text.</summary>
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
    public static string ShowNetworkInterfaces() => "";
    public static string GetAdvertisingIdentifier() => "";
    public static string GetVendorIdentifier() => "";
}
