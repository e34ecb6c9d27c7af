using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's coins and gold. They are stored in the profile, and only the code in this file changes them, so that no balance can ever
/// drop below zero.
/// </summary>
public sealed partial class UserManager
{
    /// <summary>Coins that a new player starts with.</summary>
    public const int StartCoins = 4000;

    /// <summary>Gold that a new player starts with.</summary>
    public const int StartGold = 36;

    /// <summary>Coins that the player can spend: their balance without the reserved coins.</summary>
    public int Coins => Math.Max(0, _userSettings.Coins - ReservedCoins);
    public int Golds => _userSettings.Golds;

    /// <summary>
    /// Total price of purchases that the server hasn't confirmed yet. The profile still contains these coins, so that they aren't lost if
    /// the game quits.
    /// </summary>
    public int ReservedCoins { get; private set; }

    public void AddCoins(int coins) => StoreBalance(ProfileKeys.Coins, (long)_userSettings.Coins + coins);
    public void AddGolds(int golds) => StoreBalance(ProfileKeys.Golds, (long)_userSettings.Golds + golds);
    public void AddCoinsForTutorial(int coins) => AddCoins(coins);

    /// <summary>Pays a price in coins, if the player has enough.</summary>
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
    /// <param name="addPurchase">Adds the purchased item to the profile.</param>
    public bool SubGolds(int golds, Action? addPurchase = null)
    {
        if (golds > Golds) return false;
        AddGolds(-Math.Max(0, golds));
        addPurchase?.Invoke();
        if (golds <= 0) return true;
        BackEndManager.Instance?.Wallet.SaveBalances();
        _userSettings.daoManager.SavePreferencNow();
        return true;
    }

    /// <summary>Sets coins aside until it is known whether a purchase has succeeded.</summary>
    /// <returns>A callback for the outcome: true pays the price, false releases the coins. Only its first call counts. Null if the player
    /// doesn't have enough coins.</returns>
    public Action<bool>? ReserveCoins(int coins)
    {
        if (coins > Coins) return null;
        ReservedCoins += coins;
        return isPurchased =>
        {
            ReservedCoins -= coins;
            if (isPurchased) AddCoins(-coins);
            coins = 0;
        };
    }

    /// <summary>Sets the coins and gold that a new player starts with.</summary>
    internal void SetStartBalance(int coins, int golds)
    {
        StoreBalance(ProfileKeys.Coins, coins);
        StoreBalance(ProfileKeys.Golds, golds);
    }

    private void StoreBalance(string profileKey, long amount) =>
        _userSettings.daoManager.WriteInt(profileKey, (int)Math.Clamp(amount, 0, int.MaxValue));
}
