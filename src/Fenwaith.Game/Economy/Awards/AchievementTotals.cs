namespace Fenwaith.Game;

/// <summary>The player's totals that count towards achievements.</summary>
public readonly record struct AchievementTotals(int Battles, int Wins, int Kills, int Damage, int Upgrades)
{
    public static AchievementTotals Current
    {
        get
        {
            var vehicles = UserSettings.Instance.OwnedVehicles;
            return new(
                Battles: vehicles.CountBattles(),
                Wins: vehicles.CountWins(),
                Kills: vehicles.CountKills(),
                Damage: vehicles.SumDamage(),
                Upgrades: GetFullUpgradesTank());
        }
    }

    /// <summary>The totals last stored in the profile. Totals that have never been stored start at their current values.</summary>
    public AchievementTotals ReadStoredTotals()
    {
        var settings = UserSettings.Instance;
        var upgrades = settings.FullUpgradeWrited ? settings.LastFullUpgraded : Upgrades;
        if (!settings.LastAttributesWrited) return this with { Upgrades = upgrades };
        return new(settings.LastBattlesCount, settings.LastWinsCount, settings.LastKillsCount, settings.LastDamageCount, upgrades);
    }

    public void Store()
    {
        var settings = UserSettings.Instance;
        settings.LastBattlesCount = Battles;
        settings.LastWinsCount = Wins;
        settings.LastKillsCount = Kills;
        settings.LastDamageCount = Damage;
        settings.LastFullUpgraded = Upgrades;
        settings.LastAttributesWrited = true;
        settings.FullUpgradeWrited = true;
    }

    /// <summary>
    /// Number of completed upgrade stages of all vehicles and weapons that the player owns. The stages of a rocket launcher that was also
    /// bought separately count twice.
    /// </summary>
    private static int GetFullUpgradesTank()
    {
        var vehicleStageCount = UserSettings.Instance.OwnedVehicles.GetIds().Sum(CountVehicleStages);
        var weaponStageCount = UserSettings.Instance.OwnedWeapons.GetIds().Sum(CountWeaponStages);
        return vehicleStageCount + weaponStageCount;

        static int CountVehicleStages(int tankId)
        {
            var vehicle = new TankUpgrades(tankId);
            var bodyStageCount =
                CountStages(vehicle.ProtectionLevel) + CountStages(vehicle.MobilityLevel) + CountStages(vehicle.ViewRangeLevel);
            return bodyStageCount + CountWeaponStages(vehicle.WeaponSecondaryID);
        }

        static int CountWeaponStages(int weaponId) => CountStages(new WeaponUpgrades(weaponId).WeaponLevel);
        static int CountStages(int level) => level / UpgradableItem.LevelsPerStage;
    }
}
