namespace Fenwaith.Content;

/// <summary>
/// Screens are written as columns and rows: what stands in them says how large it is, the stack finds the places. Measures are
/// units of the screen, 900 or more high. How a part looks stands in <see cref="Parts"/> and its neighbours, never in a screen.
/// A part of more than a line says first how it lies, and then with <see cref="And"/> what stands in it.
/// </summary>
public static partial class Kit
{
    public static Node Column(params ReadOnlySpan<Node> parts) => new Node("Column") { new Stack() }.And(parts);
    public static Node Row(params ReadOnlySpan<Node> parts) =>
        new Node("Row") { new Stack { IsRow = true, Across = 0 } }.And(parts);

    /// <summary>A row whose parts are all as high as it is.</summary>
    public static Node Columns(params ReadOnlySpan<Node> parts) => new Node("Row") { new Stack { IsRow = true } }.And(parts);

    /// <summary>One part in the middle of a square.</summary>
    public static Node Middle(float size, Node part) => Column(part).Across(0).Along(0).Size(size, size);

    /// <summary>Room that keeps its neighbours apart; without a size, all that is left.</summary>
    public static Node Space(float size = 0)
    {
        var least = MathF.Max(size, 0.01f);
        return new Node("Space").Size(least, least).Grow(size > 0 ? 0 : 1);
    }

    /// <summary>Names a part where it stands in the tree, so that the component behind it can take it.</summary>
    public static T As<T>(this T part, out T name) => name = part;

    public static Node Named(this Node part, string name)
    {
        part.Name = name;
        return part;
    }

    /// <summary>More parts at the end of a stack.</summary>
    public static Node And(this Node stack, params ReadOnlySpan<Node> parts)
    {
        foreach (var part in parts) stack.Add(part);
        return stack;
    }

    /// <summary>Puts a background or a behaviour on a part.</summary>
    public static Node With(this Node part, params ReadOnlySpan<Component> looks)
    {
        foreach (var look in looks) part.Add(look);
        return part;
    }

    // ---- how large a part is ----

    public static Node Wide(this Node part, float width) => part.Size(width, part.Area.Fixed.Y);
    public static Node High(this Node part, float height) => part.Size(part.Area.Fixed.X, height);

    /// <summary>0 in a direction: as much as what is in it needs.</summary>
    public static Node Size(this Node part, float width, float height)
    {
        part.Area.Fixed = new(width, height);
        return part;
    }

    /// <summary>Takes the room that is left, shared with the others that grow.</summary>
    public static Node Grow(this Node part, float share = 1)
    {
        part.Area.Grow = share;
        return part;
    }

    // ---- how the parts of a stack lie ----

    public static Node Gap(this Node stack, float gap)
    {
        stack.Get<Stack>()!.Gap = gap;
        return stack;
    }

    /// <param name="down">Above and below; the same as at the sides unless it is given.</param>
    public static Node Pad(this Node stack, float across, float? down = null)
    {
        stack.Get<Stack>()!.Pad = new(across, down ?? across);
        return stack;
    }

    /// <summary>Parts keep their own size and stand left or at the top (-1), in the middle (0), right or at the bottom (1).</summary>
    public static Node Across(this Node stack, int side)
    {
        stack.Get<Stack>()!.Across = side;
        return stack;
    }

    /// <summary>Where the parts stand when there is room left: -1 at the start, 0 in the middle, 1 at the end.</summary>
    public static Node Along(this Node stack, int side)
    {
        stack.Get<Stack>()!.Along = side;
        return stack;
    }

    // ---- out of the stack ----

    /// <summary>Hangs a part on a point of its parent: (0, 0) is low left, (1, 1) high right.</summary>
    /// <param name="inX">How far inwards; below 0 it stands out.</param>
    public static Node Pin(this Node part, float x, float y, float inX = 0, float inY = 0)
    {
        var (area, point) = (part.Area, new Vector2(x, y));
        area.Pivot = area.AnchorLow = area.AnchorHigh = point;
        area.OffsetLow = new(x > 0.5f ? -inX : inX, y > 0.5f ? -inY : inY);
        return part;
    }

    /// <summary>Hangs a part into a corner of the screen: (0, 0) is low left, (1, 1) high right.</summary>
    public static Node PinCorner(this Node part, float x, float y) => part.Pin(x, y, Theme.ScreenMargin, Theme.ScreenMargin);

    /// <summary>Fills its parent up to a margin.</summary>
    public static Node Fill(this Node part, float margin = 0)
    {
        part.Area.Stretch(margin);
        return part;
    }

    /// <summary>Fills a side of the parent from top to bottom. For stacks: any other part keeps a width of its own.</summary>
    public static Node PinSide(
        this Node part, bool isRight, float width,
        float margin = Theme.ScreenMargin, float above = Theme.ScreenMargin, float below = Theme.ScreenMargin)
    {
        var (area, x) = (part.Area, isRight ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(x, 0), new(x, 1), new(x, 0.5f));
        area.OffsetLow = new(isRight ? -margin : margin, below);
        area.OffsetHigh = new(0, -above);
        return part.Wide(width);
    }

    /// <summary>From the left to the right edge of the parent, around its middle.</summary>
    /// <param name="margin">Below 0 it reaches over the edges.</param>
    public static Node PinAcross(this Node part, float margin)
    {
        var area = part.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(0, 0.5f), new(1, 0.5f));
        (area.OffsetLow, area.OffsetHigh) = (new(margin, 0), new(-margin, 0));
        return part;
    }

    /// <summary>Lies along the upper or the lower edge of the parent, as high as it needs.</summary>
    public static Node PinEdge(this Node part, bool isTop, float margin = 0)
    {
        var (area, y) = (part.Area, isTop ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, y), new(1, y), new(0.5f, y));
        area.OffsetLow = new(margin, isTop ? -margin : margin);
        area.OffsetHigh = new(-margin, 0);
        return part;
    }
}
