namespace Fenwaith.Game;

/// <summary>The fields of a request. Those that have the same value in most requests can be left out.</summary>
/// <param name="deviceName">A new name for this device, which is only used for this request. Null for the current name.</param>
public class RequestForm(string? deviceName = null) : IEnumerable<KeyValuePair<string, string>>
{
    private readonly OrderedDictionary<string, string> _fieldValues = [];

    public string? DeviceName => deviceName;

    public void Add(string key, string? value)
    {
        if (string.IsNullOrEmpty(key)) Log.Warn("PostParams.Add failed empty key.");
        else _fieldValues[key] = value ?? "";
    }

    public void Add(string key, int value) => Add(key, value.ToString(CultureInfo.InvariantCulture));
    public void Add(string key, bool value) => Add(key, value ? bool.TrueString : bool.FalseString);

    public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _fieldValues.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
