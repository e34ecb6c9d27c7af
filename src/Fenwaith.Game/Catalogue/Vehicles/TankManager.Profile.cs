namespace Fenwaith.Game;

/// <summary>The player's vehicles: which ones they own, and their upgrades and statistics.</summary>
public sealed partial class TankManager
{
    private const float MaxBotToughness = 0.8f;

    /// <summary>
    /// Values of the player's vehicle with its upgrades, but without boosters. Returns a new object that the caller may change.
    /// </summary>
    public TankSettings GetCurrentTankSettingsById(int tankId)
    {
        var upgrades = new TankUpgrades(tankId);
        var settings = GetTankSettings(tankId, upgrades.ProtectionLevel, upgrades.MobilityLevel, upgrades.ViewRangeLevel);
        if (!MenuAiManager.IsActiveAI) return settings;
        settings.HP = DrawHitPoints();
        settings.shieldHP = DrawHitPoints();
        return settings;

        // On a bot host, hit points are random, so that bots differ in toughness.
        int DrawHitPoints()
        {
            var model = GetTank(tankId);
            var share = MathUtils.RandomRange(0, MaxBotToughness);
            return MathUtils.Lerp(model.StartSettings.shieldHP, model.MaxSettings.shieldHP, share);
        }
    }

    /// <summary>Values of a bot's vehicle, without the player's upgrades.</summary>
    public TankSettings GetBotSettings(int tankId)
    {
        if (MenuAiManager.IsActiveAI) return GetCurrentTankSettingsById(tankId);
        return GetTankSettings(tankId, protectionLevel: 0, mobilityLevel: 0, viewLevel: 0);
    }

    /// <summary>Values of a vehicle with the given upgrade levels.</summary>
    public TankSettings GetTankSettings(int tankId, int protectionLevel, int mobilityLevel, int viewLevel)
    {
        var model = GetTank(tankId);
        var (start, full) = (model.StartSettings, model.MaxSettings);
        var protection = UpgradePrices.GetProgress(protectionLevel);
        var mobility = UpgradePrices.GetProgress(mobilityLevel);
        var view = UpgradePrices.GetProgress(viewLevel);
        var hitPoints = MathUtils.Lerp(start.shieldHP, full.shieldHP, protection);
        var turret =
            MathUtils.Lerp(start.engineCannonTurretRotation, full.engineCannonTurretRotation, mobility);
        var speed = MathUtils.Lerp(start.engineSpeed, full.engineSpeed, mobility);
        var range = MathUtils.Lerp(start.rangeRange, full.rangeRange, view);
        var zoom = MathUtils.Lerp(start.rangeZoom, full.rangeZoom, view);
        return new()
        {
            HP = hitPoints, shieldHP = hitPoints,
            ViewRange = range, rangeRange = range, SniperFieldOfView = zoom, rangeZoom = zoom,
            Turret360RotationInSecs = turret, engineCannonTurretRotation = turret,
            MaxSpeed = speed, engineSpeed = speed,
            MaxReverseSpeed = MathUtils.Lerp(start.MaxReverseSpeed, full.MaxReverseSpeed, mobility),
            engineFlammability = MathUtils.Lerp(start.engineFlammability, full.engineFlammability, mobility),
            shieldHitAbsorption = MathUtils.Lerp(start.shieldHitAbsorption, full.shieldHitAbsorption, protection),
            shieldRicochet = MathUtils.Lerp(start.shieldRicochet, full.shieldRicochet, protection),
        };
    }

    /// <summary>
    /// ID of a vehicle's cannon: the one that the player has chosen, or -1 for none. If the player doesn't own the vehicle, the cannon that
    /// comes with it.
    /// </summary>
    public int GetCannonId(int tankId) =>
        IsTankPurchased(tankId) ? new TankUpgrades(tankId).WeaponPrimaryID : GetDefaultPrimaryWeapon(tankId);

    public bool IsTankPurchased(int tankId) => TankUpgrades.IsTankPurchased(tankId);
    public List<int> GetPurchasedTankIDList() => [.. GetAvailableTankIdList().Where(IsTankPurchased)];
    public List<int> GetAllPurchasedTankIDs() => GetPurchasedTankIDList();
    public int PurchasedTanks => Tanks.All.Count(tank => IsTankPurchased(tank.GetTankID()));
    public int GetCountTankTier(int tier) => GetPurchasedTankIDList().Count(tankId => ResolveTierById(tankId) == tier);
    public int GetMaxTierInPurchasedTanks() => GetPurchasedTankIDList().Select(ResolveTierById).DefaultIfEmpty().Max();
    public bool HasAnyTankDaoRecord() => GetAvailableTankIdList().Any(static tankId => new TankUpgrades(tankId).HasAnyDaoRecord());

    /// <summary>Finishes all upgrades whose time is up, and reports them to the server.</summary>
    public void TankUpgradeControl()
    {
        foreach (var tankId in GetPurchasedTankIDList())
        {
            if (!new TankUpgrades(tankId).CompleteUpgrades()) continue;
            BackEndManager.Instance?.UploadTankUpgrades(tankId);
            AchievementController.DoAchievementStep();
        }
    }

    /// <summary>Removes all vehicles with their upgrades and boosters, before a backup is restored.</summary>
    public void ResetAllTanks()
    {
        var owned = GetPurchasedTankIDList();
        ResetAllTankPurchases(owned);
        ResetAllUpgrades(owned);
        ResetAllBoosters(owned);
    }

    public void ResetAllTankPurchases(List<int>? owned = null) =>
        (owned ?? GetPurchasedTankIDList()).ForEach(static tankId => new TankUpgrades(tankId).DeleteTankPurchase());

    public void ResetAllUpgrades(List<int>? owned = null) =>
        (owned ?? GetPurchasedTankIDList()).ForEach(static tankId => new TankUpgrades(tankId).DeleteAllUpgrades());

    public void ResetAllBoosters(List<int>? owned = null) =>
        (owned ?? GetPurchasedTankIDList()).ForEach(static tankId => new BoosterManager(tankId).DeleteAllBoosters());

    public int GetAllBattles() => SumAndLog("battles = ", static stats => stats.Battles);
    public int GetAllWinBattles() => SumAndLog("win battles = ", static stats => stats.Wins);
    public int GetAllDamage() => SumAndLog("all damages = ", static stats => stats.Damage);
    public int GetAllKillsTank() => SumAndLog("kills tank = ", static stats => stats.Kills);
    public int GetAllUpgrades() => GetPurchasedTankIDList().Sum(TankUpgrades.GetAllUpgrades);

    private int SumAndLog(string label, Func<TankStats, int> count)
    {
        var total = MathUtils.ClampCount(GetAvailableTankIdList().Sum(tankId => (long)count(new TankStats(tankId))));
        FWDebug.Log(string.Create(CultureInfo.InvariantCulture, $"{label}{total}"));
        return total;
    }
}
