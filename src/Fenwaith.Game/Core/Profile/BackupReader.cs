using System.Text.Json;
using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Reads backups of players' profiles, which are JSON objects with the keys of the profile.</summary>
internal static class BackupReader
{
    public static bool IsValid(IReadOnlyDictionary<string, string> entries) => entries.ContainsKey(Keys.PlayerName);

    /// <summary>Returns the name of the player that a backup belongs to, or an empty string if there is none.</summary>
    public static string ReadPlayerName(string json) =>
        json == "" ? "" : Read(json).GetValueOrDefault(Keys.PlayerName, "");

    public static OrderedDictionary<string, string> Read(string json)
    {
        OrderedDictionary<string, string> entries = [];
        using var document = JsonDocument.Parse(json);
        foreach (var property in document.RootElement.EnumerateObject())
        {
            var text = property.Value.ValueKind switch
            {
                JsonValueKind.String => property.Value.GetString(),
                JsonValueKind.Number => property.Value.GetRawText(),
                JsonValueKind.True => bool.TrueString,
                JsonValueKind.False => bool.FalseString,
                _ => null,
            };
            if (text != null) entries[property.Name] = text;
        }
        return entries;
    }
}
