using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Game settings from the server, including the enabled regions. They are stored for the next start.</summary>
public static partial class GamePropertiesManager
{
    public const string EuropeanRegion = "eu";

    /// <summary>The names of all regions, and the settings that enable them. The server determines the spelling of both.</summary>
    private static readonly (string Setting, string Region)[] _regions =
    [
        ("regionAsia", "asia"), ("regionAUS", "au"), ("regionJapan", "jp"), ("regionUS", "us"),
        ("regionEU", EuropeanRegion), ("regionIN", "in"), ("regionKR", "kr"),
    ];

    private static ReceivedGameSettings? _lastSettings;

    static GamePropertiesManager() => GameHost.GameStarting += static () =>
    {
        _lastSettings = null;
        Regions = [EuropeanRegion];
    };

    /// <summary>The enabled regions. There is always at least one.</summary>
    public static IReadOnlyList<string> Regions { get; private set; } = [EuropeanRegion];

    /// <summary>The server that hosts a region's rooms. Regions without a server of their own use the main game server.</summary>
    /// <param name="usesLocalServer">Whether to use the server in this process, even if the player has chosen another one.</param>
    public static RegionServer GetServer(string region, bool usesLocalServer)
    {
        if (!usesLocalServer && _lastSettings?.RegionServers.TryGetValue(region, out var ownServer) == true)
            return new(region, ownServer.Host, ownServer.Port);
        var (host, port) = GameServer.GetAddress(usesLocalServer);
        return new(region, host, port);
    }

    public static void RestoreFromString(string settingsText) => Apply(ReceivedGameSettings.Parse(settingsText.Trim()));

    /// <summary>Applies the last received settings again after another user has signed in, because that clears the preferences.</summary>
    public static void RestorePrevious()
    {
        if (_lastSettings is { } settings) Apply(settings);
    }

    private static void Apply(ReceivedGameSettings settings)
    {
        _lastSettings = settings;
        foreach (var (name, value) in settings.Numbers) Preferences.Set(name, value);
        ForgetPreferredRegion();
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all regions that are enabled now.</summary>
    public static void ForgetPreferredRegion()
    {
        Preferences.Delete(GameServerConnection.PreferredRegionSetting);
        Regions = [.. _regions.Where(static row => Preferences.GetInteger(row.Setting) == 1).Select(static row => row.Region)];
        if (Regions.Count == 0) Regions = [EuropeanRegion];
        Log.Info("Cloud Region Flag = " + string.Join(", ", Regions));
    }
}

/// <summary>The settings in a server's message: numbers by name, and the addresses of regions with a server of their own.</summary>
internal sealed class ReceivedGameSettings
{
    public Dictionary<string, int> Numbers { get; } = [];
    public Dictionary<string, (string Host, int Port)> RegionServers { get; } = [];

    /// <summary>Reads a message such as "a:1&amp;b:2&amp;eu:host:5055". Logs and skips invalid entries.</summary>
    public static ReceivedGameSettings Parse(string message)
    {
        var settings = new ReceivedGameSettings();
        foreach (var entry in Records.Split(message, Separator.Setting))
        {
            if (Records.Split(entry, Separator.SettingValue) is [var key, var value])
            {
                if (GamePropertyKeys.IsKnown(key)) settings.Numbers[key] = ConvertUtils.StringToInt(value);
            }
            else if (entry.Split(Separator.SettingValue, 2) is [var region, var address]
                && CommandLine.ParseAddress(address) is { } server) settings.RegionServers[region] = server;
            else Log.Error("Incorrect GameProperties:" + entry);
        }
        return settings;
    }
}
