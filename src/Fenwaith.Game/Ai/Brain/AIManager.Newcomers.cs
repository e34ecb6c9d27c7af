namespace Fenwaith.Game;

// Who plays his first battles shall destroy somebody. Bots help him to, in ways that he doesn't see.
public sealed partial class AIManager
{
    /// <summary>
    /// The share of its hit points below which friends leave an enemy to him, and for how many seconds after his last hit.
    /// </summary>
    private const float NearlyDestroyed = 0.5f, LeftForSeconds = 6;

    /// <summary>A player buys his second vehicle after two or three battles, and has learned little by then.</summary>
    private const int HighestTierOfNewcomers = 2;

    private readonly Dictionary<VehicleController, double> _hitByNewcomers = [];

    /// <summary>He has destroyed nobody yet: fewer shots are fired at him, and more of them go wide.</summary>
    public bool IsSpared(VehicleController vehicle) =>
        IsNewcomer(vehicle) && vehicle.tankNetwork is not { HasDriverLeft: true }
        && GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Kills == 0;

    /// <summary>He is about to destroy it. His friends hold their fire meanwhile.</summary>
    public bool IsLeftToNewcomer(VehicleController enemy)
    {
        if (enemy.CurrentHP >= enemy.MaxHP * NearlyDestroyed) return false;
        return _hitByNewcomers.TryGetValue(enemy, out var hitAt) && Clock.Now < hitAt + LeftForSeconds;
    }

    /// <summary>By his own vehicle: those whom he meets may have fought for long.</summary>
    private static bool IsNewcomer(VehicleController vehicle) =>
        !vehicle.IsBot && TankManager.Instance.ResolveTierById(vehicle.TankId) <= HighestTierOfNewcomers;
}
