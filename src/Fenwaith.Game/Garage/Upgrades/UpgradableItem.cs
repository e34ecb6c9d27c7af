namespace Fenwaith.Game;

/// <summary>
/// An item that can be upgraded, as stored in the player's profile: its level, the running upgrade, and what they cost. It is loaded again
/// whenever it is needed.
/// </summary>
public sealed class UpgradableItem
{
    public const int StageCount = 4, LevelsPerStage = UpgradePrices.MaxLevel / StageCount;

    private readonly IUpgradeTarget _target;
    private readonly Wallet _wallet;

    private UpgradableItem(TankUpgradeEnum kind, int tankId, IUpgradeTarget target, Wallet wallet)
    {
        Kind = kind;
        TankId = tankId;
        _target = target;
        _wallet = wallet;
    }

    /// <summary>
    /// Reads an item from the player's profile. If the remaining time of its upgrade is longer than the whole upgrade, the upgrade starts
    /// again. This happens if the system clock was set back or the prices have fallen.
    /// </summary>
    /// <param name="cannonId">Id of the displayed cannon, even if the vehicle carries another one.</param>
    public static UpgradableItem Load(TankUpgradeEnum kind, int tankId, int cannonId)
    {
        var vehicle = new TankUpgrades(tankId);
        IUpgradeTarget target = kind switch
        {
            TankUpgradeEnum.Weapon => new UpgradableWeapon(cannonId, kind),
            TankUpgradeEnum.Missiles => new UpgradableWeapon(vehicle.WeaponSecondaryID, kind),
            _ => new VehiclePart(vehicle, kind),
        };
        var item = new UpgradableItem(kind, tankId, target, UserManager.Instance.Wallet);
        if (item.IsUpgrading && item.EndTime - Clock.Utc > item.Duration) item.StartTimer();
        return item;
    }

    public TankUpgradeEnum Kind { get; }
    public int TankId { get; }

    /// <summary>Id of the weapon. For a part of the vehicle, this is the id of the vehicle.</summary>
    public int Id => _target.Id;

    public int Level => _target.Level;
    public bool IsMaxLevel => Level >= UpgradePrices.MaxLevel;

    /// <summary>Whether the current level is the last one of an upgrade stage.</summary>
    public bool IsStageComplete => Level > 0 && Level % LevelsPerStage == 0;

    /// <summary>Reads the item from the player's profile again.</summary>
    public UpgradableItem ReloadFromProfile() => Load(Kind, TankId, Id);

    /// <summary>When the running upgrade ends. This is in the year 9999 if no upgrade is running.</summary>
    public DateTime EndTime => _target.EndTime;

    public bool IsUpgrading => EndTime.Year != UpgradeTime.NoUpgradeYear;

    /// <summary>
    /// Remaining time of the running upgrade. It never exceeds the duration of the whole upgrade, because each minute costs gold and the
    /// system clock may have been set back.
    /// </summary>
    public TimeSpan Left => IsUpgrading ? new(Math.Clamp((EndTime - Clock.Utc).Ticks, 0, Duration.Ticks)) : TimeSpan.Zero;

    /// <summary>Price of the next level in coins. The price also determines how long the upgrade takes.</summary>
    public int Price => _target.GetPrice(Level);

    /// <summary>Duration of the next or running upgrade. It's in whole seconds, because the countdown rounds fractions up.</summary>
    public TimeSpan Duration => TimeSpan.FromSeconds(MathF.Round(UpgradePrices.GetDurationMinutes(Price) * 60));

    /// <summary>Price in gold for finishing the running upgrade immediately.</summary>
    public int GoldPriceToFinish => UpgradePrices.Golds(Left, (int)Duration.TotalSeconds);

    /// <summary>Whether the upgrade is so close to its end that the player can finish it by watching a video.</summary>
    public bool CanFinishWithVideo
    {
        get
        {
            var longestDuration = UpgradePrices.GetDurationSeconds(_target.GetPrice(UpgradePrices.MaxLevel - 1));
            return Left.TotalSeconds <= longestDuration * AppConstant.AdsInUpgradeInMinutes / 100f;
        }
    }

    /// <summary>Number of the stage that contains the next level.</summary>
    public int Stage => Math.Min(Level / LevelsPerStage + 1, StageCount);

    public bool IsStageUnlocked(int stage) => _target.IsStageUnlocked(stage);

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

    /// <summary>Price of the next stage in coins. The first stage is free, and a cannon includes all of them.</summary>
    public int StagePrice => _target.StagePrice;

    public bool TryUnlockStage(int stage)
    {
        if (Kind == TankUpgradeEnum.Weapon || IsMaxLevel || stage != Stage || IsStageUnlocked(stage)) return false;
        if (!_wallet.TryPayCoins(StagePrice)) return false;
        _target.UnlockStage(stage);
        _target.Upload();
        return true;
    }

    /// <summary>Pays for the next level and starts the upgrade.</summary>
    public bool TryStartUpgrade()
    {
        if (IsUpgrading || IsMaxLevel || !IsStageUnlocked(Stage) || !_wallet.TryPayCoins(Price)) return false;
        StartTimer();
        _target.Upload();
        return true;
    }

    private void StartTimer()
    {
        var endTime = Clock.Utc + Duration;
        _target.EndTime = endTime.AddTicks(-(endTime.Ticks % TimeSpan.TicksPerSecond)); // the profile stores whole seconds
    }

    /// <summary>If the time is up, completes the running upgrade and raises the level.</summary>
    public bool TryCompleteUpgrade()
    {
        if (!_target.TryComplete()) return false;
        _target.Upload();
        return true;
    }

    /// <summary>Finishes an upgrade immediately if it's still running.</summary>
    /// <param name="endTime">The planned end of the upgrade. It identifies the upgrade, because another one may be running by now.</param>
    public bool Finish(DateTime endTime)
    {
        if (!IsUpgrading || EndTime != endTime) return false;
        _target.EndTime = Clock.Utc;
        return TryCompleteUpgrade();
    }

    public bool TryFinishForGold()
    {
        var goldPrice = GoldPriceToFinish;
        if (!IsUpgrading || !_wallet.TryPayGold(goldPrice, addPurchase: () => Finish(EndTime))) return false;
        BackEndManager.Instance?.Wallet.ReportSpending(goldPrice, 0, ChangeAccountPrice.SkipUpgrade);
        return true;
    }
}
