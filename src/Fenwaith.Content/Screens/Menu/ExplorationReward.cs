namespace Fenwaith.Content;

/// <summary>Shows the coins that new players earn by following the hand, at the top, where they cover nothing.</summary>
public static class ExplorationReward
{
    private const float RiseHeight = 30;

    [Resource(TourReward.MessageTemplatePath)]
    internal static Node Build()
    {
        var amountLabel = Labels.CreateLabel("", weight: FontWeight.SemiBold);
        var fade = new Fade();
        var row = Layout.Row(Layout.Text(UiText.ExplorationReward, Theme.SmallFontSize), Prices.BuildMoney(amountLabel)).Gap(10).Pad(16, 0)
            .WithPillShape(44, Theme.PrimaryTextColor.Fade(0.9f)).With(fade, CreateRise(fade)).Pin(PinPoint.Top, insetY: Theme.ScreenMargin);
        return new Node("TapPointerReward")
        {
            new ScreenLayer { DrawingOrder = Dialogs.LayerOrder + 1 }, // in front of windows, which would darken the text otherwise
            new AmountRow { AmountLabel = amountLabel },
            row,
        };
    }

    /// <summary>Lets the text rise, and fades it out towards the end.</summary>
    private static Animator CreateRise(Fade fade)
    {
        var animation = new Animation(TourReward.DisplaySeconds, (node, progress) =>
        {
            node.Area.VisualOffset = new(0, RiseHeight * (MathF.Sqrt(progress) - 1));
            fade.Opacity = 4 - 4 * progress;
        });
        return new(autoPlay: true) { { "", animation } };
    }
}
