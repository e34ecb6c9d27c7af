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

    /// <summary>The last settings that the server has sent. Null until then.</summary>
    private static ReceivedGameSettings? _lastSettings;

    static GamePropertiesManager() => GameHost.GameStarting += static () =>
    {
        _lastSettings = null;
        Regions = [EuropeanRegion];
    };

    /// <summary>The enabled regions. There is always at least one.</summary>
    public static IReadOnlyList<string> Regions { get; private set; } = [EuropeanRegion];

    /// <summary>The server that hosts a region's rooms. Regions without a server of their own use the main game server.</summary>
    /// <inheritdoc cref="GameServer.GetAddress(bool)"/>
    public static RegionServer GetServer(string region, bool isServerLeft)
    {
        if (!isServerLeft && _lastSettings?.RegionServers.TryGetValue(region, out var ownServer) == true)
            return new(region, ownServer.Host, ownServer.Port);
        var (host, port) = GameServer.GetAddress(isServerLeft);
        return new(region, host, port);
    }

    /// <summary>Applies the settings in a message from the server.</summary>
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
        SetOverrideBestCloudServer();
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all enabled ones.</summary>
    public static void SetOverrideBestCloudServer()
    {
        Preferences.Delete(GameServerConnection.PreferredRegionSetting);
        var enabledRegions = _regions.Where(static region => Preferences.GetInteger(region.Key) == 1);
        Regions = [.. enabledRegions.Select(static region => region.Region)];
        if (Regions.Count == 0) Regions = [EuropeanRegion];
        Log.Info("Cloud Region Flag = " + string.Join(", ", Regions));
    }
}
