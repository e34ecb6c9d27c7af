namespace Fenwaith.Game;

/// <summary>
/// One thing that is upgraded, as it stands in the profile: its level, the upgrade that runs, and what both cost. Like the records that it
/// reads it is made anew whenever it is needed.
/// </summary>
public sealed class UpgradeSubject
{
    public const int Stages = 4, LevelsOfStage = UpgradePrices.MaxLevel / Stages;

    private readonly TankUpgrades _vehicle;
    private readonly WeaponUpgrades? _weapon;

    /// <param name="cannonId">The one in view, whatever the vehicle carries.</param>
    public UpgradeSubject(TankUpgradeEnum kind, int tankId, int cannonId)
    {
        Kind = kind;
        _vehicle = new(tankId);
        _weapon = kind switch
        {
            TankUpgradeEnum.Weapon => new(cannonId),
            TankUpgradeEnum.Missiles => new(_vehicle.WeaponSecondaryID),
            _ => null,
        };
        // Somebody's calendar was set back, or prices are lower now: from here on it takes as long as a new one.
        if (IsRunning && Ends - Clock.Utc > Duration) RunFromNow();
    }

    public TankUpgradeEnum Kind { get; }
    public int TankId => _vehicle.tankId;

    /// <summary>Of the weapon, or of the vehicle when it is a part of that.</summary>
    public int Id => _weapon?.weaponId ?? TankId;

    public int Level => _weapon?.WeaponLevel ?? Kind switch
    {
        TankUpgradeEnum.Shield => _vehicle.ProtectionLevel,
        TankUpgradeEnum.Engine => _vehicle.MobilityLevel,
        _ => _vehicle.ViewRangeLevel,
    };

    public bool IsFull => Level >= UpgradePrices.MaxLevel;

    /// <summary>Whether the level that is reached is the last one of a stage.</summary>
    public bool IsMilestone => Level > 0 && Level % LevelsOfStage == 0;

    /// <summary>The same thing as it stands in the profile now.</summary>
    public UpgradeSubject Now() => new(Kind, TankId, Id);

    /// <summary>When the running upgrade ends; in the year 9999 when none runs.</summary>
    public DateTime Ends
    {
        get => _weapon?.LastWeaponUpgradeTime ?? Kind switch
        {
            TankUpgradeEnum.Shield => _vehicle.LastShieldUpgradeTime,
            TankUpgradeEnum.Engine => _vehicle.LastEngineUpgradeTime,
            _ => _vehicle.LastRangeUpgradeTime,
        };
        private set
        {
            if (_weapon != null) _weapon.LastWeaponUpgradeTime = value;
            else if (Kind == TankUpgradeEnum.Shield) _vehicle.LastShieldUpgradeTime = value;
            else if (Kind == TankUpgradeEnum.Engine) _vehicle.LastEngineUpgradeTime = value;
            else _vehicle.LastRangeUpgradeTime = value;
        }
    }

    public bool IsRunning => Ends.Year != UpgradeRecord.NeverYear;

    /// <summary>Never more than the whole upgrade takes: each minute costs gold, and somebody's calendar may have been set back.</summary>
    public TimeSpan Left => IsRunning ? new(Math.Clamp((Ends - Clock.Utc).Ticks, 0, Duration.Ticks)) : TimeSpan.Zero;

    /// <summary>Coins for the next level, and how long it takes.</summary>
    public int Price => Kind switch
    {
        TankUpgradeEnum.Weapon => _weapon!.WeaponCost,
        TankUpgradeEnum.Missiles => _weapon!.MissileCost,
        TankUpgradeEnum.Shield => _vehicle.ShieldCost,
        TankUpgradeEnum.Engine => _vehicle.EngineCost,
        _ => _vehicle.RangeCost,
    };

    public TimeSpan Duration => TimeSpan.FromSeconds(MathF.Round(UpgradePrices.Minutes(Price) * 60)); // a hair more would read as a second

