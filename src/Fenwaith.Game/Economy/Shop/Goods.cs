namespace Fenwaith.Game;

/// <summary>What a purchase or a reward adds to the profile.</summary>
/// <param name="Vehicle">A vehicle with all its upgrades.</param>
public readonly record struct Goods(int Coins = 0, int Golds = 0, int PremiumBattles = 0, Tank? Vehicle = null)
{
    public static Goods operator +(Goods one, Goods other) =>
        new(one.Coins + other.Coins, one.Golds + other.Golds, one.PremiumBattles + other.PremiumBattles, other.Vehicle ?? one.Vehicle);

    /// <summary>Adds everything to the profile in the same frame, so that it's saved in one write.</summary>
    public void Grant()
    {
        UserManager.Instance.AddCoins(Coins);
        UserManager.Instance.AddGolds(Golds);
        UserSettings.Instance.PlatinumBattles += PremiumBattles;
        if (Vehicle != null) new TankUpgrades(Vehicle.GetTankID()).PurchaseTank();
    }
}
