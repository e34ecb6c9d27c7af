namespace Fenwaith.Game;

/// <summary>
/// Sells the shop's products: for real money through the store, or for the player's gold. Tells the player and the
/// server what happened to a purchase. Outlives scenes, because the store can deliver an order at any time.
/// </summary>
public sealed class Checkout
{
    private static Checkout? _instance;

    private readonly UserManager _player;
    private readonly StorePurchases _storePurchases;

    static Checkout() => GameHost.GameStarting += static () => _instance = null;

    public Checkout(IStore store, UserManager player, UserSettings profile)
    {
        _player = player;
        _storePurchases = new(store, player, profile);
        _storePurchases.StoreAnswered += static () => ShopPanelController.Instance?.Refresh();
        _storePurchases.PurchaseStarted += OnPurchaseStarted;
        _storePurchases.PurchaseEnded += static () => Server?.IsPurchaseOpen = false;
        _storePurchases.GoodsReceived += OnGoodsReceived;
        _storePurchases.NothingRestored += static () => MenuMessageWindow.Open()?.Show(SystemMessages.NothingToRestore);
        _storePurchases.Cancelled += Report;
        _storePurchases.Failed += OnFailed;
    }

    public static Checkout Instance =>
        _instance ??= new(ExternalServices.Store, UserManager.Instance, UserSettings.Instance);
    private static BackEndManager? Server => BackEndManager.Instance; // null if the scene has none

    /// <summary>Connects to the store. Every scene with a shop calls this, so a failed attempt is repeated.</summary>
    public void ConnectToStore() => _storePurchases.Start();
    public void RestorePurchases() => _storePurchases.Restore();

    public void Buy(Product product)
    {
        if (product.IsSoldForGold) BuyForGold(product.GoldPrice, product.Goods, product.Id);
        else _storePurchases.Buy(product);
    }

    /// <summary>Exchanges all of the player's gold after a confirmation, but none received meanwhile.</summary>
    public void AskToExchangeAllGold()
    {
        var gold = _player.Wallet.Gold;
        if (gold <= 0) return;
        var coins = NumberFormatter.FormatGrouped(Products.GetCoinsForGold(gold));
        MenuMessageWindow.Open()?.Show(SystemMessages.ExchangeAll, onYes: () => ExchangeGold(gold), values: coins);
    }

    public void ExchangeGold(int gold) =>
        BuyForGold(gold, new(Coins: Products.GetCoinsForGold(gold)), "coins for all gold");

    private void BuyForGold(int price, Goods goods, string productName)
    {
        if (!_player.Wallet.TryPayGold(price, addPurchase: () => _player.AddGoods(goods)))
        {
            MenuMessageWindow.Open()?.OfferShop(SystemMessages.NotEnoughGold, ShopTab.Golds);
            return;
        }
        Report("Click buy " + productName);
        OnGoodsReceived(goods);
    }

    private static void OnPurchaseStarted(Product product)
    {
        Report("Click buy " + product.Id);
        Server?.IsPurchaseOpen = true;
    }

    private static void OnFailed(string report)
    {
        Report(report);
        MenuMessageWindow.Open()?.Show(SystemMessages.PurchaseFailed);
    }

    private static void OnGoodsReceived(Goods goods)
    {
        Server?.Profiles.Backup();
        ReceivedGoodsWindow.ShowPurchase(goods);
    }

    private static void Report(string text) => Server?.WalletReports.ReportShopping(text);
}
