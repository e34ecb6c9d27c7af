namespace Fenwaith.Content;

/// <summary>The tips at the bottom of the lobby.</summary>
internal static class LobbyTips
{
    public const float Height = 88;

    public static Node Build()
    {
        Node[] tips = [.. Words.Tips.Select(Tip)];
        var controller = new TipsAndTricsController { TipsAndTrics = tips };
        return new Node("Tips", size: new(760, Height)) { controller }.And(tips).Pin(0.5f, 0, 0, Theme.ScreenMargin);
    }

    private static Node Tip(Phrase words)
    {
        var tip = Kit.Row().Gap(20).Pad(26, 14).Fill().Named("Tip").And(
            Parts.Icon(IconSet.Info, 30, Theme.Action),
            Kit.Lines(words, Theme.Body, Theme.Soft).Grow());
        tip.IsOn = false;
        return tip.With(Frames.Panel(), new Fade { FadeInSeconds = 0.4f });
    }
}
