namespace Fenwaith.Content;

/// <summary>
/// Layout of screens in nested columns and rows, which position their parts. Lengths are screen units; a screen is at least 900 of them
/// high. Screens don't define how parts look: that is done in <see cref="Parts"/> and its neighbours. A part with more than one line of
/// children sets its layout first and then adds them with <see cref="And"/>.
/// </summary>
public static partial class Kit
{
    public static Node Column(params ReadOnlySpan<Node> parts) => new Node("Column") { new Stack() }.And(parts);
    public static Node Row(params ReadOnlySpan<Node> parts) =>
        new Node("Row") { new Stack { IsRow = true, CrossAlignment = 0 } }.And(parts);

    /// <summary>A row whose parts are all as high as the row itself.</summary>
    public static Node Columns(params ReadOnlySpan<Node> parts) => new Node("Row") { new Stack { IsRow = true } }.And(parts);

    /// <summary>Centres a part in a square.</summary>
    public static Node Middle(float size, Node part) => Column(part).CrossAlign(0).Align(0).Size(size, size);

    /// <summary>Empty space between parts. Without a size, it takes all the space that is left.</summary>
    public static Node Space(float size = 0)
    {
        var least = MathF.Max(size, 0.01f);
        return new Node("Space").Size(least, least).Grow(size > 0 ? 0 : 1);
    }

    /// <summary>Assigns a part to a variable within an expression, so that a component can use it later.</summary>
    public static T As<T>(this T part, out T name) => name = part;

    public static Node Named(this Node part, string name)
    {
        part.Name = name;
        return part;
    }

    /// <summary>Adds children at the end.</summary>
    public static Node And(this Node stack, params ReadOnlySpan<Node> parts)
    {
        foreach (var part in parts) stack.Add(part);
        return stack;
    }

    /// <summary>Adds components, for example a background or a behaviour.</summary>
    public static Node With(this Node part, params ReadOnlySpan<Component> looks)
    {
        foreach (var look in looks) part.Add(look);
        return part;
    }

    // ---- size of a part ----

    public static Node Width(this Node part, float width) => part.Size(width, part.Area.FixedSize.Y);
    public static Node Height(this Node part, float height) => part.Size(part.Area.FixedSize.X, height);

    /// <summary>Sets a fixed size. 0 means as large as the contents need.</summary>
    public static Node Size(this Node part, float width, float height)
    {
        part.Area.FixedSize = new(width, height);
        return part;
    }

    /// <summary>Lets a part take the space that is left, shared with all other parts that grow.</summary>
    public static Node Grow(this Node part, float share = 1)
    {
        part.Area.Grow = share;
        return part;
    }

    // ---- layout of a stack's parts ----

    public static Node Gap(this Node stack, float gap)
    {
        stack.Get<Stack>()!.Gap = gap;
        return stack;
    }

    /// <param name="down">Padding above and below. By default, it is the same as at the sides.</param>
    public static Node Pad(this Node stack, float across, float? down = null)
    {
        stack.Get<Stack>()!.Padding = new(across, down ?? across);
        return stack;
    }

    /// <summary>Lets parts keep their own size, aligned left or at the top (-1), in the middle (0), right or at the bottom (1).</summary>
    public static Node CrossAlign(this Node stack, int side)
    {
        stack.Get<Stack>()!.CrossAlignment = side;
        return stack;
    }

    /// <summary>Aligns the parts as a group if there is space left: at the start (-1), in the middle (0) or at the end (1).</summary>
    public static Node Align(this Node stack, int side)
    {
        stack.Get<Stack>()!.Alignment = side;
        return stack;
    }

    // ---- parts that aren't placed by a stack ----

    /// <summary>Pins a part to a point of its parent: (0, 0) is the lower left corner, (1, 1) the upper right one.</summary>
    /// <param name="inX">Distance inwards. Below 0, the part sticks out of its parent.</param>
    public static Node Pin(this Node part, float x, float y, float inX = 0, float inY = 0)
    {
        var (area, point) = (part.Area, new Vector2(x, y));
        area.Pivot = area.AnchorLow = area.AnchorHigh = point;
        area.OffsetLow = new(x > 0.5f ? -inX : inX, y > 0.5f ? -inY : inY);
        return part;
    }

    /// <summary>Pins a part to a corner of the screen: (0, 0) is the lower left one, (1, 1) the upper right one.</summary>
    public static Node PinCorner(this Node part, float x, float y) => part.Pin(x, y, Theme.ScreenMargin, Theme.ScreenMargin);

    /// <summary>Makes a part as large as its parent, except for a margin.</summary>
    public static Node Fill(this Node part, float margin = 0)
    {
        part.Area.Stretch(margin);
        return part;
    }

    /// <summary>Fills one side of the parent from top to bottom. Only for stacks: other parts ignore the width.</summary>
    public static Node PinSide(
        this Node part, bool isRight, float width,
        float margin = Theme.ScreenMargin, float above = Theme.ScreenMargin, float below = Theme.ScreenMargin)
    {
        var (area, x) = (part.Area, isRight ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(x, 0), new(x, 1), new(x, 0.5f));
        area.OffsetLow = new(isRight ? -margin : margin, below);
        area.OffsetHigh = new(0, -above);
        return part.Width(width);
    }

    /// <summary>Stretches a part from the left to the right edge of its parent, halfway up.</summary>
    /// <param name="margin">Below 0, the part extends beyond both edges.</param>
    public static Node PinAcross(this Node part, float margin)
    {
        var area = part.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(0, 0.5f), new(1, 0.5f));
        (area.OffsetLow, area.OffsetHigh) = (new(margin, 0), new(-margin, 0));
        return part;
    }

    /// <summary>Places a part along the upper or the lower edge of its parent, as high as its contents need.</summary>
    public static Node PinEdge(this Node part, bool isTop, float margin = 0)
    {
        var (area, y) = (part.Area, isTop ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, y), new(1, y), new(0.5f, y));
        area.OffsetLow = new(margin, isTop ? -margin : margin);
        area.OffsetHigh = new(-margin, 0);
        return part;
    }
}
