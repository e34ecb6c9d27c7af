using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Game settings received from the server, including the enabled regions.</summary>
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

    static GamePropertiesManager() => GameHost.Starting += static () =>
    {
        _servers.Clear();
        _lastJson = "";
        Regions = [Europe];
    };

    /// <summary>The enabled regions. There is always at least one.</summary>
    public static IReadOnlyList<string> Regions { get; private set; } = [Europe];

    /// <summary>The server that hosts a region's rooms. Regions without a server of their own use the main game server.</summary>
    public static RegionServer ServerOf(string region)
    {
        var (host, port) = !GameServer.IsLeft && _servers.TryGetValue(region, out var own) ? own : GameServer.Address;
        return new(region, host, port);
    }

    /// <param name="text">Integer settings by key, and regions with the address of their server, as in
    /// "a:1&amp;b:2&amp;eu:host:5055".</param>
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
        if (CommandLine.ParseAddress(address) is not { } server) return false;
        _servers[region] = server;
        return true;
    }

    /// <summary>
    /// Applies the last received settings again after another user has signed in, because that clears the preferences. Does nothing if no
    /// settings have arrived yet.
    /// </summary>
    public static void RestorePrevious()
    {
        if (_lastJson != "") RestoreFromString(_lastJson);
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all enabled ones.</summary>
    public static void SetOverrideBestCloudServer()
    {
        Preferences.Delete(GameNetwork.BestRegionPreference);
        var enabled = _regions.Where(static region => Preferences.GetInteger(region.Key) == 1);
        Regions = [.. enabled.Select(static region => region.Region)];
        if (Regions.Count == 0) Regions = [Europe];
        FWDebug.Log("Cloud Region Flag = " + string.Join(", ", Regions));
    }
}
