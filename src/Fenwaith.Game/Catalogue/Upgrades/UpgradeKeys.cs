namespace Fenwaith.Game;

/// <summary>The profile's keys for the upgrades of vehicles or of weapons. See <see cref="UpgradeEntries"/> for what they store.</summary>
internal sealed record UpgradeKeys(KeyCache Level, KeyCache BoughtStage, KeyCache LastLevel, KeyCache EndTime)
{
    public static readonly UpgradeKeys Vehicles = new(
        new(VehicleKeys.GetLevelKey), new(VehicleKeys.GetPartsKey), new(VehicleKeys.GetLastLevelKey), new(VehicleKeys.GetEndTimeKey));

    public static readonly UpgradeKeys Weapons = new(
        new(WeaponKeys.GetLevelKey), new(WeaponKeys.GetPartsKey), new(WeaponKeys.GetLastLevelKey), new(WeaponKeys.GetEndTimeKey));
}

/// <summary>Creates each key only once, because the keys are needed constantly.</summary>
/// <param name="createKey">Creates a key from the ID of a vehicle or weapon, and the number of an entry.</param>
internal sealed class KeyCache(Func<int, int, string> createKey)
{
    private readonly Dictionary<(int Id, int Number), string> _keys = [];

    public string this[int id, int number] =>
        _keys.TryGetValue((id, number), out var key) ? key : _keys[(id, number)] = createKey(id, number);
}
