namespace Fenwaith.Game;

/// <summary>Profile keys for the upgrades of one vehicle or weapon. They are needed constantly, so each is created only once.</summary>
internal sealed class UpgradeKeys
{
    private const int KeyCount = 29;

    private readonly string[] _levelKeys, _itemKeys, _lastLevelKeys, _endTimeKeys;

    private UpgradeKeys(int id, KeyBuilder builder)
    {
        _levelKeys = CreateKeys(builder.Level);
        _itemKeys = CreateKeys(builder.Item);
        _lastLevelKeys = CreateKeys(builder.LastLevel);
        _endTimeKeys = CreateKeys(builder.EndTime);

        string[] CreateKeys(Func<int, int, string> createKey) =>
            [.. Enumerable.Range(0, KeyCount).Select(keyNumber => createKey(id, keyNumber))];
    }

    public string Level(int keyNumber) => _levelKeys[keyNumber];
    public string Item(int keyNumber) => _itemKeys[keyNumber];
    public string LastLevel(int keyNumber) => _lastLevelKeys[keyNumber];
    public string EndTime(int keyNumber) => _endTimeKeys[keyNumber];

    /// <summary>
    /// Creates profile keys for vehicles or for weapons. Each key is built from an ID and the number of the stored value.
    /// </summary>
    public sealed record KeyBuilder(
        Func<int, int, string> Level, Func<int, int, string> Item,
        Func<int, int, string> LastLevel, Func<int, int, string> EndTime)
    {
        private readonly Dictionary<int, UpgradeKeys> _keysById = [];

        public UpgradeKeys GetKeys(int id) => _keysById.TryGetValue(id, out var keys) ? keys : _keysById[id] = new(id, this);
    }
}
