namespace Fenwaith.Game;

/// <summary>A number for each object in a list. The battle's room stores them, so that players who join later see the same.</summary>
internal sealed class RoomNumbers(NetworkSession network, string keyPrefix, int count)
{
    private readonly string[] _keys =
        [.. Enumerable.Range(0, count).Select(i => keyPrefix + i.ToString(CultureInfo.InvariantCulture))];

    public bool IsAvailable => !network.IsOffline && network.Room != null;

    /// <returns>The stored number, or null if there is none.</returns>
    public int? Get(int index) => network.Room?[_keys[index]] is { Kind: ValueKind.Int } value ? value.Int : null;

    public void Set(int index, int number)
    {
        if (IsAvailable) network.Client.Write(_keys[index], number);
    }

    /// <summary>Returns those of the room's changes that belong to this list.</summary>
    public IEnumerable<(int Index, Value Value)> GetChanges(IReadOnlyDictionary<string, Value> roomChanges)
    {
        foreach (var (key, value) in roomChanges)
        {
            if (!key.StartsWith(keyPrefix, StringComparison.Ordinal)) continue;
            var index = Array.IndexOf(_keys, key);
            if (index >= 0) yield return (index, value);
        }
    }
}
