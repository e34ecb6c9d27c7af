namespace Fenwaith.Net;

/// <summary>The properties of a room, with limits on how much each user and all users together can store in them.</summary>
internal sealed class RoomProperties
{
    private readonly Dictionary<string, Value> _values = [];
    private readonly Dictionary<string, string> _writersByKey = [];
    private readonly Dictionary<string, int> _bytesByWriter = [];
    private int _totalBytes;

    public IReadOnlyDictionary<string, Value> Values => _values;

    public bool HaveValues(Dictionary<string, Value> expectedValues)
    {
        foreach (var (key, value) in expectedValues)
            if (!_values.TryGetValue(key, out var currentValue) || currentValue != value) return false;
        return true;
    }

    /// <summary>Writes the properties, unless the user or the room would exceed its limit.</summary>
    public bool TryWrite(string user, Dictionary<string, Value> changes)
    {
        var userBytes = _bytesByWriter.GetValueOrDefault(user);
        var totalBytes = _totalBytes;
        foreach (var (key, value) in changes)
        {
            var oldSize = GetStoredSize(key);
            var newSize = GetSize(key, value);
            if (_writersByKey.GetValueOrDefault(key) == user) userBytes -= oldSize;
            userBytes += newSize;
            totalBytes += newSize - oldSize;
        }
        if (userBytes > Protocol.MaxPlayerPropertyBytes || totalBytes > Protocol.MaxRoomPropertyBytes) return false;
        foreach (var (key, value) in changes)
        {
            if (_writersByKey.TryGetValue(key, out var previousWriter)) _bytesByWriter[previousWriter] -= GetStoredSize(key);
            _values[key] = value;
            _writersByKey[key] = user;
        }
        _bytesByWriter[user] = userBytes;
        _totalBytes = totalBytes;
        return true;
    }

    private int GetStoredSize(string key) => _values.TryGetValue(key, out var value) ? GetSize(key, value) : 0;
    private static int GetSize(string key, Value value) => 2 + Encoding.UTF8.GetByteCount(key) + value.Size;
}
