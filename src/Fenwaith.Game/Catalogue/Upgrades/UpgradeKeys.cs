namespace Fenwaith.Game;

/// <summary>Profile keys for the upgrades of one vehicle or weapon. They are needed constantly, so each is created only once.</summary>
internal sealed class UpgradeKeys
{
    private const int Numbers = 29;

    private readonly string[] _levels, _items, _lastLevels, _endTimes;

    private UpgradeKeys(int id, Builder family)
    {
        _levels = Join(family.Level);
        _items = Join(family.Item);
        _lastLevels = Join(family.LastLevel);
        _endTimes = Join(family.EndTime);

        string[] Join(Func<int, int, string> key) =>
            [.. Enumerable.Range(0, Numbers).Select(number => key(id, number))];
    }

    public string Level(int number) => _levels[number];
    public string Item(int number) => _items[number];
    public string LastLevel(int number) => _lastLevels[number];
    public string EndTime(int number) => _endTimes[number];

    /// <summary>Creates the keys of vehicles, or those of weapons, from an ID and the number of the stored value.</summary>
    public sealed record Builder(
        Func<int, int, string> Level, Func<int, int, string> Item,
        Func<int, int, string> LastLevel, Func<int, int, string> EndTime)
    {
        private readonly Dictionary<int, UpgradeKeys> _known = [];

        public UpgradeKeys Of(int id) => _known.TryGetValue(id, out var keys) ? keys : _known[id] = new(id, this);
    }
}
