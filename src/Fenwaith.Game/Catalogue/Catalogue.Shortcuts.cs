namespace Fenwaith.Game;

// Older names of members in this folder, properties that no vehicle or weapon uses yet, and tools for developers. New code uses the members
// behind them.

public sealed partial class Tank
{
    public int GetTankID() => Id;
    public bool IsAceTank => IsElite;
    public int DefaultPrimaryWeapon => DefaultCannonId;
    public int DefaultSecondaryWeapon => DefaultLauncherId;
    public TankSettings Info => MaxSettings;
    public int ResolveTier() => Tier;
    public EnumEra GetEra() => IsModernEra ? EnumEra.modernEra : EnumEra.ww2;
    public TankNation Nation => ResolveNation(Id);
    public static TankNation ResolveNation(int tankId) => GetNationDigit(tankId) switch
    {
        2 => TankNation.Germany,
        3 => TankNation.US,
        _ => TankNation.Russia,
    };

    public static bool IsExperimental(int tankId) => tankId / 10 % 10 == 1;

    // Bursts with a fixed number of shots, and the seconds between them
    public bool EnableBurstFire => false;
    public int NumberOfShotsInBurst => Id == Tanks.TestTankId ? 1 : 10;
    public float TimeBetweenShots => Id == Tanks.TestTankId ? 0.5f : 0.2f;

    // Turrets can rotate freely, which limits of 0 stand for.
    public float TurretRotationAngleMin => 0;
    public float TurretRotationAngleMax => 0;

    // Prices only depend on the tier, see VehiclePrices.
    public int Price => 0;
    public bool IsPriceSet => false;

    /// <summary>Replaces the vehicle's stats with those from <see cref="TankCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV()
    {
        StartSettings = TankCsvConfiger.Instance.CreateMinTankSettings(this);
        MaxSettings = TankCsvConfiger.Instance.CreateMaxTankSettings(this);
    }
}

public sealed partial record TankSettings
{
    public int HP { get => SentHitPoints; init => SentHitPoints = value; }
    public int engineSpeed { get => SentSpeed; init => SentSpeed = value; }

    public int shieldHP { get => HitPoints; init => HitPoints = value; }
    public int shieldRicochet { get => RicochetChance; init => RicochetChance = value; }
    public int shieldHitAbsorption { get => Armour; init => Armour = value; }
    public int engineFlammability { get => FireChance; init => FireChance = value; }
    public int engineCannonTurretRotation { get => TurretTurnSeconds; init => TurretTurnSeconds = value; }
    public int Turret360RotationInSecs { get => TurretTurnSeconds; init => TurretTurnSeconds = value; }
    public int flamabilityResist { get => IsFireResistant ? 1 : 0; init => IsFireResistant = value == 1; }
    public int rangeRange { get => UnboostedViewRange; init => UnboostedViewRange = value; }
    public int rangeZoom { get => Zoom; init => Zoom = value; }

    /// <summary>Speed of the turret's rotation, in degrees per second.</summary>
    public float TurretSpeed => CalcTurretSpeed(TurretTurnSeconds);
    public static float CalcTurretSpeed(int seconds) => 360f / seconds;

    public TankSettings ShallowCopy() => this with { };
}

public sealed partial class WeaponParameters
{
    public int GetWeaponID() => Id;
    public string name => Name;
    public bool IsAceTank => IsElite;
    public WeaponSettings Info => MaxSettings;
    public int ResolveTier() => Tier;
    public EnumEra Era => EnumEra.none;
    public bool EnableBurstFire => false;
    public int NumberOfShotsInBurst => 1;
    public float TimeBetweenShots => 0.5f;
    public int Price => 0;
    public bool IsPriceSet => false;
    public static bool IsExperimental(int weaponId) => false;
    public static TankNation ResolveNation(int tankId) => Tank.ResolveNation(tankId);

    /// <summary>Replaces the weapon's stats with those from <see cref="WeaponCsvConfiger"/>, until the program exits.</summary>
    public void SetupByCSV() => SetSettings(
        WeaponCsvConfiger.Instance.CreateMinWeaponSettings(this), WeaponCsvConfiger.Instance.CreateMaxWeaponSettings(this));
}

public sealed partial record WeaponSettings
{
    public int weaponDamagePerHit { get => SentMaxDamage; init => SentMaxDamage = value; }
    public int weaponFireRate { get => SentFireRate; init => SentFireRate = value; }
    public int weaponAccuracy { get => Spread; init => Spread = value; }

