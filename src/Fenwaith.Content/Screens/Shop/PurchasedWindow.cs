namespace Fenwaith.Content;

/// <summary>Tells what has arrived. There is nothing to decide, so it goes by itself.</summary>
public static class PurchasedWindow
{
    [Resource("DynaUI/Windows/PanelItemsPurchased")]
    internal static Node Build()
    {
        PanelCoinsPurchasedDynauUI window = null!;
        var (headline, reason) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold), Frames.Text("", Theme.Body, Theme.Soft).Wrapped());
        var name = Frames.Text("", Theme.Big, weight: FontWeight.Bold);
        var picture = Parts.VehiclePicture(Products.On(ShoppingEnum.AceTank).First().Goods.Vehicle!, 300);
        var vehicle = Kit.Column(picture, Kit.Text(name)).Gap(4).Across(0).Named("Vehicle");
        var frame = Dialogs.Frame(Signs.Check, Theme.Good, headline, Kit.Text(reason),
            Amount(Signs.Gold, Theme.Gold, out var golds), Amount(Signs.Coin, Theme.Coin, out var coins), Amount(Signs.Diamond, Theme.Premium, out var battles), Amount(Signs.Clock, Theme.Premium, out var days), vehicle, Dialogs.Cross(() => window.Hide()));
        window = new()
        {
            TextHeadline = headline, TextTransaction = reason, Golds = golds, Coins = coins, PremiumBattles = battles, PremiumDays = days, Vehicle = vehicle, VehicleName = name, VehiclePicture = picture.Get<WhenPrepared>()!,
        };
        return Dialogs.Over("PanelItemsPurchased", window, frame).With(new Speaker { Sound = Library.Find<Sound>("Audio/DynaUI/cash_reg"), PlaysAtOnce = true });
    }

    private static Node Amount(Sketch sign, Color color, out AmountLine line)
    {
        var amount = Frames.Text("", Theme.Huge, weight: FontWeight.Bold);
        return Kit.Row(Parts.Sign(sign, 62, color), Kit.Text(amount)).Gap(22).Along(0).High(96).With(line = new() { Amount = amount }).Named("Amount");
    }
}
