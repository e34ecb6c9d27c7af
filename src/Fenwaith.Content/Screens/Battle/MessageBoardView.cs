namespace Fenwaith.Content;

/// <summary>The message board with the latest events. Its dark gradient ends a little beyond the longest line.</summary>
internal static class MessageBoardView
{
    public const float Bottom = 177; // above the bottom of the screen, where the status panel is
    private const int FadeWidth = 100; // of the part of the gradient that fades out, in pixels

    /// <summary>A dark gradient that fades out at its right end. Only its middle is stretched.</summary>
    private static readonly Picture _boardGradientImage =
        Gradients.CreateGradient("veil", 2 * FadeWidth, height: 1, 0x0C142A, static (x, _) =>
        {
            const float maxOpacity = 190; // of 255
            var distanceFromEnd = 2 * FadeWidth - 1 - x;
            return maxOpacity * MathF.Min(1, distanceFromEnd / (float)FadeWidth);
        });

    public static ChatBoardManager Create(HudMiniMap minimap)
    {
        const float lineHeight = 27.5f, extraWidth = 70;
        Label[] lines = [.. Enumerable.Range(0, 4)
            .Select(static _ => Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start, hasOutline: true))];
        var gradient = new Image { Picture = _boardGradientImage, BorderPixels = FadeWidth };
        var sound = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Click") };
        var board = new MessageBoard { LineLabels = lines, Background = gradient, LineHeight = lineHeight, Sound = sound };
        var node = Layout.Column().Gap(0).Pad(BattleScreen.Margin, 6).With(sound, board).Named("ChatBoard");
        node.Add(new Node("Veil") { gradient }.PinToEdge(isTop: false));
        gradient.Node.Area.OffsetHigh = new(extraWidth, 0);
        foreach (var line in lines.Reverse()) node.Add(Layout.Text(line).Height(lineHeight));
        return new ChatBoardManager { Board = board, Minimap = minimap }
            .PlaceOn(node.Pin(PinPoint.BottomLeft, insetY: Bottom + BattleScreen.JoystickOffset.Y));
    }
}
