using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Coins and gold. They are stored in the profile, and only this file changes them, so that no balance can ever drop below zero.
/// </summary>
public sealed partial class UserManager
{
    /// <summary>Balances of a new player.</summary>
    public const int StartCoins = 4000, StartGold = 36;

    /// <summary>Coins that can be spent, without the reserved ones.</summary>
    public int Coins => Math.Max(0, _userSettings.Coins - ReservedCoins);
    public int Golds => _userSettings.Golds;

    /// <summary>
    /// Total price of orders that haven't been confirmed yet. The profile still contains these coins, so that they aren't lost when the
    /// game quits.
    /// </summary>
    public int ReservedCoins { get; private set; }

    public void AddCoins(int coins) => StoreBalance(ProfileKeys.Coins, (long)_userSettings.Coins + coins);
    public void AddGolds(int golds) => StoreBalance(ProfileKeys.Golds, (long)_userSettings.Golds + golds);
    public void AddCoinsForTutorial(int CoinsForTutorial) => AddCoins(CoinsForTutorial);

    /// <summary>Pays a price, if the player has enough coins.</summary>
    /// <returns>Whether the price was paid.</returns>
    public bool SubCoins(int coins)
    {
        if (coins > Coins) return false;
        AddCoins(-Math.Max(0, coins));
        return true;
    }

    /// <summary>
    /// Pays a price in gold, if the player has enough. Gold costs real money, so payment and purchase are saved to disk immediately, in a
    /// single write.
    /// </summary>
    /// <param name="buy">Adds the purchase to the profile.</param>
    public bool SubGolds(int golds, Action? buy = null)
    {
        if (golds > Golds) return false;
        AddGolds(-Math.Max(0, golds));
        buy?.Invoke();
        if (golds <= 0) return true;
        BackEndManager.Instance?.PurchaseCoins();
        _userSettings.daoManager.SavePreferencNow();
        return true;
    }

    /// <summary>Reserves a price until it is known whether the purchase has succeeded.</summary>
    /// <returns>A function that takes the outcome, and then pays the price or releases it. Only its first call counts. Null if the player
    /// has too few coins.</returns>
    public Action<bool>? ReserveCoins(int coins)
    {
        if (coins > Coins) return null;
        ReservedCoins += coins;
        return isSold =>
        {
            ReservedCoins -= coins;
            if (isSold) AddCoins(-coins);
            coins = 0;
        };
    }

    /// <summary>Sets the balances of a new player.</summary>
    internal void SetStartBalance(int coins, int golds)
    {
        StoreBalance(ProfileKeys.Coins, coins);
        StoreBalance(ProfileKeys.Golds, golds);
    }

    private void StoreBalance(string balance, long amount) => _userSettings.daoManager.WriteInt(balance, MathUtils.ClampCount(amount));
}
