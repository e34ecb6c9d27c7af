namespace Fenwaith.Game;

/// <summary>Sells coins and premium battles for the player's gold.</summary>
public static class GoldExchange
{
    /// <summary>Returns the number of coins that the player gets for an amount of gold. Packs of coins have their own prices.</summary>
    public static int GetCoins(int golds) => (int)Math.Min((long)golds * StaticIdentifiers.COEF_FOR_COINS, int.MaxValue);

    /// <summary>
    /// Exchanges all of the player's gold for coins after asking for confirmation. Gold received while the prompt is open isn't exchanged.
    /// </summary>
    public static void AskToExchangeAll()
    {
        var golds = UserManager.Instance.Wallet.Gold;
        if (golds > 0) WindowManager.ShowWindowSystemMessage()?.ShowExchangeAll(GetCoins(golds), () => BuyCoins(golds));
    }

    public static void BuyCoins(int golds) => Buy(golds, new(Coins: GetCoins(golds)), "coins for all gold");

    /// <summary>Adds the goods to the profile if the player has enough gold.</summary>
    public static void Buy(int golds, Goods goods, string productName)
    {
        if (!UserManager.Instance.Wallet.TryPayGold(golds, addPurchase: goods.AddToProfile))
        {
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughGold();
            return;
        }
        BackEndManager.Instance?.Wallet.ReportShopping("Click buy " + productName);
        BackEndManager.Instance?.Profiles.Backup();
        PanelCoinsPurchasedDynauUI.ShowPurchase(goods);
    }
}
