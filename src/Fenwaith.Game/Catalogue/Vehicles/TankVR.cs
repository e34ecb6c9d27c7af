namespace Fenwaith.Game;

/// <summary>A vehicle's rating.</summary>
public sealed class TankVR : UpgradeRating
{
    public TankVR(int tankId) =>
        Rate(TankManager.Instance.GetTank(tankId).MinVR, TankUpgradeManager.TotalPossibleUpgrades, new TankUpgrades(tankId).TotalPurchasedUpgrades);
}
