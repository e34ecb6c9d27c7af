namespace Fenwaith.Game;

/// <summary>Coins, gold, premium battles and a vehicle that the player gets for a purchase or as a reward.</summary>
/// <param name="Vehicle">A vehicle that comes with all its upgrades.</param>
public readonly record struct Goods(int Coins = 0, int Golds = 0, int PremiumBattles = 0, Tank? Vehicle = null)
{
    public static Goods operator +(Goods a, Goods b) =>
        new(a.Coins + b.Coins, a.Golds + b.Golds, a.PremiumBattles + b.PremiumBattles, b.Vehicle ?? a.Vehicle);

    /// <summary>Adds the goods to the profile in the same frame, so that they are saved in one write.</summary>
    public void AddToProfile()
    {
        UserManager.Instance.Wallet.AddCoins(Coins);
        UserManager.Instance.Wallet.AddGold(Golds);
        UserSettings.Instance.PlatinumBattles += PremiumBattles;
        if (Vehicle != null) UserSettings.Instance.OwnedVehicles.Add(Vehicle.Id);
    }
}
