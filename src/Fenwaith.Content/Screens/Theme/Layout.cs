namespace Fenwaith.Content;

/// <summary>
/// Lays out screens in nested columns and rows, which position their children. Lengths are in pixels; a screen is at least 900 pixels
/// high. The screens don't define what elements look like: <see cref="Buttons"/>, <see cref="Frames"/> and similar classes do. If the
/// children of a node take several lines, they are added last, with <see cref="WithChildren"/>.
/// </summary>
public static partial class Layout
{
    /// <summary>A column whose children are stretched to its width.</summary>
    public static Node Column(params ReadOnlySpan<Node> children) => new Node("Column") { new Stack() }.WithChildren(children);

    /// <summary>A row whose children keep their height.</summary>
    public static Node Row(params ReadOnlySpan<Node> children) =>
        new Node("Row") { new Stack { IsHorizontal = true, CrossAlignment = Alignment.Centre } }.WithChildren(children);

    /// <summary>A row whose children are stretched to the height of the row.</summary>
    public static Node CreateStretchedRow(params ReadOnlySpan<Node> children) =>
        new Node("Row") { new Stack { IsHorizontal = true } }.WithChildren(children);

    /// <summary>Centres a node in a square of the given size.</summary>
    public static Node CentreInSquare(float size, Node node) => Column(node).CentreChildren().Size(size, size);

    /// <summary>Empty space between nodes. Without a size, it takes up all the space that is left.</summary>
    public static Node Space(float size = 0)
    {
        var minSize = MathF.Max(size, 0.01f); // 0 would mean a size that depends on the contents
        return new Node("Space").Size(minSize, minSize).Grow(size > 0 ? 0 : 1);
    }

    /// <summary>A node that is as large as its parent and contains a single widget.</summary>
    public static Node CreateStretchedNode(string name, Widget widget, bool isOn = true)
    {
        var node = new Node(name, isOn: isOn) { widget };
        node.Area.Stretch();
        return node;
    }

    /// <summary>Puts a component on the node that it controls, and returns the component.</summary>
    public static T PlaceOn<T>(this T component, Node node) where T : Component
    {
        node.Add(component);
        return component;
    }

    public static Node Named(this Node node, string name)
    {
        node.Name = name;
        return node;
    }

    public static Node WithChildren(this Node node, params ReadOnlySpan<Node> children)
    {
        foreach (var child in children) node.Add(child);
        return node;
    }

    public static Node With(this Node node, params ReadOnlySpan<Component> components)
    {
        foreach (var component in components) node.Add(component);
        return node;
    }

    // ---- size of a node ----

    public static Node Width(this Node node, float width) => node.Size(width, node.Area.FixedSize.Y);
    public static Node Height(this Node node, float height) => node.Size(node.Area.FixedSize.X, height);

    /// <summary>Sets a fixed size. A width or height of 0 makes the node as wide or as high as its contents.</summary>
    public static Node Size(this Node node, float width, float height)
    {
        node.Area.FixedSize = new(width, height);
        return node;
    }

    /// <summary>Lets a node grow into the space that is left. All growing nodes share that space by their weights.</summary>
    public static Node Grow(this Node node, float weight = 1)
    {
        node.Area.GrowWeight = weight;
        return node;
    }

    // ---- layout of the children in a column or row ----

    public static Node Gap(this Node stack, float gap)
    {
        GetStack(stack).Gap = gap;
        return stack;
    }

    /// <param name="vertical">Padding above and below. By default, it is the same as the horizontal padding.</param>
    public static Node Pad(this Node stack, float horizontal, float? vertical = null)
    {
        GetStack(stack).Padding = new(horizontal, vertical ?? horizontal);
        return stack;
    }

    /// <summary>Lets the children of a column or row keep their own size instead of stretching them across it.</summary>
    public static Node CrossAlign(this Node stack, Alignment alignment)
    {
        GetStack(stack).CrossAlignment = alignment;
        return stack;
    }

