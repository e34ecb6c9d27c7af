using System.Text.Json;

namespace Fenwaith.Server;

/// <summary>A player's profile as the game sends it. All values are strings, and <see cref="ProfileKeys"/> has their keys.</summary>
public sealed class Profile(OrderedDictionary<string, string> values)
{
    /// <summary>The keys of values that the game changes by itself.</summary>
    private static readonly ImmutableArray<string> _automaticKeys =
    [
        ProfileKeys.LastNewsDateHour, ProfileKeys.LastBonusDateHour,
        ProfileKeys.LastBackendMessageId, ProfileKeys.LastRank,
    ];

    /// <summary>Reads a profile from JSON. Returns null if the JSON isn't an object that contains only strings.</summary>
    public static Profile? FromJson(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try { return JsonSerializer.Deserialize<OrderedDictionary<string, string>>(json) is { } values ? new(values) : null; }
        catch (JsonException) { return null; }
    }

    /// <summary>Returns the whole profile, or the part with the wanted keys, as JSON.</summary>
    public string ToJson(Func<string, bool>? isKeyWanted = null)
    {
        var wantedValues = isKeyWanted == null ? values : new(values.Where(pair => isKeyWanted(pair.Key)));
        return JsonSerializer.Serialize(wantedValues);
    }

    public IEnumerable<string> Keys => values.Keys;

    public string this[string key]
    {
        get => values.GetValueOrDefault(key) ?? "";
        set => values[key] = value;
    }

    /// <summary>Whether two profiles only differ in values that the game changes by itself. A missing value counts as 0.</summary>
    public bool HasSamePlayerChanges(Profile other) =>
        Keys.Union(other.Keys).Except(_automaticKeys).All(key => NormalizeValue(key) == other.NormalizeValue(key));

    private string NormalizeValue(string key) => this[key] is "0" ? "" : this[key];

    /// <summary>Returns a value as an integer, or 0 if it is missing or not a number.</summary>
    public int GetInteger(string key) =>
        int.TryParse(this[key], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public void SetInteger(string key, int value) => this[key] = value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Copies fields of a request into the profile, each under the given key.</summary>
    public void SetFields(EndpointRequest request, params ReadOnlySpan<(string Field, string Key)> fields)
    {
        foreach (var (field, key) in fields) this[key] = request.GetSanitizedValue(field);
    }
}
