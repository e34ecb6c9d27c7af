/*
 * Combines the catalogue with what the profile stores for each vehicle. GetTankSettings does the
 * calculation for given upgrade levels, and the methods for players and bots choose which levels
 * to pass. Ownership lists are made by filtering the catalogue with IsTankPurchased, so they keep
 * its order. The resets and the completion of upgrades work through such a list, while the battle
 * statistics add up the whole catalogue, whether a vehicle is owned or not.
 */
namespace Fenwaith.Game;

/// <summary>The player's vehicles: which ones they own, and their upgrades and statistics.</summary>
public sealed partial class TankManager
{
    /// <summary>
    /// Limits random hit points to 80% of the way from the start value to the fully upgraded one:
    /// between 1000 and 2000, a bot gets about 1800 at most.
    /// </summary>
    private const float MaxBotHitPointProgress = 0.8f;

    /// <summary>Values of the player's vehicle with its upgrades, but without boosters.</summary>
    public TankSettings GetCurrentTankSettingsById(int tankId)
    {
        var upgrades = new TankUpgrades(tankId);
        var settings = GetTankSettings(tankId, upgrades.ProtectionLevel, upgrades.MobilityLevel, upgrades.ViewRangeLevel);
        // The other values still come from the upgrades in this profile. The hit points are drawn
        // again on each call, so a caller that needs a stable value has to keep the result.
        return MenuAiManager.IsActiveAI ? settings with { HP = GetRandomHitPoints(), shieldHP = GetRandomHitPoints() } : settings;

        // On a bot host, hit points are random, so that bots differ in toughness.
        int GetRandomHitPoints()
        {
            var tank = GetTank(tankId);
            var progress = Dice.NextFloat(0, MaxBotHitPointProgress);
            return MathUtils.Lerp(tank.StartSettings.shieldHP, tank.MaxSettings.shieldHP, progress);
        }
    }

    /// <summary>Values of a bot's vehicle, without the player's upgrades.</summary>
    public TankSettings GetBotSettings(int tankId)
    {
        // On a bot host, the upgrade levels stored in its own profile apply, with random hit
        // points. Elsewhere, all three levels are 0.
        if (MenuAiManager.IsActiveAI) return GetCurrentTankSettingsById(tankId);
        return GetTankSettings(tankId, protectionLevel: 0, mobilityLevel: 0, viewRangeLevel: 0);
    }

    /// <summary>Values of a vehicle with the given upgrade levels.</summary>
    public TankSettings GetTankSettings(int tankId, int protectionLevel, int mobilityLevel, int viewRangeLevel)
    {
        var tank = GetTank(tankId);
        var (minSettings, maxSettings) = (tank.StartSettings, tank.MaxSettings);
        // Each level drives a group of values: protection the hit points, absorption and ricochet,
        // mobility the turret, both speeds and flammability, and view range also the zoom. The
        // level becomes a fraction first, so a progress of 0.5 between 1000 and 2000 hit points
        // gives 1500.
        var protectionProgress = UpgradePrices.GetProgress(protectionLevel);
        var mobilityProgress = UpgradePrices.GetProgress(mobilityLevel);
        var viewProgress = UpgradePrices.GetProgress(viewRangeLevel);
        var hitPoints = MathUtils.Lerp(minSettings.shieldHP, maxSettings.shieldHP, protectionProgress);
        var turretSeconds =
            MathUtils.Lerp(minSettings.engineCannonTurretRotation, maxSettings.engineCannonTurretRotation, mobilityProgress);
        var speed = MathUtils.Lerp(minSettings.engineSpeed, maxSettings.engineSpeed, mobilityProgress);
        var viewRange = MathUtils.Lerp(minSettings.rangeRange, maxSettings.rangeRange, viewProgress);
        var zoom = MathUtils.Lerp(minSettings.rangeZoom, maxSettings.rangeZoom, viewProgress);
        // Several values have two names, such as HP and shieldHP, and readers use either one. Both
        // get the same local variable here so that they agree.
        return new()
        {
            HP = hitPoints, shieldHP = hitPoints,
            ViewRange = viewRange, rangeRange = viewRange, SniperFieldOfView = zoom, rangeZoom = zoom,
            Turret360RotationInSecs = turretSeconds, engineCannonTurretRotation = turretSeconds,
            MaxSpeed = speed, engineSpeed = speed,
            MaxReverseSpeed = MathUtils.Lerp(minSettings.MaxReverseSpeed, maxSettings.MaxReverseSpeed, mobilityProgress),
            engineFlammability = MathUtils.Lerp(minSettings.engineFlammability, maxSettings.engineFlammability, mobilityProgress),
            shieldHitAbsorption = MathUtils.Lerp(minSettings.shieldHitAbsorption, maxSettings.shieldHitAbsorption, protectionProgress),
            shieldRicochet = MathUtils.Lerp(minSettings.shieldRicochet, maxSettings.shieldRicochet, protectionProgress),
        };
    }

