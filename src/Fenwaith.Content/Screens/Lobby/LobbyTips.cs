namespace Fenwaith.Content;

/// <summary>The tips at the bottom of the lobby.</summary>
internal static class LobbyTips
{
    public const float Height = 88;

    public static RandomTips Build()
    {
        Node[] tips = [.. UiText.Tips.Select(BuildTip)];
        var node = new Node("Tips", size: new(760, Height)).WithChildren(tips).Pin(PinPoint.Bottom, insetY: Theme.ScreenMargin);
        return new RandomTips { TipsAndTrics = tips }.PlaceOn(node);
    }

    private static Node BuildTip(Phrase text)
    {
        var tip = Layout.Row().Gap(20).Pad(26, 14).Fill().Named("Tip").WithChildren(
            Icons.BuildIcon(IconSet.Info, 30, Theme.PrimaryColor),
            Layout.BuildWrappedText(text, Theme.BodyFontSize, Theme.MutedText).Grow());
        tip.IsOn = false;
        return tip.With(Frames.CreatePanel(), new Fade { FadeInSeconds = 0.4f });
    }
}