    public bool IsDoseShots { get => HasBursts; init => HasBursts = value; }
    public int NumbersShotsInDose { get => ShotsPerBurst; init => ShotsPerBurst = value; }
    public float TimeUnderShots { get => SecondsBetweenShots; init => SecondsBetweenShots = value; }

    public WeaponSettings ShallowCopy() => this with { };
}

/// <summary>Older names for prices and durations, which depend neither on the kind of upgrade nor on its level.</summary>
public abstract class UpgradeRecord
{
    private protected UpgradeRecord() { }

    public DateTime StringToDate(string date) => UpgradeTime.Parse(date) ?? DateTime.MaxValue;
    public static string DateToString(DateTime date) => UpgradeTime.ToText(date);
    public float GetTimeForUpgrade(TankUpgradeEnum upgrade, int level, int price) => UpgradePrices.GetRoundedMinutes(price);
    public float GetTimeForUpgradeNotRounded(TankUpgradeEnum upgrade, int level, int price) =>
        UpgradePrices.GetExactSeconds(price) / 60f;
    public int GetGoldsForUpgrade(TimeSpan remainingTime, TankUpgradeEnum upgrade, int level, int time_in_sec) =>
        UpgradePrices.GetGoldPrice(remainingTime, time_in_sec);
    public int GetLevelStepSpeedUp(int level) => ExponentialPrices.GetStepSpeedUp(level);
    public float GetLevelStepTime(int level) => ExponentialPrices.GetStepTime(level);
}

/// <summary>Older names for upgrade prices. The game itself uses <see cref="UpgradePriceList"/>.</summary>
/// <param name="kinds">The upgrades that the vehicle or weapon has.</param>
public abstract class UpgradePriceManager(int tier, float priceFactor, params TankUpgradeEnum[] kinds)
{
    public int GetMaxLevel(TankUpgradeEnum upgrade) => UpgradePrices.MaxLevel;
    public int GetPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetNextPrice(level);
    public int GetRecursivePrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetPrices(upgrade).GetPriceOf(actual_level - 1);
    public int GetPrevPrice(TankUpgradeEnum upgrade, int actual_level) => GetRecursivePrevPrice(upgrade, actual_level);
    public int GetItemPrice(TankUpgradeEnum upgrade, int level) => GetPrices(upgrade).GetStagePrice(level);

    // The price of rockets depends on the tier of the selected vehicle, because it carries them.
    private UpgradePriceList GetPrices(TankUpgradeEnum upgrade) => UpgradePriceList.ForTier(
        upgrade, upgrade == TankUpgradeEnum.Missiles ? Tanks.Get(UserSettings.Instance.SelectedTankId).Tier : tier);

    // Alternative prices, which the game never charges
    public int GetPricenew(TankUpgradeEnum upgrade, int level) => ExponentialPrices.Coins(priceFactor, VehiclePrices.GetPrice(tier), level);
    public int GetBaseLevel(TankUpgradeEnum upgrade) => ExponentialPrices.GetBaseLevel(upgrade);
    public int GetBasePrice(TankUpgradeEnum upgrade) => kinds.Contains(upgrade) ? (int)(priceFactor * ExponentialPrices.BaseShieldCost) : 0;
}

public sealed class TankUpgradeManager(int tankId) : UpgradePriceManager(
    Tanks.Get(tankId).Tier,
    ExponentialPrices.GetPriceFactor(Tanks.Get(tankId).Tier + (Tanks.Get(tankId).IsModernEra ? 1 : 0), defaultFactor: 1),
    TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range)
{
    public static int TotalPossibleUpgrades => 3 * UpgradePrices.MaxLevel;
}

public sealed class WeaponUpgradeManager(int weaponId) : UpgradePriceManager(
    Weapons.Get(weaponId).Tier, ExponentialPrices.GetPriceFactor(Weapons.Get(weaponId).Tier, defaultFactor: 0.5f),
    TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles)
{
    public static int TotalPossibleUpgrades => UpgradePrices.MaxLevel;
    public static float GetLevelStepPrice(int level, int tier) => UpgradePriceList.GetLevelFactor(level, tier);
}

/// <summary>Caches the upgrades of each vehicle. Cached levels can be outdated.</summary>
public sealed class TankUpgradesPool
{
    private static TankUpgradesPool? _instance;
    private readonly Dictionary<int, TankUpgrades> _upgradesByTankId = [];

    static TankUpgradesPool() => GameHost.GameStarting += static () => _instance = null;