    /// <summary>Aligns the children of a column or row as a group if there is space left.</summary>
    public static Node Align(this Node stack, Alignment alignment)
    {
        GetStack(stack).Alignment = alignment;
        return stack;
    }

    public static Node CentreChildren(this Node stack) => stack.CrossAlign(Alignment.Centre).Align(Alignment.Centre);

    private static Stack GetStack(Node node) =>
        node.Get<Stack>() ?? throw new InvalidOperationException($"\"{node.Name}\" is neither a column nor a row.");

    // ---- nodes that are positioned relative to their parent, not by a column or row ----

    /// <summary>Pins a node to a point of its parent, usually one of <see cref="PinPoint"/>.</summary>
    /// <param name="insetX">Distance from that point towards the inside of the parent, or to the outside if it is negative.</param>
    public static Node Pin(this Node node, Vector2 point, float insetX = 0, float insetY = 0)
    {
        var area = node.Area;
        area.Pivot = area.AnchorLow = area.AnchorHigh = point;
        area.OffsetLow = new(point.X > 0.5f ? -insetX : insetX, point.Y > 0.5f ? -insetY : insetY);
        return node;
    }

    /// <summary>Pins a node to a corner of the screen, at the usual distance from its edges.</summary>
    public static Node PinToCorner(this Node node, Vector2 corner) => node.Pin(corner, Theme.ScreenMargin, Theme.ScreenMargin);

    /// <summary>Makes a node as large as its parent, except for a margin on each side.</summary>
    public static Node Fill(this Node node, float margin = 0)
    {
        node.Area.Stretch(margin);
        return node;
    }

    /// <summary>Pins a column or row to the left or right side of its parent, from top to bottom. Other nodes ignore the width.</summary>
    public static Node PinToSide(
        this Node node, bool isRight, float width,
        float margin = Theme.ScreenMargin, float topMargin = Theme.ScreenMargin, float bottomMargin = Theme.ScreenMargin)
    {
        var (area, x) = (node.Area, isRight ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(x, 0), new(x, 1), new(x, 0.5f));
        area.OffsetLow = new(isRight ? -margin : margin, bottomMargin);
        area.OffsetHigh = new(0, -topMargin);
        return node.Width(width);
    }

    /// <summary>Stretches a node from the left to the right edge of its parent, at half the parent's height.</summary>
    /// <param name="margin">With a negative margin, the node extends beyond both edges.</param>
    public static Node StretchAcross(this Node node, float margin)
    {
        var area = node.Area;
        (area.AnchorLow, area.AnchorHigh) = (new(0, 0.5f), new(1, 0.5f));
        (area.OffsetLow, area.OffsetHigh) = (new(margin, 0), new(-margin, 0));
        return node;
    }

    /// <summary>Stretches a node along the top or bottom edge of its parent. Its height depends on its contents.</summary>
    public static Node PinToEdge(this Node node, bool isTop, float margin = 0)
    {
        var (area, y) = (node.Area, isTop ? 1 : 0);
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, y), new(1, y), new(0.5f, y));
        area.OffsetLow = new(margin, isTop ? -margin : margin);
        area.OffsetHigh = new(-margin, 0);
        return node;
    }
}

/// <summary>Points of a node to which its children can be pinned, as fractions of its width and height.</summary>
public static class PinPoint
{
    public static Vector2 BottomLeft => new(0, 0);
    public static Vector2 Bottom => new(0.5f, 0);
    public static Vector2 BottomRight => new(1, 0);
    public static Vector2 Left => new(0, 0.5f);
    public static Vector2 Centre => new(0.5f, 0.5f);
    public static Vector2 Right => new(1, 0.5f);
    public static Vector2 TopLeft => new(0, 1);
    public static Vector2 Top => new(0.5f, 1);
    public static Vector2 TopRight => new(1, 1);
}
