namespace Fenwaith.Game;

/// <summary>Ratings of a vehicle or weapon: without upgrades, with the player's upgrades, and with all upgrades.</summary>
public abstract class UpgradeRating
{
    public const float VrIncrementPerUpgrade = 0.1f;

    public float MinVR { get; private set; }
    public float MaxVR { get; private set; }
    public float CurrentVR { get; private set; }

    private protected void Rate(float tierRating, int possibleUpgrades, int upgradesDone)
    {
        MinVR = MathUtils.Round1(tierRating);
        MaxVR = MathUtils.Round1(CalcVR(MinVR, possibleUpgrades));
        CurrentVR = MathUtils.Round1(CalcVR(MinVR, upgradesDone));
    }

    /// <summary>Minimum rating at which the player can use a booster.</summary>
    public float GetBoosterLockVR(Booster booster) => MathUtils.Round1(MinVR + booster.Kind.UnlockFraction * (MaxVR - MinVR));

    public static string ToUiNumber(float rating) => NumberFormatter.FormatFixed(rating, 1, CultureInfo.InvariantCulture);
    public static float CalcVR(float rating, int upgradesDone) => rating + upgradesDone * VrIncrementPerUpgrade;
}
