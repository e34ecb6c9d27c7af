using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>
/// Arranges the children of its node in a row or a column, and resizes the node to fit them. Ignores children with anchors, such as
/// backgrounds, badges and close buttons.
/// </summary>
public sealed class Stack : Component
{
    public bool IsRow { get; set => Change(ref field, value); }
    public float Gap { get; set => Change(ref field, value); } = 10;

    /// <summary>Space around the children: x for the left and right side, y for the top and bottom.</summary>
    public Vector2 Padding { get; set => Change(ref field, value); }

    /// <summary>Alignment of the children across the stack: -1 left or top, 0 centre, 1 right or bottom. Null stretches them.</summary>
    public int? CrossAlignment { get; set => Change(ref field, value); }

    /// <summary>Alignment of the children along the stack if there is space left: -1 start, 0 centre, 1 end.</summary>
    public int Alignment { get; set => Change(ref field, value); } = -1;

    internal override void WentLive() => Node.InvalidateLayout();
    internal override void WentOff() => Node.InvalidateLayout();

    /// <summary>
    /// Arranges the children, widths first, because the height of wrapped text depends on them. A node that is stretched by anchors keeps
    /// its size.
    /// </summary>
    internal void Arrange()
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(Node, axis);
            ArrangeAxis(axis, Node.Area.IsStretched(axis) ? Node.Area.Size[axis] : Node.Area.NeededSize[axis]);
        }
    }

    private static bool IsInStack(Node child) => child.IsOn && child.Area.IsUnanchored;

    /// <summary>Measures a node and its content, skipping parts that haven't changed.</summary>
    private static void Measure(Node node, int axis)
    {
        if (!node.NeedsLayout) return;
        var area = node.Area;
        var need = MeasureContent(node, axis);
        area.NeededSize = With(area.NeededSize, axis, area.FixedSize[axis] > 0 ? area.FixedSize[axis] : need);
    }

    private static float MeasureContent(Node node, int axis)
    {
        if (node.Get<Stack>() is { } stack) return stack.MeasureChildren(axis);
        return node.Get<Label>() is { } label ? label.NeededLength(axis) : node.Area.OwnSize[axis];
    }

    private float MeasureChildren(int axis)
    {
        var (sum, most, count) = (0f, 0f, 0);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            var child = Node.Child(i);
            if (!IsInStack(child)) continue;
            Measure(child, axis);
            var need = child.Area.NeededSize[axis];
            (sum, most, count) = (sum + need, MathF.Max(most, need), count + 1);
        }
        return 2 * Padding[axis] + (IsAlong(axis) ? sum + Gap * Math.Max(0, count - 1) : most);
    }

    private bool IsAlong(int axis) => axis == 0 == IsRow;

    private void ArrangeAxis(int axis, float size)
    {
        var area = Node.Area;
        area.SetLength(axis, size);
        if (!Node.NeedsLayout) return; // the size is the same, and nothing inside has changed
        var (isAlong, inside, needed, shares, count) = (IsAlong(axis), size - 2 * Padding[axis], 0f, 0f, 0);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            if (!IsInStack(Node.Child(i))) continue;
            var child = Node.Child(i).Area;
            (needed, shares, count) = (needed + child.NeededSize[axis], shares + child.Grow, count + 1);
        }
        var free = inside - needed - Gap * Math.Max(0, count - 1);
        var at = Padding[axis] + (shares > 0 || !isAlong ? 0 : free * (Alignment + 1) / 2);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            var node = Node.Child(i);
            if (!IsInStack(node)) continue;
            var child = node.Area;
            var length = child.NeededSize[axis];
            if (isAlong && shares > 0) length = MathF.Max(0, length + free * child.Grow / shares);
            else if (!isAlong && CrossAlignment == null) length = inside;
            var from = isAlong ? at : Padding[axis] + (inside - length) * ((CrossAlignment ?? 0) + 1) / 2;
            if (node.Get<Stack>() is { } stack) stack.ArrangeAxis(axis, length);
            else child.SetLength(axis, length);
            if (isAlong && IsRow) LogIfTooLong(node, length);
            // The layout starts in the upper left corner, but y points upwards.
            var (own, its) = (area.Pivot[axis], child.Pivot[axis]);
            var place = axis == 0
                ? from + length * its - size * own
                : size * (1 - own) - from - length * (1 - its);
            child.SetPosition(With(
                new(node.LocalPosition.X - child.Shift.X, node.LocalPosition.Y - child.Shift.Y), axis, place));
            if (isAlong) at += length + Gap;
        }
    }

    /// <summary>Logs an error if a text is too long for its column. Tests that open the page detect it this way.</summary>
    [Conditional("DEBUG")]
    private static void LogIfTooLong(Node node, float width)
    {
        const float hairline = 1;
        if (node.Get<Label>() is { } label && label.NeededLength(axis: 0) is var need && need > width + hairline)
            Log.Error($"\"{label.Text}\" overlaps its neighbour: {node} is {width:0} wide, but the text needs {need:0}.");
    }

    private static Vector2 With(Vector2 size, int axis, float length)
    {
        size[axis] = length;
        return size;
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        if (HasNode) Node.InvalidateLayout();
    }
}
