namespace Fenwaith.Content;

/// <summary>Advice for those who wait, at the foot of the lobby.</summary>
internal static class LobbyTips
{
    public const float Height = 88;

    public static Node Build()
    {
        Node[] tips = [.. Words.Tips.Select(Tip)];
        return new Node("Tips", size: new(760, Height)).With(new TipsAndTricsController { TipsAndTrics = tips }).And(tips).Pin(0.5f, 0, 0, 44);
    }

    private static Node Tip(Phrase words)
    {
        var tip = Kit.Row(Parts.Sign(Signs.Info, 30, Theme.Action), Kit.Lines(words, Theme.Body, Theme.Soft).Grow()).Gap(20).Pad(26, 14).With(Frames.Panel(), new Fade { SecondsIn = 0.4f }).Fill().Named("Tip");
        tip.IsOn = false;
        return tip;
    }
}
