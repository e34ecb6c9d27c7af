namespace Fenwaith.Content;

/// <summary>
/// Lays out screens in nested columns and rows, which position their children. Lengths are in screen units; a screen is at least 900 units
/// high. The screens don't define what elements look like: <see cref="Parts"/>, <see cref="Buttons"/> and similar classes do. If the
/// children of a node take several lines, they are added last, with <see cref="And"/>.
/// </summary>
public static partial class Kit
{
    public static Node Column(params ReadOnlySpan<Node> parts) => new Node("Column") { new Stack() }.And(parts);
    public static Node Row(params ReadOnlySpan<Node> parts) =>
        new Node("Row") { new Stack { IsRow = true, CrossAlignment = 0 } }.And(parts);

    /// <summary>A row whose children are stretched to the height of the row.</summary>
    public static Node Columns(params ReadOnlySpan<Node> parts) =>
        new Node("Row") { new Stack { IsRow = true } }.And(parts);

    /// <summary>Centres a node in a square of the given size.</summary>
    public static Node Middle(float size, Node part) => Column(part).CrossAlign(0).Align(0).Size(size, size);

    /// <summary>Empty space between nodes. Without a size, it takes up all the space that is left.</summary>
    public static Node Space(float size = 0)
    {
        var least = MathF.Max(size, 0.01f);
        return new Node("Space").Size(least, least).Grow(size > 0 ? 0 : 1);
    }

    /// <summary>Assigns a value to a variable within an expression, for example a node that a component needs later.</summary>
    public static T As<T>(this T part, out T name) => name = part;

    public static Node Named(this Node part, string name)
    {
        part.Name = name;
        return part;
    }

    /// <summary>Adds child nodes after the existing ones.</summary>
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

    // ---- size of a node ----

    public static Node Width(this Node part, float width) => part.Size(width, part.Area.FixedSize.Y);
    public static Node Height(this Node part, float height) => part.Size(part.Area.FixedSize.X, height);

    /// <summary>Sets a fixed size. A width or height of 0 makes the node as wide or as high as its contents.</summary>
    public static Node Size(this Node part, float width, float height)
    {
        part.Area.FixedSize = new(width, height);
        return part;
    }

    /// <summary>Lets a node grow into the space that is left. All growing nodes share that space by their weights.</summary>
    public static Node Grow(this Node part, float share = 1)
    {
        part.Area.Grow = share;
        return part;
    }

    // ---- layout of the children in a column or row ----

    public static Node Gap(this Node stack, float gap)
    {
        stack.Get<Stack>()!.Gap = gap;
        return stack;
    }

    /// <param name="down">Padding above and below. By default, it is the same as the horizontal padding.</param>
    public static Node Pad(this Node stack, float across, float? down = null)
    {
        stack.Get<Stack>()!.Padding = new(across, down ?? across);
        return stack;
    }

    /// <summary>
    /// Lets the children of a column or row keep their own size instead of stretching them across it. They are aligned left or at the top
    /// (-1), in the centre (0), or right or at the bottom (1).
    /// </summary>
    public static Node CrossAlign(this Node stack, int side)
    {
        stack.Get<Stack>()!.CrossAlignment = side;
        return stack;
    }

    /// <summary>
    /// Aligns the children of a column or row as a group if there is space left: at the start (-1), in the centre (0) or at the end (1).
    /// </summary>
    public static Node Align(this Node stack, int side)
    {
        stack.Get<Stack>()!.Alignment = side;
        return stack;
    }

    // ---- nodes that are positioned relative to their parent, not by a column or row ----

    /// <summary>Pins a node to a point of its parent: (0, 0) is the lower left corner, (1, 1) the upper right corner.</summary>
    /// <param name="inX">Horizontal distance from that point towards the inside of the parent. With a negative distance, the node sticks
    /// out of its parent.</param>
    public static Node Pin(this Node part, float x, float y, float inX = 0, float inY = 0)
    {
        var (area, point) = (part.Area, new Vector2(x, y));
        area.Pivot = area.AnchorLow = area.AnchorHigh = point;
        area.OffsetLow = new(x > 0.5f ? -inX : inX, y > 0.5f ? -inY : inY);
        return part;
    }

    /// <summary>Pins a node to a corner of the screen: (0, 0) is the lower left corner, (1, 1) the upper right corner.</summary>
    public static Node PinCorner(this Node part, float x, float y) => part.Pin(x, y, Theme.ScreenMargin, Theme.ScreenMargin);

    /// <summary>Makes a node as large as its parent, except for a margin on each side.</summary>
    public static Node Fill(this Node part, float margin = 0)
    {
        part.Area.Stretch(margin);
        return part;
    }

    /// <summary>Pins a column or row to the left or right side of its parent, from top to bottom. Other nodes ignore the width.</summary>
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

    /// <summary>Stretches a node from the left to the right edge of its parent, at half the parent's height.</summary>
    /// <param name="margin">With a negative margin, the node extends beyond both edges.</param>
    public static Node PinAcross(this Node part, float margin)
    {
        var area = part.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(0, 0.5f), new(1, 0.5f));
        (area.OffsetLow, area.OffsetHigh) = (new(margin, 0), new(-margin, 0));
        return part;
    }

    /// <summary>Stretches a node along the top or bottom edge of its parent. Its height depends on its contents.</summary>
    public static Node PinEdge(this Node part, bool isTop, float margin = 0)
    {
        var (area, y) = (part.Area, isTop ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, y), new(1, y), new(0.5f, y));
        area.OffsetLow = new(margin, isTop ? -margin : margin);
        area.OffsetHigh = new(-margin, 0);
        return part;
    }
}
