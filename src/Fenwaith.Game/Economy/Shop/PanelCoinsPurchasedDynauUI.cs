namespace Fenwaith.Game;

/// <summary>
/// Shows the player what they have just bought or earned. The window closes by itself or with a click anywhere. The goods have already been
/// added to the profile.
/// </summary>
public sealed class PanelCoinsPurchasedDynauUI : Component
{
    private const double DisplaySeconds = 3.3, DoubleClickSeconds = 1;

    public required Label TextHeadline { get; init; }
    public required Label TextTransaction { get; init; }

    public required AmountRow Coins { get; init; }
    public required AmountRow Golds { get; init; }
    public required AmountRow PremiumBattles { get; init; }
    public required AmountRow PremiumDays { get; init; }

    public required Node Vehicle { get; init; }
    public required Label VehicleName { get; init; }
    public required BackgroundLoader VehicleImage { get; init; }

    /// <summary>Called with a new vehicle when the window closes.</summary>
    public required Action<Tank> PresentVehicle { get; init; }

    private Goods _goods;

    /// <summary>When the window closes by itself. Null while it's closed.</summary>
    private double? _closingTime;

    /// <summary>Shows the window, but only in scenes with a shop, so that nobody is disturbed in a battle.</summary>
    public static void Show(Phrase headline, Phrase reason, Goods goods)
    {
        if (ShopPanelController.Instance == null) return;
        GameWindow.Purchase.Show<PanelCoinsPurchasedDynauUI>()?.ShowGoods(headline, reason, goods);
    }

    public static void ShowPurchase(Goods goods) => Show(UiText.ThankYou, UiText.PurchaseComplete, goods);

    /// <summary>Shows a number of premium days. No current product contains any.</summary>
    public void SetDays(int days)
    {
        ShowGoods(UiText.ThankYou, UiText.PurchaseComplete, default);
        PremiumDays.Show(days);
    }

    /// <summary>Sets the content of the window. If it is still open, the new goods are added to those it shows.</summary>
    private void ShowGoods(Phrase headline, Phrase reason, Goods goods)
    {
        _goods = _closingTime > Clock.Now ? _goods + goods : goods;
        _closingTime = Clock.Now + DisplaySeconds;
        TextHeadline.Text = headline;
        TextTransaction.Text = reason;
        Coins.Show(_goods.Coins);
        Golds.Show(_goods.Golds);
        PremiumBattles.Show(_goods.PremiumBattles);
        PremiumDays.Show(0);
        Vehicle.IsOn = _goods.Vehicle != null;
        if (_goods.Vehicle is not { } vehicle) return;
        VehicleName.Text = vehicle.Name;
        VehicleImage.Path = vehicle.ImagePath;
    }

    public override void OnFrame()
    {
        if (_closingTime is not { } closingTime) return;
        var elapsed = Clock.Now - (closingTime - DisplaySeconds);
        if (elapsed >= DisplaySeconds || (elapsed >= DoubleClickSeconds && Controls.PointerWentDown())) Hide();
    }

    /// <summary>Closes the window. A new vehicle is then shown from all sides.</summary>
    public void Hide()
    {
        if (_closingTime == null) return;
        _closingTime = null;
        Fade.Hide(Node);
        if (_goods.Vehicle is { } vehicle) PresentVehicle(vehicle);
    }
}
