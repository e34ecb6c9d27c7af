using System.Text.Json;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A player's profile as his game sends it: texts under the keys of <see cref="ProfileKeys"/>.</summary>
public sealed class Profile(OrderedDictionary<string, string> values)
{
    private string? _json;

    /// <summary>None when the text is no flat object of texts.</summary>
    public static Profile? Read(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try { return JsonSerializer.Deserialize<OrderedDictionary<string, string>>(json) is { } values ? new(values) { _json = json } : null; }
        catch (JsonException) { return null; }
    }

    /// <summary>Written anew only when something has changed.</summary>
    public string Json => _json ??= JsonSerializer.Serialize(values);
    public IEnumerable<string> Keys => values.Keys;

    public string this[string key]
    {
        get => values.GetValueOrDefault(key) ?? "";
        set
        {
            if (this[key] == value && values.ContainsKey(key)) return;
            (values[key], _json) = (value, null);
        }
    }

    /// <summary>0 for what is absent or no number.</summary>
    public int Whole(string key) => int.TryParse(this[key], NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public void Set(string key, int value) => this[key] = value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Fields of a request that become values.</summary>
    public void Take(ScriptCall call, params ReadOnlySpan<(string Field, string Key)> values)
    {
        foreach (var (field, key) in values) this[key] = call.Kept(field);
    }
}
