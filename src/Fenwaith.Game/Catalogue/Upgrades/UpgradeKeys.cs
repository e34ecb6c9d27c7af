namespace Fenwaith.Game;

/// <summary>
/// The keys in the profile under which the upgrades of one vehicle or weapon stand, made of its id and a number for each value. They
/// are read all the time, so each is joined once.
/// </summary>
internal sealed class UpgradeKeys
{
    private const int Numbers = 29;

    private readonly string[] _levels, _items, _lastLevels, _endTimes;

    private UpgradeKeys(string prefix, string itemPart, string timePart)
    {
        Prefix = prefix;
        (_levels, _items, _lastLevels, _endTimes) = (Join(""), Join(itemPart), Join("luP_k"), Join(timePart));

        string[] Join(string part) => [.. Enumerable.Range(0, Numbers).Select(number => string.Create(CultureInfo.InvariantCulture, $"{prefix}{part}{number}"))];
    }

    public string Prefix { get; }

    public string Level(int number) => _levels[number];
    public string Item(int number) => _items[number];
    public string LastLevel(int number) => _lastLevels[number];
    public string EndTime(int number) => _endTimes[number];

    /// <summary>The keys of all vehicles, or of all weapons.</summary>
    public sealed class Family(string idEnding, string itemPart, string timePart)
    {
        private readonly Dictionary<int, UpgradeKeys> _known = [];

        public UpgradeKeys Of(int id) => _known.TryGetValue(id, out var keys) ? keys
            : _known[id] = new(string.Create(CultureInfo.InvariantCulture, $"{id}{idEnding}"), itemPart, timePart);
    }
}
