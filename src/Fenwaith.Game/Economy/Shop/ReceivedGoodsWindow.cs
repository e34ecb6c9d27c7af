namespace Fenwaith.Game;

/// <summary>Shows what the player has just bought or earned. The profile already contains it.</summary>
public class ReceivedGoodsWindow : Component
{
    private const double DisplaySeconds = 3.3;
    private const double IgnoredClickSeconds = 1; // a click may belong to the double click that has opened the window

    public required Label HeadlineLabel { get; init; }
    public required Label ReasonLabel { get; init; }

    public required AmountRow Coins { get; init; }
    public required AmountRow Gold { get; init; }
    public required AmountRow PremiumBattles { get; init; }
    public required AmountRow PremiumDays { get; init; }

    public required Node Vehicle { get; init; }
    public required Label VehicleName { get; init; }
    public required BackgroundLoader VehicleImage { get; init; }
    public required Action<Tank> PresentVehicle { get; init; } // shows a new vehicle from all sides when the window closes

    private Goods _goods;
    private double? _openedTime; // null while the window is closed

    /// <summary>Shows the window, but only in scenes with a shop, so that nobody is disturbed in a battle.</summary>
    public static void Show(Phrase headline, Phrase reason, Goods goods)
    {
        var hasShop = ShopPanelController.Instance != null;
        if (!hasShop) return;
        GameWindow.Purchase.Show<ReceivedGoodsWindow>()?.ShowGoods(headline, reason, goods);
    }

    public static void ShowPurchase(Goods goods) => Show(UiText.ThankYou, UiText.PurchaseComplete, goods);

    /// <summary>Sets the window's content. If it is still open, adds the new goods to those it shows.</summary>
    protected void ShowGoods(Phrase headline, Phrase reason, Goods goods)
    {
        var isStillOpen = Clock.Now < _openedTime + DisplaySeconds; // false if it is closed
        _goods = isStillOpen ? _goods + goods : goods;
        _openedTime = Clock.Now;

        HeadlineLabel.Text = headline;
        ReasonLabel.Text = reason;
        Coins.Show(_goods.Coins);
        Gold.Show(_goods.Gold);
        PremiumBattles.Show(_goods.PremiumBattles);
        PremiumDays.Show(0); // no current product contains any

        Vehicle.IsOn = _goods.Vehicle != null;
        if (_goods.Vehicle is not { } vehicle) return;
        VehicleName.Text = vehicle.Name;
        VehicleImage.Path = vehicle.ImagePath;
    }

    public override void OnFrame()
    {
        if (_openedTime is not { } openedTime) return;
        var isTimeUp = Clock.Now >= openedTime + DisplaySeconds;
        var canClick = Clock.Now >= openedTime + IgnoredClickSeconds;
        var isClicked = canClick && Controls.PointerWentDown();
        if (isTimeUp || isClicked) Hide();
    }

    /// <summary>Closes the window. A new vehicle is then presented.</summary>
    public void Hide()
    {
        if (_openedTime == null) return;
        _openedTime = null;
        Fade.Hide(Node);
        if (_goods.Vehicle is { } vehicle) PresentVehicle(vehicle);
    }
}

/// <summary>A row with an amount and its icon. Hidden if the amount is zero.</summary>
public sealed class AmountRow : Component
{
    public required Label AmountLabel { get; init; }

    public void Show(int amount)
    {
        Node.IsOn = amount > 0;
        AmountLabel.Text = NumberFormatter.FormatGrouped(amount);
    }
}
