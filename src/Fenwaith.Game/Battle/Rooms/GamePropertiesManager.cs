using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Settings of the game that the server hands out. They also say which regions may be used.</summary>
public static class GamePropertiesManager
{
    private const string Europe = AppManager.EuropeanRegion;

    private static readonly (string Key, string Region)[] _regions =
    [
        ("regionAsia", "asia"), ("regionAUS", "au"), ("regionJapan", "jp"), ("regionUS", "us"),
        ("regionEU", Europe), ("regionIN", "in"), ("regionKR", "kr"),
    ];

    private static readonly Dictionary<string, (string Host, int Port)> _servers = [];
    private static string _lastJson = "";

    static GamePropertiesManager() => GameHost.Fresh += static () =>
    {
        _servers.Clear();
        _lastJson = "";
        Regions = [Europe];
    };

    /// <summary>Those that may be used, one at least.</summary>
    public static IReadOnlyList<string> Regions { get; private set; } = [Europe];

    /// <summary>Where a region's rooms are. One without a server of its own is played on the one that stands for all.</summary>
    public static RegionServer ServerOf(string region)
    {
        var (host, port) = !GameServer.IsLeft && _servers.TryGetValue(region, out var own) ? own : GameServer.Address;
        return new(region, host, port);
    }

    /// <param name="text">
    /// Keys and whole numbers, or regions and the addresses of their rooms, as in "a:1&amp;b:2&amp;eu:host:5055".
    /// </param>
    public static void RestoreFromString(string text)
    {
        _lastJson = text.Trim();
        _servers.Clear();
        foreach (var piece in Records.Split(_lastJson, Separator.Setting))
        {
            if (Records.Split(piece, Separator.SettingValue) is [var key, var value])
            {
                if (PropertyKeys.IsKnown(key)) Preferences.Set(key, ConvertUtils.StringToInt(value));
            }
            else if (!ReadServer(piece)) FWDebug.LogError("Incorrect GameProperties:" + piece);
        }
        SetOverrideBestCloudServer();
    }

    private static bool ReadServer(string piece)
    {
        if (piece.Split(Separator.SettingValue, 2) is not [var region, var address]) return false;
        if (CommandLine.AddressIn(address) is not { } server) return false;
        _servers[region] = server;
        return true;
    }

    /// <summary>After a change of user, which wipes the preferences. The server's first answer may still be on its way.</summary>
    public static void RestorePrevious()
    {
        if (_lastJson != "") RestoreFromString(_lastJson);
    }

    /// <summary>The next connection tries all regions again.</summary>
    public static void SetOverrideBestCloudServer()
    {
        Preferences.Delete(GameNetwork.BestRegionPreference);
        var enabled = _regions.Where(static region => Preferences.Whole(region.Key) == 1);
        Regions = [.. enabled.Select(static region => region.Region)];
        if (Regions.Count == 0) Regions = [Europe];
        FWDebug.Log("Cloud Region Flag = " + string.Join(", ", Regions));
    }
}
