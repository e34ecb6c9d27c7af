namespace Fenwaith.Content;

/// <summary>The window that shows what the player has just bought. It closes by itself, because the player has nothing to decide.</summary>
public static class PurchasedWindow
{
    [Resource("DynaUI/Windows/PanelItemsPurchased")]
    internal static Node Build()
    {
        PanelCoinsPurchasedDynauUI window = null!;
        var headlineLabel = Frames.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold);
        var vehicleImage = UiElements.BuildVehicleImage(Products.GetProducts(ShoppingEnum.AceTank).First().Goods.Vehicle!, 300);
        var frame = Dialogs.BuildFrame(IconSet.Check, Theme.SuccessColor, headlineLabel,
            Layout.BuildWrappedText(out var reasonLabel, Theme.BodyFontSize, Theme.MutedText),
            BuildAmount(IconSet.Gold, Theme.Gold, out var goldRow),
            BuildAmount(IconSet.Coin, Theme.Coin, out var coinsRow),
            BuildAmount(IconSet.Diamond, Theme.Premium, out var battlesRow),
            BuildAmount(IconSet.Clock, Theme.Premium, out var daysRow),
            Layout.Column().Gap(4).CrossAlign(0).Named("Vehicle").AssignTo(out var vehicleNode).WithChildren(
                vehicleImage,
                Layout.Text(out var nameLabel, Theme.BigFontSize, weight: FontWeight.Bold)),
            Dialogs.BuildCloseButton(() => window.Hide()));
        window = new()
        {
            TextHeadline = headlineLabel,
            TextTransaction = reasonLabel,
            Golds = goldRow,
            Coins = coinsRow,
            PremiumBattles = battlesRow,
            PremiumDays = daysRow,
            Vehicle = vehicleNode,
            VehicleName = nameLabel,
            VehicleImage = vehicleImage.Get<BackgroundLoader>()!,
        };
        var cashSpeaker = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/cash_reg"), AutoPlay = true };
        return Dialogs.BuildModalWindow("PanelItemsPurchased", window, frame).With(cashSpeaker);
    }

    private static Node BuildAmount(VectorIcon icon, Color color, out AmountRow view)
    {
        var row = Layout.Row().Gap(22).Align(0).Height(96).Named("Amount").WithChildren(
            UiElements.BuildIcon(icon, 62, color),
            Layout.Text(out var amountLabel, Theme.HugeFontSize, weight: FontWeight.Bold));
        view = new() { AmountLabel = amountLabel };
        return row.With(view);
    }
}
