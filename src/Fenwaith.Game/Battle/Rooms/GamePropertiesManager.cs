using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Game settings received from the server, including the enabled regions.</summary>
public static class GamePropertiesManager
{
    private const string EuropeanRegion = AppManager.EuropeanRegion;

    private static readonly (string Key, string Region)[] _regions =
    [
        ("regionAsia", "asia"), ("regionAUS", "au"), ("regionJapan", "jp"), ("regionUS", "us"),
        ("regionEU", EuropeanRegion), ("regionIN", "in"), ("regionKR", "kr"),
    ];

    private static readonly Dictionary<string, (string Host, int Port)> _servers = [];
    private static string _lastSettings = "";

    static GamePropertiesManager() => GameHost.GameStarting += static () =>
    {
        _servers.Clear();
        _lastSettings = "";
        Regions = [EuropeanRegion];
    };

    /// <summary>The enabled regions. There is always at least one.</summary>
    public static IReadOnlyList<string> Regions { get; private set; } = [EuropeanRegion];

    /// <summary>The server that hosts a region's rooms. Regions without a server of their own use the main game server.</summary>
    /// <inheritdoc cref="GameServer.GetAddress(bool)"/>
    public static RegionServer GetServer(string region, bool isServerLeft)
    {
        var hasOwnServer = _servers.TryGetValue(region, out var regionServer);
        var (host, port) = hasOwnServer && !isServerLeft ? regionServer : GameServer.GetAddress(isServerLeft);
        return new(region, host, port);
    }

    /// <param name="settingsText">Settings with integer values, and regions with the address of their server, for example
    /// "a:1&amp;b:2&amp;eu:host:5055".</param>
    public static void RestoreFromString(string settingsText)
    {
        _lastSettings = settingsText.Trim();
        _servers.Clear();
        foreach (var entry in Records.Split(_lastSettings, Separator.Setting))
        {
            if (Records.Split(entry, Separator.SettingValue) is [var key, var value])
            {
                if (GamePropertyKeys.IsKnown(key)) Preferences.Set(key, ConvertUtils.StringToInt(value));
            }
            else if (!ReadServer(entry)) Log.Error("Incorrect GameProperties:" + entry);
        }
        SetOverrideBestCloudServer();
    }

    private static bool ReadServer(string entry)
    {
        if (entry.Split(Separator.SettingValue, 2) is not [var region, var address]) return false;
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
        if (_lastSettings != "") RestoreFromString(_lastSettings);
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all enabled ones.</summary>
    public static void SetOverrideBestCloudServer()
    {
        Preferences.Delete(GameNetwork.PreferredRegionSetting);
        var enabledRegions = _regions.Where(static region => Preferences.GetInteger(region.Key) == 1);
        Regions = [.. enabledRegions.Select(static region => region.Region)];
        if (Regions.Count == 0) Regions = [EuropeanRegion];
        Log.Info("Cloud Region Flag = " + string.Join(", ", Regions));
    }
}
