namespace Fenwaith.Game;

/// <summary>Helps new players, and players with a new vehicle, to destroy their first enemy, without being noticed.</summary>
internal sealed class BeginnerHelp(TeamHandicap handicap, TeamCensus census, GameStats stats)
{
    private const float NearlyDestroyedFraction = 0.5f; // of the enemy's hit points
    private const float ReservedSeconds = 6; // how long bots leave an enemy to a new player after the player's last hit
    private const float MinArmourPercent = 2, MaxArmourPercent = 20; // without upgrades, and with all of them

    private readonly Dictionary<VehicleController, double> _lastHitTimes = []; // when new players last hit each vehicle
    private float? _sharedNewness; // that of the oldest vehicle, if players fight each other

    public void CompareVehicles(VehicleController[] players) =>
        _sharedNewness = census.HasOpposingPlayers ? players.Min(GetVehicleNewness) : null;

    public void RecordHit(VehicleController shooter, VehicleController target)
    {
        if (GetLeniency(shooter) > 0) _lastHitTimes[target] = Clock.Now;
    }

    /// <summary>How much bots go easy on a player, from 0 to 1: they fire less and miss more, until the player's first kill.</summary>
    public float GetLeniency(VehicleController vehicle)
    {
        if (vehicle.IsBot || vehicle.Network is { HasDriverLeft: true }) return 0;
        if (stats.GetPlayerStats(vehicle.PlayerId).Kills > 0) return 0;
        if (TeamHandicap.GetPlayerLeague(vehicle) == BotLeague.Novice) return 1;
        return (_sharedNewness ?? GetVehicleNewness(vehicle)) * handicap.GetTeamLeniency(vehicle.Owner.IsTeamA);
    }

    /// <summary>True while a new player is about to destroy this enemy. Bots on the player's team hold their fire then.</summary>
    public bool IsReservedForNewPlayer(VehicleController enemy)
    {
        if (enemy.Health.Current >= enemy.Health.Maximum * NearlyDestroyedFraction) return false;
        return _lastHitTimes.TryGetValue(enemy, out var hitTime) && Clock.Now < hitTime + ReservedSeconds;
    }

    /// <summary>How new a vehicle is: 1 without upgrades of armour and cannon. Even experienced players miss these upgrades.</summary>
    private static float GetVehicleNewness(VehicleController vehicle)
    {
        var armourProgress = (vehicle.Stats.Armour - MinArmourPercent) / (MaxArmourPercent - MinArmourPercent);
        return Math.Clamp(1 - armourProgress - UpgradePrices.GetProgress(vehicle.Stats.CannonLevel), 0, 1);
    }
}
