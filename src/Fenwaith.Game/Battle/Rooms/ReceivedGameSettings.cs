using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The settings in a server's message: whole numbers by name, and the addresses of regions that have a server of their own.</summary>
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
