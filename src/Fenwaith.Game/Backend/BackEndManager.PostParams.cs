namespace Fenwaith.Game;

public sealed partial class BackEndManager
{
    /// <summary>The fields of a request, by name.</summary>
    /// <param name="deviceName">A new name for this device, which is only used for this request. Null for the current name.</param>
    public sealed class PostParams(string? deviceName = null) : IEnumerable<KeyValuePair<string, string>>
    {
        public string? Device => deviceName;

        private readonly OrderedDictionary<string, string> _fieldValues = [];

        public void Add(string key, string? value)
        {
            if (string.IsNullOrEmpty(key)) Engine.Log.Warn("PostParams.Add failed empty key.");
            else _fieldValues[key] = value ?? "";
        }

        public void Add(string key, int value) => Add(key, value.ToString(CultureInfo.InvariantCulture));
        public void Add(string key, bool value) => Add(key, value ? bool.TrueString : bool.FalseString);

        public IReadOnlyDictionary<string, string> GetParams() => _fieldValues;
        public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _fieldValues.GetEnumerator();
        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
