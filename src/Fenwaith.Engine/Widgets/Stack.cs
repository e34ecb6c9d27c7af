namespace Fenwaith.Engine;

/// <summary>
/// Lays the children of its node side by side or one below the other, and makes the node as large as they need. Children that
/// hang by anchors keep their own place: backgrounds, badges, close buttons.
/// </summary>
public sealed class Stack : Component
{
    public bool IsRow { get; set; }
    public float Gap { get; set; } = 10;

    /// <summary>Room around the children: at the sides, and above and below.</summary>
    public Vector2 Pad { get; set; }

    /// <summary>Where children stand across the stack: -1 left or top, 0 middle, 1 right or bottom. None: they fill it.</summary>
    public int? Across { get; set; }

    /// <summary>Where they stand along the stack when there is more room than they need.</summary>
    public int Along { get; set; } = -1;

    /// <summary>Moves the children without a new layout, such as the face of a pressed button.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Widths first, since the height of wrapped text follows from its width.</summary>
    internal void Arrange()
    {
        var area = Node.Area;
        var (isWide, isHigh) = (area.AnchorLow.X != area.AnchorHigh.X, area.AnchorLow.Y != area.AnchorHigh.Y); // stretched: the parent says how large
        Place(axis: 0, isWide ? area.Size.X : Need(Node, axis: 0));
        Place(axis: 1, isHigh ? area.Size.Y : Need(Node, axis: 1));
    }

    private static bool IsLaid(Node child) => child.IsOn && child.Area.IsFree;

    private static float Need(Node node, int axis)
    {
        if (node.Area.Fixed[axis] > 0) return node.Area.Fixed[axis];
        if (node.Get<Stack>() is not { } stack)
            return node.Get<Label>() is not { } label ? node.Area.Size[axis] : axis == 0 && label.Fit != TextFit.Over ? 0 : MathF.Ceiling(label.TextSize[axis]);
        var (sum, most, count) = (0f, 0f, 0);
        for (var i = 0; i < node.ChildCount; i++)
        {
            if (!IsLaid(node.Child(i))) continue;
            var need = Need(node.Child(i), axis);
            (sum, most, count) = (sum + need, MathF.Max(most, need), count + 1);
        }
        return 2 * stack.Pad[axis] + (axis == 0 == stack.IsRow ? sum + stack.Gap * Math.Max(0, count - 1) : most);
    }

    private void Place(int axis, float size)
    {
        var area = Node.Area;
        area.Size = With(area.Size, axis, size);
        var isAlong = axis == 0 == IsRow;
        var (inside, needed, shares, count) = (size - 2 * Pad[axis], 0f, 0f, 0);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            if (!IsLaid(Node.Child(i))) continue;
            (needed, shares, count) = (needed + Need(Node.Child(i), axis), shares + Node.Child(i).Area.Grow, count + 1);
        }
        var free = inside - needed - Gap * Math.Max(0, count - 1);
        var at = Pad[axis] + (shares > 0 || !isAlong ? 0 : free * (Along + 1) / 2);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            if (!IsLaid(Node.Child(i))) continue;
            var child = Node.Child(i);
            var length = Need(child, axis);
            if (isAlong && shares > 0) length += free * child.Area.Grow / shares;
            else if (!isAlong && Across == null) length = inside;
            var from = isAlong ? at : Pad[axis] + (inside - length) * ((Across ?? 0) + 1) / 2;
            if (child.Get<Stack>() is { } stack) stack.Place(axis, length);
            else child.Area.Size = With(child.Area.Size, axis, length);
            // Stacks run from the upper left corner; y points upwards.
            var (own, its) = (area.Pivot[axis], child.Area.Pivot[axis]);
            var place = axis == 0 ? from + length * its - size * own : size * (1 - own) - from - length * (1 - its);
            child.LocalPosition = axis == 0 ? child.LocalPosition with { X = place + Shift.X } : child.LocalPosition with { Y = place + Shift.Y };
            if (isAlong) at += length + Gap;
        }
    }

    private static Vector2 With(Vector2 size, int axis, float length) => axis == 0 ? size with { X = length } : size with { Y = length };
}
