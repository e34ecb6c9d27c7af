namespace Fenwaith.Game;

/// <summary>
/// One lasting record for each vehicle, for code that asks in every frame whether it is owned. Its levels grow old: who wants those makes
/// a record of his own.
/// </summary>
public sealed class TankUpgradesPool
{
    private static TankUpgradesPool? _instance;
    private readonly Dictionary<int, TankUpgrades> _records = [];

    static TankUpgradesPool() => GameHost.Fresh += static () => _instance = null;

    public static TankUpgradesPool Instance => _instance ??= new();

    public TankUpgrades Get(int tankId) => _records.TryGetValue(tankId, out var record) ? record : _records[tankId] = new(tankId);
}
