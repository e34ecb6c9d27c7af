namespace Fenwaith.Game;

/// <summary>Ratings of a vehicle or weapon: without upgrades, with the player's upgrades, and with all upgrades.</summary>
public abstract class UpgradeRating
{
    public const float VrIncrementPerUpgrade = 0.1f;

    public float MinVR { get; private set; }
    public float MaxVR { get; private set; }
    public float CurrentVR { get; private set; }

    /// <param name="baseRating">Rating without upgrades.</param>
    /// <param name="levels">Sum of the upgrade levels that the player has reached.</param>
    /// <param name="maxLevels">Sum of all possible upgrade levels.</param>
    private protected void SetRatings(float baseRating, int levels, int maxLevels)
    {
        MinVR = MathUtils.Round1(baseRating);
        MaxVR = MathUtils.Round1(CalcVR(MinVR, maxLevels));
        CurrentVR = MathUtils.Round1(CalcVR(MinVR, levels));
    }

    /// <summary>Minimum rating at which the player can use a booster.</summary>
    public float GetBoosterLockVR(Booster booster) =>
        MathUtils.Round1(MinVR + booster.Kind.UnlockFraction * (MaxVR - MinVR));

    public static string ToUiNumber(float rating) =>
        NumberFormatter.FormatFixed(rating, 1, CultureInfo.InvariantCulture);
    public static float CalcVR(float rating, int upgradesDone) => rating + upgradesDone * VrIncrementPerUpgrade;
}

/// <summary>Rating of a vehicle without its weapons.</summary>
public sealed class TankVR : UpgradeRating
{
    public TankVR(int tankId)
    {
        var upgrades = new TankUpgrades(tankId);
        var levels = upgrades.Shield.Level + upgrades.Engine.Level + upgrades.Range.Level;
        SetRatings(Tanks.Get(tankId).MinVR, levels, maxLevels: 3 * UpgradePrices.MaxLevel);
    }
}

/// <summary>Rating of a weapon. All values are 0 if there is no weapon.</summary>
public sealed class WeaponVR : UpgradeRating
{
    public WeaponVR(int weaponId)
    {
        if (weaponId == MountedWeapons.NoWeaponId) return;
        SetRatings(Weapons.Get(weaponId).MinVR, new WeaponUpgrades(weaponId).TotalPurchasedUpgrades, UpgradePrices.MaxLevel);
    }
}
