namespace Fenwaith.Game;

/// <summary>The player's coins and gold. Only this class changes them, so that no balance can drop below zero.</summary>
public sealed class Wallet(UserSettings profile)
{
    public const int StartCoins = 4000, StartGold = 36; // what a new player starts with

    public event Action? GoldSpent;

    public int Coins => Math.Max(0, profile.Coins - ReservedCoins); // what the player can spend
    public int Gold => profile.Gold;

    /// <summary>Coins set aside for unconfirmed purchases. The profile keeps them, in case the game quits.</summary>
    public int ReservedCoins { get; private set; }

    public void AddCoins(int coins) => StoreBalance(ProfileKeys.Coins, (long)profile.Coins + coins);
    public void AddGold(int gold) => StoreBalance(ProfileKeys.Gold, (long)profile.Gold + gold);

    public bool TryPayCoins(int coins)
    {
        if (coins > Coins) return false;
        AddCoins(-Math.Max(0, coins)); // a negative price must not add coins
        return true;
    }

    /// <summary>Pays a price in gold, if the player has enough. Saves at once, because gold costs real money.</summary>
    /// <param name="addPurchase">Adds the purchased item to the profile.</param>
    public bool TryPayGold(int gold, Action? addPurchase = null)
    {
        if (gold > Gold) return false;
        AddGold(-Math.Max(0, gold));
        addPurchase?.Invoke();
        if (gold > 0)
        {
            GoldSpent?.Invoke();
            profile.Store.Save();
        }
        return true;
    }

    /// <summary>Sets coins aside until it is known whether a purchase has succeeded.</summary>
    /// <returns>Null if the player doesn't have enough coins.</returns>
    public CoinReservation? ReserveCoins(int coins)
    {
        if (coins > Coins) return null;
        ReservedCoins += coins;
        return new(this, coins);
    }

    internal void SettleReservation(int coins, bool isPurchased)
    {
        ReservedCoins -= coins;
        if (isPurchased) AddCoins(-coins);
    }

    internal void SetStartBalance(int coins, int gold)
    {
        StoreBalance(ProfileKeys.Coins, coins);
        StoreBalance(ProfileKeys.Gold, gold);
    }

    private void StoreBalance(string profileKey, long amount) =>
        profile.Store.WriteInt(profileKey, (int)Math.Clamp(amount, 0, int.MaxValue));
}

/// <summary>Coins that are set aside for a purchase.</summary>
public sealed class CoinReservation(Wallet wallet, int coins)
{
    private bool _isSettled;

    /// <summary>Pays if the purchase has succeeded, or else releases the coins. Only the first call counts.</summary>
    public void Settle(bool isPurchased)
    {
        if (!_isSettled) wallet.SettleReservation(coins, isPurchased);
        _isSettled = true;
    }
}
