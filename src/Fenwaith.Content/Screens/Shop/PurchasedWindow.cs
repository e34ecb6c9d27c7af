namespace Fenwaith.Content;

/// <summary>The window that shows what the player has just bought. It closes by itself.</summary>
public static class PurchasedWindow
{
    [Resource("DynaUI/Windows/PanelItemsPurchased")]
    internal static Node Build()
    {
        var vehicleImage = VehicleViews.BuildImage(Products.GetProducts(ShopTab.AceTank).First().Goods.Vehicle!, width: 300);
        var window = new ReceivedGoodsWindow
        {
            HeadlineLabel = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold),
            ReasonLabel = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText).WithWrapping(),
            Gold = CreateAmount(IconSet.Gold, Theme.Gold),
            Coins = CreateAmount(IconSet.Coin, Theme.Coin),
            PremiumBattles = CreateAmount(IconSet.Diamond, Theme.Premium),
            PremiumDays = CreateAmount(IconSet.Clock, Theme.Premium),
            Vehicle = Layout.Column().Gap(4).CrossAlign(Alignment.Centre).Named("Vehicle"),
            VehicleName = Labels.CreateLabel("", Theme.BigFontSize, weight: FontWeight.Bold),
            VehicleImage = vehicleImage.Get<BackgroundLoader>()!,
            PresentVehicle = static vehicle => VehicleShowroom.Instance?.CelebratePurchase(vehicle.Id),
        };
        var frame = Dialogs.BuildFrame(IconSet.Check, Theme.SuccessColor, window.HeadlineLabel,
            Layout.Text(window.ReasonLabel),
            window.Gold.Node,
            window.Coins.Node,
            window.PremiumBattles.Node,
            window.PremiumDays.Node,
            window.Vehicle.WithChildren(vehicleImage, Layout.Text(window.VehicleName)),
            Dialogs.BuildCloseButton(window.Hide));
        var cashSpeaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/cash_reg"), AutoPlay = true };
        return Dialogs.BuildModalWindow("PanelItemsPurchased", window, frame).With(cashSpeaker);
    }

    private static AmountRow CreateAmount(VectorIcon icon, Color color)
    {
        var amount = new AmountRow { AmountLabel = Labels.CreateLabel("", Theme.HugeFontSize, weight: FontWeight.Bold) };
        return amount.PlaceOn(Layout.Row(Icons.BuildIcon(icon, 62, color), Layout.Text(amount.AmountLabel))
            .Gap(22).Align(Alignment.Centre).Height(96).Named("Amount"));
    }
}
