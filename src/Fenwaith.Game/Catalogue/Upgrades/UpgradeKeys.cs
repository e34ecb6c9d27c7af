namespace Fenwaith.Game;

/// <summary>Profile keys for the upgrades of one vehicle or weapon. They are needed constantly, so each is created only once.</summary>
internal sealed class UpgradeKeys
{
    private const int KeyCount = 29;

    private readonly string[] _levels, _items, _lastLevels, _endTimes;

    private UpgradeKeys(int id, Builder builder)
    {
        _levels = CreateKeys(builder.Level);
        _items = CreateKeys(builder.Item);
        _lastLevels = CreateKeys(builder.LastLevel);
        _endTimes = CreateKeys(builder.EndTime);

        string[] CreateKeys(Func<int, int, string> createKey) =>
            [.. Enumerable.Range(0, KeyCount).Select(keyNumber => createKey(id, keyNumber))];
    }

    public string Level(int keyNumber) => _levels[keyNumber];
    public string Item(int keyNumber) => _items[keyNumber];
    public string LastLevel(int keyNumber) => _lastLevels[keyNumber];
    public string EndTime(int keyNumber) => _endTimes[keyNumber];

    /// <summary>
    /// Creates profile keys for vehicles or for weapons. Each key is built from an ID and the number of the stored value.
    /// </summary>
    public sealed record Builder(
        Func<int, int, string> Level, Func<int, int, string> Item,
        Func<int, int, string> LastLevel, Func<int, int, string> EndTime)
    {
        private readonly Dictionary<int, UpgradeKeys> _keysById = [];

        public UpgradeKeys GetKeys(int id) => _keysById.TryGetValue(id, out var keys) ? keys : _keysById[id] = new(id, this);
    }
}
