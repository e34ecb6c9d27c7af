using Fenwaith.Net;

namespace Fenwaith.Game;

// Short names for the player's wallet, orders and nickname
public sealed partial class UserManager
{
    public int Coins => Wallet.Coins;
    public int Golds => Wallet.Gold;
    public void AddCoins(int coins) => Wallet.AddCoins(coins);
    public void AddGolds(int golds) => Wallet.AddGold(golds);
    public void AddCoinsForTutorial(int coins) => Wallet.AddCoins(coins);
    public bool SubCoins(int coins) => Wallet.TryPayCoins(coins);
    public bool SubGolds(int golds, Action? addPurchase = null) => Wallet.TryPayGold(golds, addPurchase);

    public bool RememberValidOrder(string? orderId) => Orders.TryAdd(orderId);
    public void RememberAppliedVoucher(string voucherCode) => Orders.AddVoucher(voucherCode);

    public const int MaxNickNameLength = TextRules.MaxNickLength;
    public static string MakeNickNameValid(string nick) => OwnNickname.Shorten(nick);
    public string MakeMyNickNameValid(string? nick) => OwnNickname.ShortenOrCreate(nick);
    public string StorePlayerName() => Nickname.Store();

    public void AddXP(int xp) => XP += xp;
    public bool IsRookie => profile.OwnedVehicles.Count < 3;
}
