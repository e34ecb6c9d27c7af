namespace Fenwaith.Content;

/// <summary>Creates the prices on the shop's tiles. They look like buttons that react to the pointer over the tile.</summary>
internal static class TilePrices
{
    public const float Height = 58;
    private const float Width = 200, GoldIconSize = 23;

    public static MoneyPriceView CreateMoneyPrice(Button tile)
    {
        var label = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        return new() { Node = BuildPrice(tile, label, Layout.Text(label)), Label = label };
    }

    /// <summary>A price in gold. Under the pointer, the button is filled, so the price gets a background.</summary>
    public static GoldPriceView CreateGoldPrice(Button tile)
    {
        var normalLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var hoveredLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var normalPrice = Layout.Row(Prices.BuildGoldIcon(GoldIconSize), Layout.Text(normalLabel)).Gap(8);
        var hoveredPrice = Offers.BuildPriceTag(Prices.BuildGoldIcon(GoldIconSize), Layout.Text(hoveredLabel));
        var visibility = new HoverVisibility { Button = tile, ShownOnHover = [hoveredPrice], HiddenOnHover = [normalPrice] };
        return new()
        {
            // both labels keep their colours, so the button gets a label that isn't shown
            Node = BuildPrice(tile, coloredLabel: new(), normalPrice, hoveredPrice).With(visibility),
            Labels = [normalLabel, hoveredLabel],
        };
    }

    /// <summary>The price of a tile. It looks like a button, and is filled while the pointer is over the tile.</summary>
    /// <param name="coloredLabel">A label that changes its colour to stand out while the button is filled.</param>
    private static Node BuildPrice(Button tile, Label coloredLabel, params ReadOnlySpan<Node> children)
    {
        var background = new RoundedPanel { Radius = 10, ShadowBlur = 11, ShadowOffset = 4 };
        var appearance = new ButtonAppearance
        {
            Button = tile,
            Background = background,
            Label = coloredLabel,
            Emphasis = ButtonEmphasis.PrimaryOnHover,
        };
        return Layout.Row(Layout.CreateStretchedNode("Face", background)).Align(Alignment.Centre)
            .Size(Width, Height).With(appearance).WithChildren(children).Named("Price");
    }
}
