namespace Fenwaith.Game;

/// <summary>A player's totals that count towards achievements.</summary>
/// <param name="Upgrades">Completed upgrade stages.</param>
public readonly record struct AchievementTotals(int Battles, int Wins, int Kills, int Damage, int Upgrades, int Vehicles)
{
    /// <summary>Adds up the statistics and upgrades of all vehicles that the player owns.</summary>
    public static AchievementTotals Calculate(UserSettings profile)
    {
        var vehicles = profile.OwnedVehicles;
        return new(
            Battles: profile.LifetimeTotals.CountBattles(),
            Wins: profile.LifetimeTotals.CountWins(),
            Kills: profile.LifetimeTotals.CountKills(),
            Damage: profile.LifetimeTotals.SumDamage(),
            Upgrades: CountUpgrades(vehicles.GetIds(), profile.OwnedWeapons.GetIds()),
            Vehicles: vehicles.Count);
    }

    /// <summary>Returns the totals last stored in the profile. The number of vehicles isn't stored.</summary>
    /// <param name="currentTotals">Values for totals that have never been stored.</param>
    public static AchievementTotals ReadStored(UserSettings profile, AchievementTotals currentTotals)
    {
        var storedTotals = currentTotals;
        if (profile.HasStartUpgrades) storedTotals = storedTotals with { Upgrades = profile.UpgradesAtStart };
        if (!profile.HasStartTotals) return storedTotals;
        return storedTotals with
        {
            Battles = profile.BattlesAtStart,
            Wins = profile.WinsAtStart,
            Kills = profile.KillsAtStart,
            Damage = profile.DamageAtStart,
        };
    }

    public void Store(UserSettings profile)
    {
        profile.BattlesAtStart = Battles;
        profile.WinsAtStart = Wins;
        profile.KillsAtStart = Kills;
        profile.DamageAtStart = Damage;
        profile.UpgradesAtStart = Upgrades;
        profile.HasStartTotals = true;
        profile.HasStartUpgrades = true;
    }

    /// <summary>Counts completed upgrade stages. Those of a rocket launcher that was also bought separately count twice.</summary>
    private static int CountUpgrades(IEnumerable<int> vehicleIds, IEnumerable<int> weaponIds)
    {
        return vehicleIds.Sum(CountVehicleStages) + weaponIds.Sum(CountWeaponStages);

        static int CountVehicleStages(int tankId)
        {
            var vehicle = new TankUpgrades(tankId);
            return CountStages(vehicle.Shield.Level) + CountStages(vehicle.Engine.Level) + CountStages(vehicle.Range.Level)
                + CountWeaponStages(vehicle.MountedWeapons.LauncherId);
        }

        static int CountWeaponStages(int weaponId) => CountStages(new WeaponUpgrades(weaponId).Upgrade.Level);
        static int CountStages(int level) => level / UpgradableItem.LevelsPerStage;
    }
}