    /// <summary>
    /// ID of a vehicle's cannon: the one that the player has chosen, or -1 for none. If the player doesn't own the vehicle, the cannon that
    /// comes with it.
    /// </summary>
    public int GetCannonId(int tankId) =>
        IsTankPurchased(tankId) ? new TankUpgrades(tankId).WeaponPrimaryID : GetDefaultPrimaryWeapon(tankId);

    public bool IsTankPurchased(int tankId) => TankUpgrades.IsTankPurchased(tankId);
    /// <summary>
    /// The list is complete before it's returned, so purchases can be deleted while a caller goes
    /// through it.
    /// </summary>
    public List<int> GetPurchasedTankIDList() => [.. GetAvailableTankIdList().Where(IsTankPurchased)];
    public List<int> GetAllPurchasedTankIDs() => GetPurchasedTankIDList();
    public int PurchasedTanks => Tanks.All.Count(tank => IsTankPurchased(tank.GetTankID()));
    public int GetCountTankTier(int tier) => GetPurchasedTankIDList().Count(tankId => ResolveTierById(tankId) == tier);
    /// <summary>
    /// DefaultIfEmpty supplies a 0 when the player owns nothing, where Max alone would throw.
    /// </summary>
    public int GetMaxTierInPurchasedTanks() => GetPurchasedTankIDList().Select(ResolveTierById).DefaultIfEmpty().Max();
    /// <summary>
    /// Also looks at vehicles that aren't owned, so records without a purchase count. The search
    /// stops at the first one found.
    /// </summary>
    public bool HasAnyTankDaoRecord() => GetAvailableTankIdList().Any(static tankId => new TankUpgrades(tankId).HasAnyDaoRecord());

    /// <summary>Finishes all upgrades whose time is up, and reports them to the server.</summary>
    public void TankUpgradeControl()
    {
        foreach (var tankId in GetPurchasedTankIDList())
        {
            // Vehicles for which nothing was completed are skipped, which avoids needless uploads
            // and achievement steps.
            if (!new TankUpgrades(tankId).CompleteUpgrades()) continue;
            // Without a BackEndManager the upload is left out, but the achievement step below
            // still happens.
            BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(tankId);
            AchievementController.DoAchievementStep();
        }
    }

    /// <summary>Removes all vehicles with their upgrades and boosters, before a backup is restored.</summary>
    public void ResetAllTanks()
    {
        // The list must be read before the purchases are deleted. Afterwards these vehicles no
        // longer count as owned, and the other two resets would find nothing to delete.
        var ownedTankIds = GetPurchasedTankIDList();
        ResetAllTankPurchases(ownedTankIds);
        ResetAllUpgrades(ownedTankIds);
        ResetAllBoosters(ownedTankIds);
    }

    /// <summary>
    /// Without a list, the vehicles owned at the time of the call are used. Called alone, this
    /// leaves upgrades and boosters in the profile.
    /// </summary>
    public void ResetAllTankPurchases(List<int>? ownedTankIds = null) =>
        (ownedTankIds ?? GetPurchasedTankIDList()).ForEach(static tankId => new TankUpgrades(tankId).DeleteTankPurchase());

    public void ResetAllUpgrades(List<int>? ownedTankIds = null) =>
        (ownedTankIds ?? GetPurchasedTankIDList()).ForEach(static tankId => new TankUpgrades(tankId).DeleteAllUpgrades());

    public void ResetAllBoosters(List<int>? ownedTankIds = null) =>
        (ownedTankIds ?? GetPurchasedTankIDList()).ForEach(static tankId => new BoosterManager(tankId).DeleteAllBoosters());

    public int GetAllBattles() => SumAndLog("battles = ", static stats => stats.Battles);
    public int GetAllWinBattles() => SumAndLog("win battles = ", static stats => stats.Wins);
    public int GetAllDamage() => SumAndLog("all damages = ", static stats => stats.Damage);
    public int GetAllKillsTank() => SumAndLog("kills tank = ", static stats => stats.Kills);
    /// <summary>
    /// Counts owned vehicles only, unlike the battle totals above.
    /// </summary>
    public int GetAllUpgrades() => GetPurchasedTankIDList().Sum(TankUpgrades.GetAllUpgrades);

    private int SumAndLog(string label, Func<TankStats, int> getCount)
    {
        // Adds as long, because Sum throws when an int total overflows. Two vehicles with
        // 1,500,000,000 damage each make 3,000,000,000, which is then capped at 2,147,483,647.
        var totalCount = (int)Math.Min(GetAvailableTankIdList().Sum(tankId => (long)getCount(new TankStats(tankId))), int.MaxValue);
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{label}{totalCount}"));
        return totalCount;
    }
}
