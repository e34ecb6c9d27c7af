using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows each page of the shop, and buys one item of each kind with the mouse.</summary>
public class ShopScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build()
    {
        ExternalServices.Store = new TrialStore();
        return new Node("Menu") { _input }.WithChildren(MainMenuScreen.BuildWithHangar());
    }

    public override IEnumerator<Wait> Play()
    {
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        settings.PlatinumBattles = 14;
        UserManager.Instance.Wallet.SetStartBalance(248600, 1340);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        new TankUpgrades(Tanks.RapierELITE.GetTankID()).PurchaseTank();
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(2);
        SimulatedInput.PointAt(Scenes.Find(UiText.Premium.Name)!);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("menu");

        foreach (var (page, productId) in new[]
        {
            (ShoppingEnum.Golds, Sku.gold7000),
            (ShoppingEnum.Coins, Sku.coins560t),
            (ShoppingEnum.PremiumAccount, Sku.platinumbattles90),
            (ShoppingEnum.AceTank, Sku.elitedrone05raven),
            (ShoppingEnum.Bundles, Sku.bundlestarterpack),
        })
        {
            ShopPanelController.Instance!.Open(page);
            yield return Wait.ForSeconds(0.5);
            var tile = Scenes.Find(productId.ToString())!;
            SimulatedInput.PointAt(tile);
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot(page.ToString());
            yield return _input.Click(tile);
            yield return Wait.ForSeconds(0.5);
            if (Scenes.Find("TrialStore") != null)
            {
                yield return TakeScreenshot($"{page}-price");
                yield return _input.Press(Key.Enter);
                yield return Wait.ForSeconds(0.5);
            }
            yield return TakeScreenshot($"{page}-bought");
            yield return Wait.ForSeconds(4);
            if (page == ShoppingEnum.AceTank) yield return TakeScreenshot("new-vehicle");
        }
        var shop = ShopPanelController.Instance!;
        shop.Open(ShoppingEnum.PremiumAccount);
        shop.SetDiscountPlatinumAccount();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("discount");
        shop.SetNormalPlatinumAccount();
        shop.Open(ShoppingEnum.AceTank);
        yield return Wait.ForSeconds(0.5);
        IAPManager.RestorePurchases();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("nothing-to-restore");
        yield return _input.Press(Key.Enter);
        GameWindow.Purchase.Show<PanelCoinsPurchasedDynauUI>()!.SetDays(30);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("days");
        yield return Wait.ForSeconds(4);
        UserManager.Instance.Wallet.SetStartBalance(500, 5);
        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.Hawker.GetTankID());
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("missing");
        PanelSelectorInfouUI.Instance.ShowInGarage(Tanks.FireflyELITE.GetTankID());
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("elite");
        ShopPanelController.Instance!.Open(ShoppingEnum.PremiumAccount);
        yield return Wait.ForSeconds(1); // a newly opened page ignores clicks for a moment
        yield return _input.Click(Scenes.Find(nameof(Sku.platinumbattles90))!);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("not-enough");
        yield return _input.Press(Key.Enter);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("to-gold");
    }
}

/// <summary>Shows the shop in Russian, to check that the longer texts fit.</summary>
public sealed class ShopInRussianScene : ShopScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
