using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A player's profile as the game sends it: texts under the keys of <see cref="ProfileKeys"/>.</summary>
public sealed class Profile(OrderedDictionary<string, string> values)
{
    /// <summary>Returns null if the text isn't a flat JSON object whose values are texts.</summary>
    public static Profile? Read(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try { return JsonSerializer.Deserialize<OrderedDictionary<string, string>>(json) is { } values ? new(values) : null; }
        catch (JsonException) { return null; }
    }

    /// <summary>Writes the whole profile, or a part of it, in the format that the game reads.</summary>
    public string ToJson(Func<string, bool>? isWanted = null)
    {
        var wanted = isWanted == null ? values : new(values.Where(pair => isWanted(pair.Key)));
        return JsonSerializer.Serialize(wanted);
    }

    public IEnumerable<string> Keys => values.Keys;

    public string this[string key]
    {
        get => values.GetValueOrDefault(key) ?? "";
        set => values[key] = value;
    }

    /// <summary>
    /// Whether two profiles are the same, except for values that the game changes by itself. A 0 is the same as a missing value.
    /// </summary>
    public bool IsSimilarTo(Profile other) => Keys.Union(other.Keys).Except(_autoKeys).All(key => Normalize(key) == other.Normalize(key));

    private static readonly ImmutableArray<string> _autoKeys =
    [
        ProfileKeys.LastNewsDateHour, ProfileKeys.LastBonusDateHour,
        ProfileKeys.LastBackendMessageId, ProfileKeys.LastOrderInLeaderBoard,
    ];

    private string Normalize(string key) => this[key] is "0" ? "" : this[key];

    /// <summary>Reads an integer; 0 if the value is missing or not a number.</summary>
    public int GetInteger(string key) =>
        int.TryParse(this[key], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public void Set(string key, int value) => this[key] = value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Copies fields of a request into the profile.</summary>
    public void SetFields(ScriptCall call, params ReadOnlySpan<(string Field, string Key)> values)
    {
        foreach (var (field, key) in values) this[key] = call.GetSanitized(field);
    }
}
