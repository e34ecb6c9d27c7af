namespace Fenwaith.Game;

/// <summary>
/// An item that can be upgraded, as stored in the player's profile: its level, the running upgrade, and what they cost. A new instance is
/// created whenever one is needed.
/// </summary>
public sealed class UpgradableItem
{
    public const int StageCount = 4, LevelsPerStage = UpgradePrices.MaxLevel / StageCount;

    private readonly TankUpgrades _vehicle;
    private readonly WeaponUpgrades? _weapon;

    /// <param name="cannonId">Id of the displayed cannon, even if the vehicle carries another one.</param>
    public UpgradableItem(TankUpgradeEnum kind, int tankId, int cannonId)
    {
        Kind = kind;
        _vehicle = new(tankId);
        _weapon = kind switch
        {
            TankUpgradeEnum.Weapon => new(cannonId),
            TankUpgradeEnum.Missiles => new(_vehicle.WeaponSecondaryID),
            _ => null,
        };
        // If the remaining time is longer than the whole upgrade, the upgrade starts again. This happens if the system clock was set back
        // or the prices have fallen.
        if (IsUpgrading && EndTime - Clock.Utc > Duration) StartTimer();
    }

    public TankUpgradeEnum Kind { get; }
    public int TankId => _vehicle.tankId;

    /// <summary>Id of the weapon. For a part of the vehicle, this is the id of the vehicle.</summary>
    public int Id => _weapon?.weaponId ?? TankId;

    public int Level => _weapon?.WeaponLevel ?? _vehicle.GetLevel(Kind);
    public bool IsMaxLevel => Level >= UpgradePrices.MaxLevel;

    /// <summary>Whether the current level is the last one of an upgrade stage.</summary>
    public bool IsStageComplete => Level > 0 && Level % LevelsPerStage == 0;

    /// <summary>Reads the item from the player's profile again.</summary>
    public UpgradableItem ReloadFromProfile() => new(Kind, TankId, Id);

    /// <summary>When the running upgrade ends. This is in the year 9999 if no upgrade is running.</summary>
    public DateTime EndTime
    {
        get => _weapon?.LastWeaponUpgradeTime ?? _vehicle.GetEndTime(Kind);
        private set
        {
            if (_weapon != null) _weapon.LastWeaponUpgradeTime = value;
            else _vehicle.SetEndTime(Kind, value);
        }
    }

    public bool IsUpgrading => EndTime.Year != UpgradeTime.NoUpgradeYear;

    /// <summary>
    /// Remaining time of the running upgrade. It never exceeds the duration of the whole upgrade, because each minute costs gold and the
    /// system clock may have been set back.
    /// </summary>
    public TimeSpan Left => IsUpgrading ? new(Math.Clamp((EndTime - Clock.Utc).Ticks, 0, Duration.Ticks)) : TimeSpan.Zero;

    /// <summary>Price of the next level in coins. The price also determines how long the upgrade takes.</summary>
    public int Price => GetPrice(Level);

    private int GetPrice(int level) => _weapon != null
        ? new WeaponUpgradeManager(Id).GetPrice(Kind, level)
        : new TankUpgradeManager(Id).GetPrice(Kind, level);

    /// <summary>Duration of the next or running upgrade. It's in whole seconds, because the countdown rounds fractions up.</summary>
    public TimeSpan Duration => TimeSpan.FromSeconds(MathF.Round(UpgradePrices.GetDurationMinutes(Price) * 60));

    /// <summary>Price in gold for finishing the running upgrade immediately.</summary>
    public int GoldPriceToFinish => UpgradePrices.Golds(Left, (int)Duration.TotalSeconds);

    /// <summary>Whether the upgrade is so close to its end that the player can finish it by watching a video.</summary>
    public bool CanFinishWithVideo
    {
        get
        {
            var longestDuration = UpgradePrices.GetDurationSeconds(GetPrice(UpgradePrices.MaxLevel - 1));
            return Left.TotalSeconds <= longestDuration * AppConstant.AdsInUpgradeInMinutes / 100f;
        }
    }

    // Levels are grouped into stages. The first stage is free, and the player has to buy the others for coins, one after another. A cannon
    // includes all its stages.

    /// <summary>Number of the stage that contains the next level.</summary>
    public int Stage => Math.Min(Level / LevelsPerStage + 1, StageCount);

    public bool IsStageUnlocked(int stage) => Kind == TankUpgradeEnum.Weapon
        ? _weapon!.IsWeaponPurchased()
        : stage <= 1 || (_weapon?.IsUpgradePurchased(stage, Kind) ?? _vehicle.IsUpgradePurchased(stage, Kind));

    /// <summary>Number of unlocked stages. For a cannon, stages after the current one don't count.</summary>
    public int UnlockedStageCount
    {
        get
        {
            var count = 0;
            while (count < StageCount && IsStageUnlocked(count + 1) && (Kind != TankUpgradeEnum.Weapon || count < Stage)) count++;
            return count;
        }
    }

    /// <summary>Price of the next stage in coins.</summary>
    public int StagePrice => _weapon != null
        ? new WeaponUpgradeManager(Id).GetItemPrice(Kind, Level)
        : new TankUpgradeManager(Id).GetItemPrice(Kind, Level);

    public bool TryUnlockStage(int stage)
    {
        if (Kind == TankUpgradeEnum.Weapon || IsMaxLevel || stage != Stage || IsStageUnlocked(stage)) return false;
        if (!UserManager.Instance.SubCoins(StagePrice)) return false;
        if (_weapon != null) _weapon.PurchaseUpgrade(stage, Kind);
        else _vehicle.PurchaseUpgrade(stage, Kind);
        UploadUpgrades();
        return true;
    }

    /// <summary>Pays for the next level and starts the upgrade.</summary>
    public bool TryStartUpgrade()
    {
        if (IsUpgrading || IsMaxLevel || !IsStageUnlocked(Stage) || !UserManager.Instance.SubCoins(Price)) return false;
        StartTimer();
        UploadUpgrades();
        return true;
    }

    private void StartTimer()
    {
        var endTime = Clock.Utc + Duration;
        EndTime = endTime.AddTicks(-(endTime.Ticks % TimeSpan.TicksPerSecond)); // the profile stores whole seconds
    }

    /// <summary>If the time is up, completes the running upgrade and raises the level.</summary>
    public bool TryCompleteUpgrade()
    {
        if (!(_weapon?.CompleteUpgrade() ?? _vehicle.CompleteUpgrade(Kind))) return false;
        UploadUpgrades();
        return true;
    }

    /// <summary>Finishes an upgrade immediately if it's still running.</summary>
    /// <param name="endTime">The planned end of the upgrade. It identifies the upgrade, because another one may be running by now.</param>
    public bool Finish(DateTime endTime)
    {
        if (!IsUpgrading || EndTime != endTime) return false;
        EndTime = Clock.Utc;
        return TryCompleteUpgrade();
    }

    public bool TryFinishForGold()
    {
        var goldPrice = GoldPriceToFinish;
        if (!IsUpgrading || !UserManager.Instance.SubGolds(goldPrice, addPurchase: () => Finish(EndTime))) return false;
        BackEndManager.Instance?.Wallet.ReportSpending(goldPrice, 0, ChangeAccountPrice.SkipUpgrade);
        return true;
    }

    private void UploadUpgrades()
    {
        if (_weapon != null) BackEndManager.Instance?.Purchases.UploadWeaponUpgrades(Id);
        else BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(Id);
    }
}
