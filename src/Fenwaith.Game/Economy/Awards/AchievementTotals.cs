namespace Fenwaith.Game;

/// <summary>All that the player has ever done, as far as achievements count it.</summary>
public readonly record struct AchievementTotals(int Battles, int Wins, int Kills, int Damage, int Upgrades)
{
    public static AchievementTotals Now
    {
        get
        {
            var vehicles = TankManager.Instance;
            return new(vehicles.GetAllBattles(), vehicles.GetAllWinBattles(), vehicles.GetAllKillsTank(), vehicles.GetAllDamage(), GetFullUpgradesTank());
        }
    }

    /// <summary>As they were noted in the profile. What was never noted begins with these.</summary>
    public AchievementTotals Before()
    {
        var settings = UserSettings.Instance;
        var upgrades = settings.FullUpgradeWrited ? settings.LastFullUpgraded : Upgrades;
        if (!settings.LastAttributesWrited) return this with { Upgrades = upgrades };
        return new(settings.LastBattlesCount, settings.LastWinsCount, settings.LastKillsCount, settings.LastDamageCount, upgrades);
    }

    public void Note()
    {
        var settings = UserSettings.Instance;
        (settings.LastBattlesCount, settings.LastWinsCount, settings.LastKillsCount) = (Battles, Wins, Kills);
        (settings.LastDamageCount, settings.LastFullUpgraded) = (Damage, Upgrades);
        (settings.LastAttributesWrited, settings.FullUpgradeWrited) = (true, true);
    }

    /// <summary>Finished stages of all that the player owns. A vehicle's launcher counts with it, and again if it was bought by itself.</summary>
    private static int GetFullUpgradesTank()
    {
        return TankManager.Instance.GetPurchasedTankIDList().Sum(StagesOfTank) + WeaponManager.Instance.GetPurchasedWeaponIDList().Sum(StagesOfWeapon);

        static int StagesOfTank(int tankId)
        {
            var vehicle = new TankUpgrades(tankId);
            return Stages(vehicle.ProtectionLevel) + Stages(vehicle.MobilityLevel) + Stages(vehicle.ViewRangeLevel) + StagesOfWeapon(vehicle.WeaponSecondaryID);
        }

        static int StagesOfWeapon(int weaponId) => Stages(new WeaponUpgrades(weaponId).WeaponLevel);
        static int Stages(int level) => level / UpgradeSubject.LevelsOfStage;
    }
}
