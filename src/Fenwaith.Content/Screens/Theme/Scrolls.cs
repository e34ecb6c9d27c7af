namespace Fenwaith.Content;

/// <summary>Creates scrollable columns, lists and chats.</summary>
public static class Scrolls
{
    private static readonly Color _background = 0x151C29;

    /// <summary>A scrollable column. It fills the space that is left in its parent column.</summary>
    public static Node View(Node content) => View(content, out _);

    public static Node View(Node content, out ScrollArea area)
    {
        var shade = new RoundBox { Radius = 0, Color = _background.Fade(0), Bottom = _background.Fade(0.95f) };
        var more = new Node("More", size: new(0, 44)) { shade }.PinEdge(isTop: false);
        var bar = new Node("Bar", size: new(17, 17))
        {
            new Image { Color = Color.Clear, Blocks = true },
            Thumb(),
        }.Pin(1, 1, -19);
        area = new() { Content = content, Bar = bar, MoreHint = more };
        return new Node("Scroll", size: new(1, 1))
        {
            area,
            Frames.Stretched("View", new Clip()).And(content),
            more,
            bar,
        }.Grow();
    }

    /// <summary>The thumb of a scroll bar, drawn as a thin line. The area in which it can be dragged is wider.</summary>
    private static Node Thumb()
    {
        var thumb = Frames.Stretched("Thumb", new RoundBox { Radius = 2.5f, Color = Color.White.Fade(0.24f) });
        thumb.Area.OffsetLow = new(6, 0);
        thumb.Area.OffsetHigh = new(-6, 0);
        return thumb;
    }

    /// <summary>A list of any length. Only its visible rows are created.</summary>
    public static Node List(RowList rows) => View(new Node("Rows") { rows });

    /// <summary>
    /// A chat with the newest message at the top, directly below the text field, where players look after they have sent a message.
    /// </summary>
    public static Node Chat(Node writing, Label lines)
    {
        lines.FontSize = Theme.Body;
        lines.Color = Theme.Text;
        lines.Alignment = -1;
        lines.Fit = TextFit.Wrap;
        lines.ParagraphGap = 9;
        lines.IsTopAligned = true;
        var view = View(Kit.Column(Kit.Text(lines)), out var area);
        area.GrowsAtStart = true;
        return Kit.Column(writing, view).Gap(14).Grow().Named("Chat");
    }
}
