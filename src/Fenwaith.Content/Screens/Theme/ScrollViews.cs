namespace Fenwaith.Content;

/// <summary>Creates scrollable columns, lists and chats.</summary>
public static class ScrollViews
{
    private static readonly Color _panelColor = 0x151C29;

    /// <summary>A scrollable column. It fills the space that is left in its parent column.</summary>
    public static Node BuildScrollView(Node content) => CreateScrollArea(content).Node;

    private static ScrollArea CreateScrollArea(Node content)
    {
        var gradient = new RoundedPanel { Radius = 0, Color = _panelColor.Fade(0), BottomColor = _panelColor.Fade(0.95f) };
        var moreHint = new Node("More", size: new(0, 44)) { gradient }.PinToEdge(isTop: false);
        var scrollBar = new Node("Bar", size: new(17, 17))
        {
            new Image { Color = Color.Clear, BlocksPointer = true },
            BuildThumb(),
        }.Pin(PinPoint.TopRight, insetX: -19);
        var area = new ScrollArea { Content = content, Bar = scrollBar, MoreContentHint = moreHint };
        return area.PlaceOn(new Node("Scroll", size: new(1, 1))
        {
            Layout.CreateStretchedNode("View", new Clip()).WithChildren(content),
            moreHint,
            scrollBar,
        }.Grow());
    }

    /// <summary>The thumb of a scroll bar, drawn as a thin line. The area in which it can be dragged is wider.</summary>
    private static Node BuildThumb()
    {
        var thumb = Layout.CreateStretchedNode("Thumb", new RoundedPanel { Radius = 2.5f, Color = Color.White.Fade(0.24f) });
        thumb.Area.OffsetLow = new(6, 0);
        thumb.Area.OffsetHigh = new(-6, 0);
        return thumb;
    }

    /// <summary>A list of any length. Only its visible rows are created.</summary>
    public static Node BuildList(RowList rows) => BuildScrollView(new Node("Rows") { rows });

    /// <summary>A chat with the newest message at the top, below the text field.</summary>
    public static Node BuildChat(Node textField, Label messagesLabel)
    {
        messagesLabel.FontSize = Theme.BodyFontSize;
        messagesLabel.Color = Theme.TextColor;
        messagesLabel.Alignment = Alignment.Start;
        messagesLabel.Fit = TextFit.Wrap;
        messagesLabel.ParagraphGap = 9;
        messagesLabel.IsTopAligned = true;
        var area = CreateScrollArea(Layout.Column(Layout.Text(messagesLabel)));
        area.GrowsAtStart = true;
        return Layout.Column(textField, area.Node).Gap(14).Grow().Named("Chat");
    }
}
