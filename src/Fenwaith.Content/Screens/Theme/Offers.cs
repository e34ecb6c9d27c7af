namespace Fenwaith.Content;

/// <summary>Builds the bottom of a garage page, which offers the displayed item.</summary>
internal static class Offers
{
    private const float IconSize = 23;

    /// <summary>The bottom of a side panel: a buy button, or the reason why the player can't buy the item.</summary>
    public static GarageOffer Create()
    {
        var actionLabel = new Label();
        var offer = new GarageOffer
        {
            Wallet = UserManager.Instance.Wallet,
            OpenShop = static page => ShopPage.Instance?.Open(page),
            Button = Buttons.BuildPrimaryButton(Phrase.FromText(""), label: actionLabel).Named("Offer"),
            ActionLabel = actionLabel,
            Price = CreatePriceTag(Layout.Row().Grow().Named("Tag")),
            FullPrice = CreatePriceTag(Layout.Row().Gap(8).Pad(18, 0).Height(40).Named("Cost")),
            RefusalMessage = Layout.Row().Gap(14).Pad(22, 0).Height(Buttons.PrimaryButtonHeight).WithSunkenBackground(12).Named("Refusal"),
            Reason = Labels.CreateLabel("", Theme.BodyFontSize, Theme.MutedText, Alignment.Start).WithWrapping(),
        };
        return offer.PlaceOn(Layout.Column().Gap(0).Named("Foot").WithChildren(
            offer.FullPrice.Row.WithChildren(
                Layout.Text(UiText.Price, color: Theme.MutedText),
                Layout.Space(),
                offer.FullPrice.CoinIcon,
                offer.FullPrice.GoldIcon,
                Layout.Text(offer.FullPrice.Amount)),
            offer.Button.WhenClicked(offer.Press).BlockEarlyClicks().WithChildren(
                offer.Price.Row.WithChildren(
                    Layout.Space(),
                    BuildPriceTag(offer.Price.CoinIcon, offer.Price.GoldIcon, Layout.Text(offer.Price.Amount)))),
            offer.RefusalMessage.WithChildren(
                Icons.BuildIcon(IconSet.Lock, 24, Theme.MutedText),
                Layout.Text(offer.Reason).Grow())));
    }

    private static PriceTag CreatePriceTag(Node row) => new()
    {
        Row = row,
        Amount = Labels.CreateLabel("", weight: FontWeight.SemiBold),
        CoinIcon = Prices.BuildCoinIcon(IconSize),
        GoldIcon = Prices.BuildGoldIcon(IconSize),
    };

    /// <summary>A price on a filled button, with a dark background that makes coins and gold stand out.</summary>
    public static Node BuildPriceTag(params ReadOnlySpan<Node> children) =>
        Layout.Row(children).Gap(8).Pad(14, 0).WithPillShape(height: 40, Theme.PrimaryTextColor.Fade(0.86f));
}
