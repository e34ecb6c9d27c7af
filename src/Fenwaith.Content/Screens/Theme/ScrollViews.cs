namespace Fenwaith.Content;

/// <summary>Creates scrollable columns, lists and chats.</summary>
public static class ScrollViews
{
    private static readonly Color _panelColor = 0x151C29;

    /// <summary>A scrollable column. It fills the space that is left in its parent column.</summary>
    public static Node View(Node content) => View(content, out _);

    public static Node View(Node content, out ScrollArea area)
    {
        var gradient = new RoundedPanel { Radius = 0, Color = _panelColor.Fade(0), BottomColor = _panelColor.Fade(0.95f) };
        var moreHint = new Node("More", size: new(0, 44)) { gradient }.PinToEdge(isTop: false);
        var scrollBar = new Node("Bar", size: new(17, 17))
        {
            new Image { Color = Color.Clear, Blocks = true },
            BuildThumb(),
        }.Pin(1, 1, -19);
        area = new() { Content = content, Bar = scrollBar, MoreContentHint = moreHint };
        return new Node("Scroll", size: new(1, 1))
        {
            area,
            Frames.StretchedNode("View", new Clip()).WithChildren(content),
            moreHint,
            scrollBar,
        }.Grow();
    }

    /// <summary>The thumb of a scroll bar, drawn as a thin line. The area in which it can be dragged is wider.</summary>
    private static Node BuildThumb()
    {
        var thumb = Frames.StretchedNode("Thumb", new RoundedPanel { Radius = 2.5f, Color = Color.White.Fade(0.24f) });
        thumb.Area.OffsetLow = new(6, 0);
        thumb.Area.OffsetHigh = new(-6, 0);
        return thumb;
    }

    /// <summary>A list of any length. Only its visible rows are created.</summary>
    public static Node List(RowList rows) => View(new Node("Rows") { rows });

    /// <summary>
    /// A chat with the newest message at the top, directly below the text field, where players look after they have sent a message.
    /// </summary>
    public static Node Chat(Node textField, Label messages)
    {
        messages.FontSize = Theme.Body;
        messages.Color = Theme.Text;
        messages.Alignment = -1;
        messages.Fit = TextFit.Wrap;
        messages.ParagraphGap = 9;
        messages.IsTopAligned = true;
        var view = View(Layout.Column(Layout.Text(messages)), out var area);
        area.GrowsAtStart = true;
        return Layout.Column(textField, view).Gap(14).Grow().Named("Chat");
    }
}
