namespace Fenwaith.Game;

/// <summary>
/// Caches one record per vehicle, for code that checks in every frame whether the player owns the vehicle. The levels in a cached record
/// can be outdated: to read levels, create a new <see cref="TankUpgrades"/>.
/// </summary>
public sealed class TankUpgradesPool
{
    private static TankUpgradesPool? _instance;
    private readonly Dictionary<int, TankUpgrades> _upgradesByTankId = [];

    static TankUpgradesPool() => GameHost.GameStarting += static () => _instance = null;

    public static TankUpgradesPool Instance => _instance ??= new();

    public TankUpgrades Get(int tankId) =>
        _upgradesByTankId.TryGetValue(tankId, out var upgrades) ? upgrades : _upgradesByTankId[tankId] = new(tankId);
}