    public static TankUpgradesPool Instance => _instance ??= new();

    public TankUpgrades Get(int tankId) =>
        _upgradesByTankId.TryGetValue(tankId, out var upgrades) ? upgrades : _upgradesByTankId[tankId] = new(tankId);
}

/// <summary>
/// An alternative way to calculate upgrade prices, kept only for comparison: each level costs a multiple of the previous one, and the
/// factor grows with the tier. The prices that players pay are in <see cref="UpgradePriceList"/>.
/// </summary>
public static class ExponentialPrices
{
    public const int hundred = 100, numberUpgrades = 5, priceAllUpgradePercentPriceWeapon = 100;
    public const int BaseShieldCost = 18, BaseEngineCost = 18, BaseRangeCost = 18, BaseWeaponCost = 18, BaseMissilesCost = 18;

    // Duration of an upgrade in minutes
    public const float BaseWeaponTime = 0.5f, BaseMissilesTime = 0.5f;

    // How much each level shortens the duration of an upgrade
    public const float BaseWeaponSpeedUp = 0.045f, BaseMissilesSpeedUp = 0.045f;

    // Factors for the price, the gold price and the duration of an upgrade, for vehicles of tiers 1 to 10
    private static readonly float[] _priceFactors =     [1, 1.3f, 1.6f, 1.9f, 2.2f, 2.5f, 2.8f, 3.1f, 3.5f, 3.9f];
    private static readonly float[] _goldPriceFactors = [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.5f, 2.6f];
    private static readonly float[] _timeFactors =      [1, 1.2f, 1.4f, 1.6f, 1.8f, 2.0f, 2.2f, 2.4f, 2.8f, 3.2f];

    // Each of these tables has one value per level, starting with level 1.
    private static readonly float[] _stepTimes =
    [
        1, 1.2f, 1.5f, 2, 2.5f, 3, 5, 7, 8, 12, 14, 16, 18, 20, 25, 30, 40, 60, 80, 120,
        125, 130, 135, 140, 150, 160, 170, 180, 190, 200, 225, 250, 300, 350, 450, 600, 800, 1000, 1500, 2200,
    ];
    private static readonly int[] _stepSpeedUps =
    [
        1, 2, 3, 5, 6, 7, 8, 9, 13, 17, 21, 26, 32, 38, 45, 52, 62, 72, 82, 94,
        96, 98, 100, 102, 104, 106, 108, 110, 112, 114, 117, 120, 125, 130, 135, 140, 147, 155, 162, 170,
    ];

    public static float GetStepTime(int level) => _stepTimes.ElementAtOrDefault(level - 1);
    public static int GetStepSpeedUp(int level) => _stepSpeedUps.ElementAtOrDefault(level - 1);

    public static float GetTierFactor(int tier) => GetFactor(_priceFactors, tier);
    public static float GetGoldFactor(int tier) => GetFactor(_goldPriceFactors, tier);
    public static float GetTimeFactor(int tier) => GetFactor(_timeFactors, tier);

    private static float GetFactor(float[] factors, int tier) => factors[Math.Clamp(tier, 1, factors.Length) - 1];

    /// <param name="growth">Relative growth of the price from one level to the next. It depends on the tier.</param>
    /// <param name="vehiclePrice">Price of the vehicle in coins.</param>
    public static int Coins(float growth, int vehiclePrice, int level)
    {
        var firstPrice = vehiclePrice / (float)numberUpgrades / MathF.Pow(1 + growth, UpgradePrices.MaxLevel - 1);
        var price = firstPrice * MathF.Pow(1 + growth, Math.Max(level - 1, 0));
        var hundredCount = price < hundred ? 1 : (int)MathF.Round(price / hundred);
        return PriceRounding.RoundPrice(hundred * hundredCount);
    }

    /// <param name="defaultFactor">Result for a tier that doesn't exist.</param>
    public static float GetPriceFactor(int tier, float defaultFactor) =>
        tier is >= 1 and <= 10 ? GetTierFactor(tier) : defaultFactor;

    public static int GetBaseLevel(TankUpgradeEnum upgrade) => upgrade switch
    {
        TankUpgradeEnum.Weapon or TankUpgradeEnum.Shield => 5,
        TankUpgradeEnum.Missiles or TankUpgradeEnum.Engine => 6,
        TankUpgradeEnum.Range => 4,
        _ => 0,
    };
}

