namespace Fenwaith.Game;

/// <summary>A cannon, a rocket launcher or another part of a vehicle that the player can upgrade in levels.</summary>
/// <remarks>It doesn't notice later changes to the profile, so load it again whenever you need it.</remarks>
public sealed class UpgradableItem
{
    public const int StageCount = 4, LevelsPerStage = UpgradePrices.MaxLevel / StageCount;

    private readonly UserSettings _profile;
    private readonly Wallet _wallet;
    private readonly TimedUpgrade _upgrade;
    private readonly UpgradePriceList _prices;

    private UpgradableItem(UserSettings profile, Wallet wallet, TankUpgradeEnum kind, int tankId, int cannonId)
    {
        _profile = profile;
        _wallet = wallet;
        Kind = kind;
        TankId = tankId;
        var vehicle = new TankUpgrades(tankId, profile.Store);
        Id = kind switch
        {
            TankUpgradeEnum.Weapon => cannonId,
            TankUpgradeEnum.Missiles => vehicle.MountedWeapons.LauncherId,
            _ => tankId,
        };
        var priceTier = kind switch
        {
            TankUpgradeEnum.Weapon => Weapons.Get(cannonId).Tier,
            TankUpgradeEnum.Missiles => Tanks.Get(profile.SelectedTankId).Tier,
            _ => Tanks.Get(tankId).Tier,
        };
        _upgrade = IsWeapon ? new WeaponUpgrades(Id, profile.Store).Upgrade : vehicle.Find(kind)!;
        _prices = UpgradePriceList.ForTier(kind, priceTier);
        Timer = new(_upgrade, _prices);
    }

    /// <summary>Loads an item from the player's profile. Restarts its upgrade if a new one would end earlier.</summary>
    /// <param name="cannonId">Id of the displayed cannon, even if the vehicle carries another one. Only used for cannons.</param>
    public static UpgradableItem Load(TankUpgradeEnum kind, int tankId, int cannonId)
    {
        var item = new UpgradableItem(UserSettings.Instance, UserManager.Instance.Wallet, kind, tankId, cannonId);
        item.Timer.RestartIfTooLong();
        return item;
    }

    public UpgradableItem ReloadFromProfile() => Load(Kind, TankId, cannonId: Id);

    public TankUpgradeEnum Kind { get; }
    public int TankId { get; }

    /// <summary>Id of the cannon or launcher. For another part of the vehicle, this is the id of the vehicle.</summary>
    public int Id { get; }

    public bool IsCannon => Kind == TankUpgradeEnum.Weapon;
    private bool IsWeapon => IsCannon || Kind == TankUpgradeEnum.Missiles;

    public UpgradeTimer Timer { get; }
    public bool IsUpgrading => Timer.IsRunning;

    // Levels

    public int Level => _upgrade.Level;
    public bool IsMaxLevel => Level >= UpgradePrices.MaxLevel;

    /// <summary>Price of the next level in coins.</summary>
    public int Price => _prices.GetNextPrice(Level);

    public bool TryStartUpgrade()
    {
        if (IsUpgrading || IsMaxLevel || !IsStageUnlocked(Stage)) return false;
        if (!_wallet.TryPayCoins(Price)) return false;
        Timer.Start();
        ReportChange();
        return true;
    }

    /// <summary>If the time is up, completes the running upgrade and raises the level.</summary>
    public bool TryCompleteUpgrade()
    {
        if (!_upgrade.TryComplete()) return false;
        ReportChange();
        return true;
    }

    // Finishing an upgrade early

    public bool TryFinishForGold()
    {
        var goldPrice = Timer.GoldPriceToFinish;
        if (!IsUpgrading || !_wallet.TryPayGold(goldPrice, addPurchase: () => FinishNow())) return false;
        _profile.ItemReports.OnUpgradeSkipped(goldPrice);
        return true;
    }

    /// <summary>Finishes an upgrade immediately if it's still running.</summary>
    /// <param name="endTime">Planned end of the upgrade. Identifies it, as another one may be running by now.</param>
    public bool TryFinish(DateTime? endTime) => IsUpgrading && Timer.EndTime == endTime && FinishNow();

    private bool FinishNow()
    {
        _upgrade.EndTime = Clock.Utc;
        return TryCompleteUpgrade();
    }

    // Stages

    /// <summary>The stage that the next level belongs to, from 1 to <see cref="StageCount"/>.</summary>
    public int Stage => Math.Min(Level / LevelsPerStage + 1, StageCount);

    /// <summary>Whether the current level is the last one of its stage.</summary>
    public bool IsStageComplete => Level > 0 && Level % LevelsPerStage == 0;

    /// <summary>Whether the player can buy a stage's levels. The first is free; owned cannons have all.</summary>
    public bool IsStageUnlocked(int stage) =>
        IsCannon ? _profile.OwnedWeapons.Contains(Id) : stage <= 1 || stage <= _upgrade.BoughtStage;

    /// <summary>Number of stars in the menu: the unlocked stages or, for an owned cannon, the reached ones.</summary>
    public int ShownStageCount
    {
        get
        {
            if (!IsCannon) return Math.Clamp(_upgrade.BoughtStage, 1, StageCount);
            var isOwned = _profile.OwnedWeapons.Contains(Id);
            return isOwned ? Stage : 0;
        }
    }

    public int StagePrice => _prices.GetStagePrice(Level);

    public bool TryUnlockStage(int stage)
    {
        if (IsCannon || IsMaxLevel || stage != Stage || IsStageUnlocked(stage)) return false;
        if (!_wallet.TryPayCoins(StagePrice)) return false;
        _upgrade.BuyStage(stage);
        ReportChange();
        return true;
    }

    private void ReportChange()
    {
        if (IsWeapon) _profile.ItemReports.OnWeaponChanged(Id);
        else _profile.ItemReports.OnVehicleChanged(Id);
    }
}
