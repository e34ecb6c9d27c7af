namespace Fenwaith.Game;

// Who plays his first battles, or the first ones of a new vehicle, shall destroy somebody. Bots help him to, in ways that he doesn't see.
public sealed partial class AIManager
{
    /// <summary>
    /// The share of its hit points below which friends leave an enemy to him, and for how many seconds after his last hit.
    /// </summary>
    private const float NearlyDestroyed = 0.5f, LeftForSeconds = 6;

    /// <summary>Per cent of the damage that armour absorbs when it is new, and with all its upgrades.</summary>
    private const float NewArmour = 2, BestArmour = 20;

    private readonly Dictionary<VehicleController, double> _hitByNewcomers = [];

    /// <summary>That of the players' best vehicle while they fight each other: bots that spared only one of them would decide who wins.</summary>
    private float? _leastNewness;

    /// <summary>From 0 to 1, until he has destroyed somebody: fewer shots are fired at him, and more of them go wide.</summary>
    public float MercyOn(VehicleController vehicle)
    {
        if (vehicle.IsBot || vehicle.tankNetwork is { HasDriverLeft: true }) return 0;
        if (GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Kills > 0) return 0;
        return LeagueOf(vehicle) == BotLeague.Novice ? 1 : (_leastNewness ?? Newness(vehicle)) * MercyOnSide(vehicle.isTeamA);
    }

    /// <summary>He is about to destroy it. His friends hold their fire meanwhile.</summary>
    public bool IsLeftToNewcomer(VehicleController enemy)
    {
        if (enemy.CurrentHP >= enemy.MaxHP * NearlyDestroyed) return false;
        return _hitByNewcomers.TryGetValue(enemy, out var hitAt) && Clock.Now < hitAt + LeftForSeconds;
    }

    /// <summary>
    /// By his own vehicle: those whom he meets may have fought for long. Each one after the first comes without the upgrades that he is
    /// used to, and is less new to him with each that its armour or cannon gets.
    /// </summary>
    private static float Newness(VehicleController vehicle)
    {
        var armour = (vehicle.HitAbsorption - NewArmour) / (BestArmour - NewArmour);
        return Math.Clamp(1 - armour - UpgradePrices.ShareOf(vehicle.CannonLevel), 0, 1);
    }
}
