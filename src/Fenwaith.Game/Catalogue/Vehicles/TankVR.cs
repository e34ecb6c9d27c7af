namespace Fenwaith.Game;

/// <summary>Rating of a vehicle, with and without upgrades.</summary>
public sealed class TankVR : UpgradeRating
{
    public TankVR(int tankId)
    {
        var upgradesDone = new TankUpgrades(tankId).TotalPurchasedUpgrades;
        Rate(Tanks.Get(tankId).MinVR, TankUpgradeManager.TotalPossibleUpgrades, upgradesDone);
    }
}
