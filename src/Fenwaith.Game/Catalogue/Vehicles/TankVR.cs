namespace Fenwaith.Game;

/// <summary>A vehicle's rating: what its tier gives, what it has now and what it can reach.</summary>
public sealed class TankVR
{
    public const float VrIncrementPerUpgrade = 0.1f;

    public TankVR(int tankId)
    {
        var upgrades = new TankUpgrades(tankId);
        MinVR = MathUtils.Round1(TankManager.Instance.GetTank(tankId).MinVR);
        MaxVR = MathUtils.Round1(MinVR + TankUpgradeManager.TotalPossibleUpgrades * VrIncrementPerUpgrade);
        CurrentVR = MathUtils.Round1(CalcVR(MinVR, upgrades.TotalPurchasedUpgrades));
    }

    public float MinVR { get; }
    public float MaxVR { get; }
    public float CurrentVR { get; }

    /// <summary>The rating at which a booster can be used.</summary>
    public float GetBoosterLockVR(BoosteruUI booster) => MathUtils.Round1(MinVR + booster.VRcoefToUnlock * (MaxVR - MinVR));

    public static string ToUiNumber(float vr) => NumberFormatter.Fixed(vr, 1, CultureInfo.InvariantCulture);
    public static float CalcVR(float vr, int upgradesDone) => vr + upgradesDone * VrIncrementPerUpgrade;
}
