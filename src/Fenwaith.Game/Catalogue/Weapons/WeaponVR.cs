namespace Fenwaith.Game;

/// <summary>A weapon's rating, in the same way as a vehicle's.</summary>
public sealed class WeaponVR
{
    public const float VrIncrementPerUpgrade = TankVR.VrIncrementPerUpgrade;
    private const int NoWeapon = -1;

    public WeaponVR(int weaponID)
    {
        if (weaponID == NoWeapon) return;
        var upgrades = new WeaponUpgrades(weaponID);
        MinVR = MathUtils.Round1(WeaponManager.Instance.GetWeapon(weaponID).MinVR);
        MaxVR = MathUtils.Round1(MinVR + UpgradePrices.MaxLevel * VrIncrementPerUpgrade);
        CurrentVR = MathUtils.Round1(CalcVR(MinVR, upgrades.TotalPurchasedUpgrades));
    }

    public float MinVR { get; }
    public float MaxVR { get; }
    public float CurrentVR { get; }

    /// <inheritdoc cref="TankVR.GetBoosterLockVR"/>
    public float GetBoosterLockVR(BoosteruUI booster) => MathUtils.Round1(MinVR + booster.VRcoefToUnlock * (MaxVR - MinVR));

    public static string ToUiNumber(float vr) => TankVR.ToUiNumber(vr);
    public static float CalcVR(float vr, int upgradesDone) => TankVR.CalcVR(vr, upgradesDone);
}