/// <summary>Reads values of vehicles from comma-separated text, so that developers can experiment with them.</summary>
public sealed class TankCsvConfiger
{
    /// <summary>Columns of the comma-separated text. The members after <see cref="Length"/> aren't columns.</summary>
    public enum Field
    {
        TankName, TankId, MinVR, minHP, maxHP, minViewRange, maxViewRange,
        minTurret360RotationInSecs, maxTurret360RotationInSecs,
        minMaxSpeed, maxMaxSpeed, minMaxReverseSpeed, maxMaxReverseSpeed,
        Length,
        shielHP, HitAbsorption, Ricochet, Flamability, Speed, TurretRotation, Range, Zoom,
    }

    private const int DefaultMinVR = 10;

    private static TankCsvConfiger? _instance;
    private readonly Dictionary<int, int[]> _rowsById = CatalogueTable.Read("TankSettings", (int)Field.Length);

    static TankCsvConfiger() => GameHost.GameStarting += static () => _instance = null;

    public static TankCsvConfiger Instance => _instance ??= new();

    public float GetMinVR(int tankId) => _rowsById.GetValueOrDefault(tankId)?[(int)Field.MinVR] ?? DefaultMinVR;
    public TankSettings CreateMinTankSettings(Tank tank) => Create(tank, tank.StartSettings, columnOffset: 0);
    public TankSettings CreateMaxTankSettings(Tank tank) => Create(tank, tank.MaxSettings, columnOffset: 1);

    /// <param name="currentSettings">The vehicle's current values. They are kept if the text doesn't contain the vehicle.</param>
    /// <param name="columnOffset">0 to read the values without upgrades, 1 to read those with all upgrades from the next column.</param>
    private TankSettings Create(Tank tank, TankSettings currentSettings, int columnOffset)
    {
        if (!_rowsById.TryGetValue(tank.Id, out var row)) return currentSettings;
        var viewRange = row[(int)Field.minViewRange + columnOffset];
        return currentSettings with
        {
            HitPoints = row[(int)Field.minHP + columnOffset],
            ViewRange = viewRange,
            UnboostedViewRange = viewRange,
            TurretTurnSeconds = row[(int)Field.minTurret360RotationInSecs + columnOffset],
            MaxSpeed = row[(int)Field.minMaxSpeed + columnOffset],
            MaxReverseSpeed = row[(int)Field.minMaxReverseSpeed + columnOffset],
        };
    }
}

/// <summary>Reads values of weapons from comma-separated text, as <see cref="TankCsvConfiger"/> does for vehicles.</summary>
public sealed class WeaponCsvConfiger
{
    public enum Field
    {
        WeaponName, WeaponId, MinVR, minShotsPerMinute, maxShotsPerMinute,
        minShellDamageMin, maxShellDamageMin, minShellDamageMax, maxShellDamageMax,
        Capacity, DamagePerHit, FireRate, ReloadTime, Accuracy, Length,
    }

    private const int DefaultMinVR = 10;

    private static WeaponCsvConfiger? _instance;
    private readonly Dictionary<int, int[]> _rowsById = CatalogueTable.Read("WeaponSettings", (int)Field.Length);

    static WeaponCsvConfiger() => GameHost.GameStarting += static () => _instance = null;

    public static WeaponCsvConfiger Instance => _instance ??= new();

    public float GetMinVR(int weaponId) => _rowsById.GetValueOrDefault(weaponId)?[(int)Field.MinVR] ?? DefaultMinVR;
    public WeaponSettings CreateMinWeaponSettings(WeaponParameters weapon) => Create(weapon, weapon.StartSettings, columnOffset: 0);
    public WeaponSettings CreateMaxWeaponSettings(WeaponParameters weapon) => Create(weapon, weapon.MaxSettings, columnOffset: 1);

    private WeaponSettings Create(WeaponParameters weapon, WeaponSettings currentSettings, int columnOffset)
    {
        if (!_rowsById.TryGetValue(weapon.Id, out var row)) return currentSettings;
        return currentSettings with
        {
            ShotsPerMinute = row[(int)Field.minShotsPerMinute + columnOffset],
            ShellDamageMin = row[(int)Field.minShellDamageMin + columnOffset],
            ShellDamageMax = row[(int)Field.minShellDamageMax + columnOffset],
            weaponDamagePerHit = row[(int)Field.DamagePerHit],
            weaponFireRate = row[(int)Field.FireRate],
            Capacity = row[(int)Field.Capacity],
            ReloadTime = row[(int)Field.ReloadTime],
            Spread = row[(int)Field.Accuracy],
        };
    }
}
