namespace Fenwaith.Content;

/// <summary>The window that shows what the player has just bought. It closes by itself, because the player has nothing to decide.</summary>
public static class PurchasedWindow
{
    [Resource("DynaUI/Windows/PanelItemsPurchased")]
    internal static Node Build()
    {
        PanelCoinsPurchasedDynauUI window = null!;
        var headline = Frames.Text("", Theme.Head, weight: FontWeight.Bold);
        var picture = Parts.VehiclePicture(Products.GetProducts(ShoppingEnum.AceTank).First().Goods.Vehicle!, 300);
        var frame = Dialogs.Frame(IconSet.Check, Theme.Good, headline,
            Kit.Lines(out var reason, Theme.Body, Theme.Soft),
            Amount(IconSet.Gold, Theme.Gold, out var golds),
            Amount(IconSet.Coin, Theme.Coin, out var coins),
            Amount(IconSet.Diamond, Theme.Premium, out var battles),
            Amount(IconSet.Clock, Theme.Premium, out var days),
            Kit.Column().Gap(4).CrossAlign(0).Named("Vehicle").As(out var vehicle).And(
                picture,
                Kit.Text(out var name, Theme.Big, weight: FontWeight.Bold)),
            Dialogs.CloseButton(() => window.Hide()));
        window = new()
        {
            TextHeadline = headline,
            TextTransaction = reason,
            Golds = golds,
            Coins = coins,
            PremiumBattles = battles,
            PremiumDays = days,
            Vehicle = vehicle,
            VehicleName = name,
            VehiclePicture = picture.Get<BackgroundLoader>()!,
        };
        var till = new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/cash_reg"), AutoPlay = true };
        return Dialogs.Modal("PanelItemsPurchased", window, frame).With(till);
    }

    private static Node Amount(VectorIcon sign, Color color, out AmountLine line)
    {
        var row = Kit.Row().Gap(22).Align(0).Height(96).Named("Amount").And(
            Parts.Icon(sign, 62, color),
            Kit.Text(out var amount, Theme.Huge, weight: FontWeight.Bold));
        line = new() { Amount = amount };
        return row.With(line);
    }
}
