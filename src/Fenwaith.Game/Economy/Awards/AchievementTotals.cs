namespace Fenwaith.Game;

/// <summary>A player's totals that count towards achievements.</summary>
/// <param name="Upgrades">Completed upgrade stages.</param>
public readonly record struct AchievementTotals(int Battles, int Wins, int Kills, int Damage, int Upgrades, int Vehicles)
{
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
    public static AchievementTotals ReadStored(StoredAchievements stored, AchievementTotals currentTotals)
    {
        var totals = currentTotals;
        if (stored.HasUpgrades) totals = totals with { Upgrades = stored.Upgrades };
        if (!stored.HasBattleTotals) return totals;
        return totals with { Battles = stored.Battles, Wins = stored.Wins, Kills = stored.Kills, Damage = stored.Damage };
    }

    public void Store(StoredAchievements stored)
    {
        stored.Battles = Battles;
        stored.Wins = Wins;
        stored.Kills = Kills;
        stored.Damage = Damage;
        stored.Upgrades = Upgrades;
        stored.HasBattleTotals = true;
        stored.HasUpgrades = true;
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
