namespace Fenwaith.Game;

/// <summary>
/// Tells the player what he has just bought or earned, and goes by itself or with a click anywhere.
/// It gives nothing: that has happened before.
/// </summary>
public sealed class PanelCoinsPurchasedDynauUI : Component
{
    private const double SecondsToRead = 3.3, SecondsOfDoubleClick = 1;

    public required Label TextHeadline { get; init; }
    public required Label TextTransaction { get; init; }

    /// <summary>An amount with its sign each.</summary>
    public required AmountLine Coins { get; init; }
    public required AmountLine Golds { get; init; }
    public required AmountLine PremiumBattles { get; init; }
    public required AmountLine PremiumDays { get; init; }

    public required Node Vehicle { get; init; }
    public required Label VehicleName { get; init; }
    public required WhenPrepared VehiclePicture { get; init; }

    private Goods _goods;
    private double _goesAt;

    /// <summary>Only where there is a shop: nobody is disturbed in a battle.</summary>
    public static void Show(Phrase headline, Phrase reason, Goods goods)
    {
        if (ShopPanelController.Instance != null) WindowManager.ShowPanelItemsPurchased()?.Tell(headline, reason, goods);
    }

    /// <summary>Days of premium, which nothing sold today brings.</summary>
    public void SetDays(int days)
    {
        Tell(Words.ThankYou, Words.PurchaseComplete, default);
        PremiumDays.Show(days);
    }

    /// <summary>What comes while it still stands there is added.</summary>
    private void Tell(Phrase headline, Phrase reason, Goods goods)
    {
        _goods = _goesAt > Clock.Now ? _goods + goods : goods;
        _goesAt = Clock.Now + SecondsToRead;
        TextHeadline.Text = headline;
        TextTransaction.Text = reason;
        Coins.Show(_goods.Coins);
        Golds.Show(_goods.Golds);
        PremiumBattles.Show(_goods.PremiumBattles);
        PremiumDays.Show(0);
        Vehicle.IsOn = _goods.Vehicle != null;
        if (_goods.Vehicle is not { } vehicle) return;
        VehicleName.Text = vehicle.Name;
        VehiclePicture.Path = vehicle.PicturePath;
    }

    public override void Frame()
    {
        var shown = Clock.Now - (_goesAt - SecondsToRead);
        if (shown >= SecondsToRead || (shown >= SecondsOfDoubleClick && Controls.PointerWentDown())) Hide();
    }

    /// <summary>A new vehicle is then shown from all sides.</summary>
    public void Hide()
    {
        if (_goesAt == 0) return;
        _goesAt = 0;
        Fade.Hide(Node);
        if (_goods.Vehicle is { } vehicle) TankViewerControlleruUI.Instance?.Celebrate(vehicle.GetTankID());
    }
}

/// <summary>An amount with its sign, gone when there is none.</summary>
public sealed class AmountLine : Component
{
    public required Label Amount { get; init; }

    public void Show(int amount)
    {
        Node.IsOn = amount > 0;
        Amount.Text = NumberFormatter.Grouped(amount);
    }
}
