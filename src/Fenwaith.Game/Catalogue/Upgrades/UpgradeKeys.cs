using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>Profile keys for the upgrades of one vehicle or weapon. They are needed constantly, so each is created only once.</summary>
/// <typeparam name="TValue">Identifies the stored values. Its numbers are part of the keys.</typeparam>
internal sealed class UpgradeKeys<TValue> where TValue : struct, Enum
{
    private readonly string[] _levelKeys, _partCountKeys, _lastLevelKeys, _endTimeKeys;

    private UpgradeKeys(int id, KeyBuilder builder)
    {
        _levelKeys = CreateKeys(builder.Level);
        _partCountKeys = CreateKeys(builder.PartCount);
        _lastLevelKeys = CreateKeys(builder.LastLevel);
        _endTimeKeys = CreateKeys(builder.EndTime);

        string[] CreateKeys(Func<int, int, string> createKey) =>
            [.. Enumerable.Range(0, ValueCount).Select(number => createKey(id, number))];
    }

    /// <summary>One more than the highest number of a value.</summary>
    public static int ValueCount { get; } = GetNumber(Enum.GetValues<TValue>()[^1]) + 1;

    public string Level(TValue value) => _levelKeys[GetNumber(value)];
    public string PartCount(TValue value) => _partCountKeys[GetNumber(value)];
    public string LastLevel(TValue value) => _lastLevelKeys[GetNumber(value)];
    public string EndTime(TValue value) => _endTimeKeys[GetNumber(value)];

    public static int GetNumber(TValue value) => Unsafe.BitCast<TValue, int>(value);

    /// <summary>
    /// Creates profile keys for vehicles or for weapons. Each key is built from an ID and the number of the stored value.
    /// </summary>
    public sealed record KeyBuilder(
        Func<int, int, string> Level, Func<int, int, string> PartCount,
        Func<int, int, string> LastLevel, Func<int, int, string> EndTime)
    {
        private readonly Dictionary<int, UpgradeKeys<TValue>> _keysById = [];

        public UpgradeKeys<TValue> GetKeys(int id) => _keysById.TryGetValue(id, out var keys) ? keys : _keysById[id] = new(id, this);
    }
}
