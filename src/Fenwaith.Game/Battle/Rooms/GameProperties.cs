namespace Fenwaith.Game;

/// <summary>Settings that the server sends to all games, and the regions that they enable. They are stored for the next start.</summary>
internal sealed class GameProperties
{
    public const string EuropeanRegion = "eu";

    /// <summary>Name of the setting for the region that is tried first. While it is empty, all enabled regions are tried.</summary>
    public const string PreferredRegionSetting = "bestRegion";

    /// <summary>The names of all regions, and the settings that enable them. The server determines the spelling of both.</summary>
    private static readonly (string Setting, string Region)[] _regions =
    [
        ("regionAsia", "asia"), ("regionAUS", "au"), ("regionJapan", "jp"), ("regionUS", "us"),
        ("regionEU", EuropeanRegion), ("regionIN", "in"), ("regionKR", "kr"),
    ];

    private readonly Dictionary<string, int> _settings = [];

    /// <summary>The addresses of regions that have a server of their own.</summary>
    private readonly Dictionary<string, (string Host, int Port)> _regionServers = [];

    /// <summary>The enabled regions. There is always at least one.</summary>
    public IReadOnlyList<string> Regions { get; private set; } = [EuropeanRegion];

    /// <summary>Applies the server's message, for example "a:1&amp;b:2&amp;eu:host:5055". Skips unknown and invalid entries.</summary>
    public void Apply(string message)
    {
        _settings.Clear();
        _regionServers.Clear();
        foreach (var entry in Records.Split(message.Trim(), Separator.Setting)) ReadEntry(entry);
        StoreSettings();
    }

    /// <summary>Reads a setting such as "a:1", or a region's address, which has more parts, such as "eu:host:5055".</summary>
    private void ReadEntry(string entry)
    {
        if (Records.Split(entry, Separator.SettingValue) is [var setting, var value])
        {
            if (GamePropertyKeys.IsKnown(setting)) _settings[setting] = ConvertUtils.StringToInt(value);
            return;
        }
        var nameAndAddress = entry.Split(Separator.SettingValue, 2);
        if (nameAndAddress is [var region, var address] && CommandLine.ParseAddress(address) is { } server)
            _regionServers[region] = server;
        else Log.Error("Incorrect GameProperties:" + entry);
    }

    /// <summary>Applies the last message again after another user has signed in, because that clears the preferences.</summary>
    public void ApplyAgain()
    {
        if (_settings.Count > 0) StoreSettings();
    }

    private void StoreSettings()
    {
        foreach (var (name, value) in _settings) Preferences.Set(name, value);
        ResetRegions();
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all regions that are enabled now.</summary>
    public void ResetRegions()
    {
        Preferences.Delete(PreferredRegionSetting);
        var enabledRegions = _regions.Where(static entry => Preferences.GetInteger(entry.Setting) == 1);
        Regions = [.. enabledRegions.Select(static entry => entry.Region)];
        if (Regions.Count == 0) Regions = [EuropeanRegion];
        Log.Info("Cloud Region Flag = " + string.Join(", ", Regions));
    }

    /// <summary>The servers of the preferred region or, if there is none, of all enabled ones.</summary>
    /// <param name="usesLocalServer">Whether to use the server in this process, even if the player has chosen another one.</param>
    public RegionServer[] FindServers(bool usesLocalServer)
    {
        var preferredRegion = Preferences.GetText(PreferredRegionSetting);
        IReadOnlyList<string> regions = preferredRegion is { Length: > 0 } ? [preferredRegion] : Regions;
        return [.. regions.Select(region => GetServer(region, usesLocalServer))];
    }

    /// <summary>The server that hosts a region's rooms. Regions without a server of their own use the main game server.</summary>
    public RegionServer GetServer(string region, bool usesLocalServer)
    {
        if (!usesLocalServer && _regionServers.TryGetValue(region, out var ownServer))
            return new(region, ownServer.Host, ownServer.Port);
        var (host, port) = GameServer.GetAddress(usesLocalServer);
        return new(region, host, port);
    }
}