    /// <summary>Gold that ends the running upgrade at once.</summary>
    public int GoldsToFinish => UpgradePrices.Golds(Left, (int)Duration.TotalSeconds);

    /// <summary>An upgrade that is nearly over can be ended by watching a video.</summary>
    public bool IsVideoEnough
    {
        get
        {
            const int last = UpgradePrices.MaxLevel - 1;
            var price = _weapon != null
                ? new WeaponUpgradeManager(Id).GetPrice(Kind, last)
                : new TankUpgradeManager(Id).GetPrice(Kind, last);
            return Left.TotalSeconds <= UpgradePrices.Seconds(price) * AppConstant.AdsInUpgradeInMinutes / 100f;
        }
    }

    // Levels stand in stages. All but the first are opened for coins, one after the other; a cannon is bought with all of them.

    /// <summary>In which the next level stands.</summary>
    public int Stage => Math.Min(Level / LevelsOfStage + 1, Stages);

    public bool IsOpen(int stage) => Kind == TankUpgradeEnum.Weapon
        ? _weapon!.IsWeaponPurchased()
        : stage <= 1 || (_weapon?.IsUpgradePurchased(stage, Kind) ?? _vehicle.IsUpgradePurchased(stage, Kind));

    /// <summary>How many stages are open; of a cannon those that are begun.</summary>
    public int OpenStages
    {
        get
        {
            var open = 0;
            while (open < Stages && IsOpen(open + 1) && (Kind != TankUpgradeEnum.Weapon || open < Stage)) open++;
            return open;
        }
    }

    public int StagePrice(int stage) => _weapon?.GetItemPrice(Kind, Stages, stage, Id) ?? _vehicle.GetItemPrice(Kind, Stages, stage, Id);

    public bool TryOpen(int stage)
    {
        if (Kind == TankUpgradeEnum.Weapon || IsFull || stage != Stage || IsOpen(stage)) return false;
        if (!UserManager.Instance.SubCoins(StagePrice(stage))) return false;
        if (_weapon != null) _weapon.PurchaseUpgrade(stage, Kind);
        else _vehicle.PurchaseUpgrade(stage, Kind);
        Upload();
        return true;
    }

    /// <summary>Pays for the next level, which comes when its time is over.</summary>
    public bool TryStart()
    {
        if (IsRunning || IsFull || !IsOpen(Stage) || !UserManager.Instance.SubCoins(Price)) return false;
        RunFromNow();
        Upload();
        return true;
    }

    private void RunFromNow()
    {
        var end = Clock.Utc + Duration;
        Ends = end.AddTicks(-(end.Ticks % TimeSpan.TicksPerSecond)); // the profile keeps whole seconds
    }

    /// <summary>Gives the level whose time has come.</summary>
    public bool Complete()
    {
        if (!(_weapon?.CompleteUpgrade() ?? _vehicle.CompleteUpgrade(Kind))) return false;
        Upload();
        return true;
    }

    /// <summary>Ends the upgrade that was meant, if it still runs.</summary>
    /// <param name="ends">When it would have ended. By now it may be over, and another one run.</param>
    public bool Finish(DateTime ends)
    {
        if (!IsRunning || Ends != ends) return false;
        Ends = Clock.Utc;
        return Complete();
    }

    public bool TryFinishForGold()
    {
        var golds = GoldsToFinish;
        if (!IsRunning || !UserManager.Instance.SubGolds(golds, buy: () => Finish(Ends))) return false;
        BackEndManager.Instance?.ConsumeGoldsAndCoins(golds, 0, ChangeAccountPrice.SkipUpgrade);
        return true;
    }

    private void Upload()
    {
        if (_weapon != null) BackEndManager.Instance?.UploadWeaponUpgrades(Id);
        else BackEndManager.Instance?.UploadTankUpgrades(Id);
    }
}
