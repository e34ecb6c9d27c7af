namespace Fenwaith.Game;

// Short names for the player's wallet
public sealed partial class UserManager
{
    public int Coins => Wallet.Coins;
    public int Golds => Wallet.Gold;
    public void AddCoins(int coins) => Wallet.AddCoins(coins);
    public void AddGolds(int golds) => Wallet.AddGold(golds);
    public void AddCoinsForTutorial(int coins) => Wallet.AddCoins(coins);
    public bool SubCoins(int coins) => Wallet.TryPayCoins(coins);
    public bool SubGolds(int golds, Action? addPurchase = null) => Wallet.TryPayGold(golds, addPurchase);
}
