using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Arranges the children in a row or a column, and resizes the node to fit them. Ignores children with anchors.</summary>
/// <remarks>Axes are numbered: 0 is x, and 1 is y.</remarks>
public sealed class Stack : Component
{
    public bool IsHorizontal { get; set => SetProperty(ref field, value); }
    public float Gap { get; set => SetProperty(ref field, value); } = 10;

    /// <summary>Space around the children: x for the left and right side, y for the top and bottom.</summary>
    public Vector2 Padding { get; set => SetProperty(ref field, value); }

    /// <summary>Alignment of the children across the stack. Null stretches them.</summary>
    public Alignment? CrossAlignment { get; set => SetProperty(ref field, value); }

    /// <summary>Alignment of the children along the stack, as a group.</summary>
    public Alignment Alignment { get; set => SetProperty(ref field, value); } = Alignment.Start;

    internal override void OnActivated() => Node.InvalidateLayout();
    internal override void OnDeactivated() => Node.InvalidateLayout();

    /// <summary>Arranges the children by axis, x (0) before y (1), because the height of wrapped text depends on its width.</summary>
    internal void Arrange()
    {
        for (var axis = 0; axis < 2; axis++)
        {
            Measure(Node, axis);
            ArrangeAxis(axis, Node.Area.IsStretched(axis) ? Node.Area.Size[axis] : Node.Area.NeededSize[axis]);
        }
    }

    /// <summary>Whether the stack arranges a child. Those with anchors are placed by these.</summary>
    private static bool IsInStack(Node child) => child.IsOn && child.Area.IsUnanchored;

    /// <summary>Measures a node and its content, skipping parts that haven't changed.</summary>
    private static void Measure(Node node, int axis)
    {
        if (!node.NeedsLayout) return;
        var area = node.Area;
        var neededLength = MeasureContent(node, axis);
        area.NeededSize = ReplaceAxis(area.NeededSize, axis, area.FixedSize[axis] > 0 ? area.FixedSize[axis] : neededLength);
    }

    private static float MeasureContent(Node node, int axis)
    {
        if (node.Get<Stack>() is { } stack) return stack.MeasureChildren(axis);
        return node.Get<Label>() is { } label ? label.GetNeededLength(axis) : node.Area.ExplicitSize[axis];
    }

    private float MeasureChildren(int axis)
    {
        var (totalLength, maxLength, count) = (0f, 0f, 0);
        for (var i = 0; i < Node.ChildCount; i++)
        {
            var child = Node.Child(i);
            if (!IsInStack(child)) continue;
            Measure(child, axis);
            var neededLength = child.Area.NeededSize[axis];
            totalLength += neededLength;
            maxLength = MathF.Max(maxLength, neededLength);
            count++;
        }
        return 2 * Padding[axis] + (IsMainAxis(axis) ? totalLength + Gap * Math.Max(0, count - 1) : maxLength);
    }

    /// <summary>Whether the children are placed one after another along this axis.</summary>
    private bool IsMainAxis(int axis) => axis == (IsHorizontal ? 0 : 1);

    /// <summary>Resizes the stack along an axis, and arranges its children there.</summary>
    private void ArrangeAxis(int axis, float stackLength)
    {
        Node.Area.SetLength(axis, stackLength);
        if (!Node.NeedsLayout) return; // the size is the same, and nothing inside has changed
        if (IsMainAxis(axis)) ArrangeAlong(axis, stackLength);
        else ArrangeAcross(axis, stackLength);
    }

    /// <summary>Places the children one after another. Those with a weight share the space that is left or missing.</summary>
    private void ArrangeAlong(int axis, float stackLength)
    {
        var freeLength = GetFreeLength(axis, stackLength, out var totalWeight);
        var start = Padding[axis] + (totalWeight > 0 ? 0 : freeLength * Alignment.GetSpaceFraction());
        for (var i = 0; i < Node.ChildCount; i++)
        {
            var child = Node.Child(i);
            if (!IsInStack(child)) continue;
            var length = child.Area.NeededSize[axis];
            if (totalWeight > 0) length = MathF.Max(0, length + freeLength * child.Area.GrowWeight / totalWeight);
            ArrangeChild(child, axis, start, length, stackLength);
            if (IsHorizontal) LogIfTooLong(child, length);
            start += length + Gap;
        }
    }

    /// <summary>Returns the length that the children leave free; negative if they don't fit.</summary>
    private float GetFreeLength(int axis, float stackLength, out float totalWeight)
    {
        var (neededLength, count) = (0f, 0);
        totalWeight = 0;
        for (var i = 0; i < Node.ChildCount; i++)
        {
            if (!IsInStack(Node.Child(i))) continue;
            neededLength += Node.Child(i).Area.NeededSize[axis];
            totalWeight += Node.Child(i).Area.GrowWeight;
            count++;
        }
        return stackLength - 2 * Padding[axis] - neededLength - Gap * Math.Max(0, count - 1);
    }

    private void ArrangeAcross(int axis, float stackLength)
    {
        var innerLength = stackLength - 2 * Padding[axis];
        for (var i = 0; i < Node.ChildCount; i++)
        {
            var child = Node.Child(i);
            if (!IsInStack(child)) continue;
            var (length, start) = (innerLength, Padding[axis]);
            if (CrossAlignment is { } alignment)
            {
                length = child.Area.NeededSize[axis];
                start += (innerLength - length) * alignment.GetSpaceFraction();
            }
            ArrangeChild(child, axis, start, length, stackLength);
        }
    }

    /// <param name="start">Distance from the left or upper edge of the stack.</param>
    private void ArrangeChild(Node node, int axis, float start, float length, float stackLength)
    {
        var child = node.Area;
        if (node.Get<Stack>() is { } stack) stack.ArrangeAxis(axis, length);
        else child.SetLength(axis, length);
        // Children are placed from the upper left corner, but y points upwards.
        var (parentPivot, childPivot) = (Node.Area.Pivot[axis], child.Pivot[axis]);
        var position = axis == 0
            ? start + length * childPivot - stackLength * parentPivot
            : stackLength * (1 - parentPivot) - start - length * (1 - childPivot);
        var currentPosition = new Vector2(node.LocalPosition.X - child.VisualOffset.X, node.LocalPosition.Y - child.VisualOffset.Y);
        child.SetPosition(ReplaceAxis(currentPosition, axis, position));
    }

    /// <summary>Logs an error if a text doesn't fit into its column, so that tests fail when they open such a page.</summary>
    [Conditional("DEBUG")]
    private static void LogIfTooLong(Node node, float width)
    {
        const float tolerance = 1;
        if (node.Get<Label>() is not { } label) return;
        var neededWidth = label.GetNeededLength(axis: 0);
        if (neededWidth > width + tolerance)
            Log.Error($"\"{label.Text}\" overlaps its neighbour: {node} is {width:0} wide, but the text needs {neededWidth:0}.");
    }

    private static Vector2 ReplaceAxis(Vector2 size, int axis, float length)
    {
        size[axis] = length;
        return size;
    }

    private void SetProperty<T>(ref T storage, T value)
    {
        if (EqualityComparer<T>.Default.Equals(storage, value)) return;
        storage = value;
        if (HasNode) Node.InvalidateLayout();
    }
}
