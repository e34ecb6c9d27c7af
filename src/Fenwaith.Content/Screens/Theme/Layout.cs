namespace Fenwaith.Content;

/// <summary>
/// Lays out screens in nested columns and rows, which position their children. Lengths are in pixels of the <see cref="Screen"/>. Screens
/// don't define what elements look like: <see cref="Buttons"/>, <see cref="Frames"/> and similar classes do. If the children of a node take
/// several lines, they are added last, with <see cref="WithChildren"/>.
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
}
