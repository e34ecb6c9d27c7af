using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The one door to coins and gold. They stand in the profile, and only this file writes them: no order of events takes a balance
/// below zero.
/// </summary>
public sealed partial class UserManager
{
    /// <summary>What a new player has.</summary>
    public const int FirstCoins = 4000, FirstGolds = 36;

    /// <summary>What can be spent.</summary>
    public int Coins => Math.Max(0, _userSettings.Coins - CoinsAside);
    public int Golds => _userSettings.Golds;

    /// <summary>
    /// Prices that wait for a seller's answer. The profile still has them, so no end of the game takes them from the player.
    /// </summary>
    public int CoinsAside { get; private set; }

    public void AddCoins(int coins) => Write(ProfileKeys.Coins, (long)_userSettings.Coins + coins);
    public void AddGolds(int golds) => Write(ProfileKeys.Golds, (long)_userSettings.Golds + golds);
    public void AddCoinsForTutorial(int CoinsForTutorial) => AddCoins(CoinsForTutorial);

    /// <summary>Takes a price, or nothing when the player has less.</summary>
    /// <returns>Whether it is paid.</returns>
    public bool SubCoins(int coins)
    {
        if (coins > Coins) return false;
        AddCoins(-Math.Max(0, coins));
        return true;
    }

    /// <summary>The same in gold. That costs money, so its price and what it buys are on the disk at once, in one write.</summary>
    /// <param name="buy">Puts what was bought into the profile.</param>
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

    /// <summary>Lays a price aside until somebody else has decided about the purchase.</summary>
    /// <returns>Told whether it was sold, it takes the price or gives it back, once. None when the player has less.</returns>
    public Action<bool>? LayAside(int coins)
    {
        if (coins > Coins) return null;
        CoinsAside += coins;
        return isSold =>
        {
            CoinsAside -= coins;
            if (isSold) AddCoins(-coins);
            coins = 0;
        };
    }

    /// <summary>The purse of a new player, whatever was in it before.</summary>
    internal void BeginWith(int coins, int golds)
    {
        Write(ProfileKeys.Coins, coins);
        Write(ProfileKeys.Golds, golds);
    }

    private void Write(string balance, long amount) => _userSettings.daoManager.WriteInt(balance, MathUtils.ToCount(amount));
}
