using Fenwaith.Net;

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

    private GamePropertiesMessage? _lastMessage;

    /// <summary>The enabled regions. There is always at least one.</summary>
    public IReadOnlyList<string> Regions { get; private set; } = [EuropeanRegion];

    public void Apply(string message) => Apply(GamePropertiesMessage.Parse(message.Trim()));

    /// <summary>Applies the last message again after another user has signed in, because that clears the preferences.</summary>
    public void ApplyAgain()
    {
        if (_lastMessage is { } message) Apply(message);
    }

    private void Apply(GamePropertiesMessage message)
    {
        _lastMessage = message;
        foreach (var (name, value) in message.Settings) Preferences.Set(name, value);
        ResetRegions();
    }

    /// <summary>Forgets the preferred region, so that the next connection tries all regions that are enabled now.</summary>
    public void ResetRegions()
    {
        Preferences.Delete(PreferredRegionSetting);
        Regions = [.. _regions.Where(static row => Preferences.GetInteger(row.Setting) == 1).Select(static row => row.Region)];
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
        if (!usesLocalServer && _lastMessage?.RegionServers.TryGetValue(region, out var ownServer) == true)
            return new(region, ownServer.Host, ownServer.Port);
        var (host, port) = GameServer.GetAddress(usesLocalServer);
        return new(region, host, port);
    }
}

/// <summary>The server's message with the game's properties, for example "a:1&amp;b:2&amp;eu:host:5055".</summary>
internal sealed class GamePropertiesMessage
{
    /// <summary>Numbers by name.</summary>
    public Dictionary<string, int> Settings { get; } = [];

    /// <summary>Addresses of the regions that have a server of their own.</summary>
    public Dictionary<string, (string Host, int Port)> RegionServers { get; } = [];

    /// <summary>Reads a message. Logs and skips invalid entries.</summary>
    public static GamePropertiesMessage Parse(string text)
    {
        var message = new GamePropertiesMessage();
        foreach (var entry in Records.Split(text, Separator.Setting))
        {
            if (Records.Split(entry, Separator.SettingValue) is [var key, var value])
            {
                if (GamePropertyKeys.IsKnown(key)) message.Settings[key] = ConvertUtils.StringToInt(value);
            }
            else if (entry.Split(Separator.SettingValue, 2) is [var region, var address]
                && CommandLine.ParseAddress(address) is { } server) message.RegionServers[region] = server;
            else Log.Error("Incorrect GameProperties:" + entry);
        }
        return message;
    }
}
