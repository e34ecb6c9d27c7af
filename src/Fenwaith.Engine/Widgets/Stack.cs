using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Arranges children without anchors in a row or a column, and resizes the node to fit them.</summary>
/// <remarks>For each axis, all nodes are measured from the bottom up, and then arranged from the top down.</remarks>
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

    private int MainAxis => IsHorizontal ? Axis.X : Axis.Y;
    private StackedChildren Children => new(Node);

    /// <summary>Measures and arranges an outermost stack, with everything inside.</summary>
    internal void ArrangeWithContent()
    {
        MeasureAndArrange(Axis.X); // first, because the height of wrapped text depends on its width
        MeasureAndArrange(Axis.Y);
    }

    private void MeasureAndArrange(int axis)
    {
        Measure(Node, axis);
        var area = Node.Area;
        var length = area.Anchors.AreStretched(axis) ? area.Size[axis] : area.NeededSize[axis];
        Arrange(axis, length);
    }

    /// <summary>Measures a node and its content, skipping parts that haven't changed.</summary>
    private static void Measure(Node node, int axis)
    {
        if (!node.NeedsLayout) return;
        var area = node.Area;
        var contentLength = MeasureContent(node, axis);
        var fixedLength = area.FixedSize[axis]; // 0 if the content decides
        area.NeededSize = area.NeededSize.WithAxis(axis, fixedLength > 0 ? fixedLength : contentLength);
    }

    private static float MeasureContent(Node node, int axis)
    {
        if (node.Get<Stack>() is { } stack) return stack.MeasureChildren(axis);
        return node.Get<Label>() is { } label ? label.GetNeededLength(axis) : node.Area.ExplicitSize[axis];
    }

    private float MeasureChildren(int axis)
    {
        foreach (var child in Children) Measure(child, axis);
        var total = Children.GetTotal(axis);
        var childrenLength = axis == MainAxis ? total.NeededLength + GetGaps(total.Count) : total.MaxLength;
        return 2 * Padding[axis] + childrenLength;
    }

    private float GetGaps(int childCount) => Gap * Math.Max(0, childCount - 1);

    private void Arrange(int axis, float stackLength)
    {
        Node.Area.SetLength(axis, stackLength);
        if (!Node.NeedsLayout) return; // the size is the same, and nothing inside has changed
        if (axis == MainAxis) ArrangeAlong(axis, stackLength);
        else ArrangeAcross(axis, stackLength);
    }

    /// <summary>Places the children one after another. Those with a weight grow or shrink to fit.</summary>
    private void ArrangeAlong(int axis, float stackLength)
    {
        var total = Children.GetTotal(axis);
        var totalWeight = total.GrowWeight;
        var canResizeChildren = totalWeight > 0;
        // Negative if the children don't fit.
        var freeLength = stackLength - 2 * Padding[axis] - total.NeededLength - GetGaps(total.Count);

        var start = Padding[axis];
        if (!canResizeChildren) start += freeLength * Alignment.GetSpaceFraction();
        foreach (var child in Children)
        {
            var length = child.Area.NeededSize[axis];
            if (canResizeChildren) length = MathF.Max(0, length + freeLength * child.Area.GrowWeight / totalWeight);
            ArrangeChild(child, axis, start, length, stackLength);
            if (IsHorizontal) LogIfTooLong(child, length);
            start += length + Gap;
        }
    }

    private void ArrangeAcross(int axis, float stackLength)
    {
        var innerLength = stackLength - 2 * Padding[axis];
        foreach (var child in Children)
        {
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
    private void ArrangeChild(Node child, int axis, float start, float length, float stackLength)
    {
        var area = child.Area;
        if (child.Get<Stack>() is { } stack) stack.Arrange(axis, length);
        else area.SetLength(axis, length);

        // The position is the distance between both pivots. The first child is at the top, although y points upwards.
        var (parentPivot, childPivot) = (Node.Area.Pivot[axis], area.Pivot[axis]);
        var position = axis == Axis.X
            ? start + length * childPivot - stackLength * parentPivot
            : stackLength * (1 - parentPivot) - start - length * (1 - childPivot);
        area.LayoutPosition = area.LayoutPosition.WithAxis(axis, position);
    }

    /// <summary>Logs an error if a text is wider than its column. Tests of the page fail then.</summary>
    [Conditional("DEBUG")]
    private static void LogIfTooLong(Node node, float width)
    {
        const float tolerance = 1;
        if (node.Get<Label>() is not { } label) return;
        var neededWidth = label.GetNeededLength(Axis.X);
        if (neededWidth > width + tolerance)
            Log.Error($"\"{label.Text}\" overlaps its neighbour: {node} is {width:0} wide, but the text needs {neededWidth:0}.");
    }

    private void SetProperty<T>(ref T storage, T value)
    {
        if (EqualityComparer<T>.Default.Equals(storage, value)) return;
        storage = value;
        if (HasNode) Node.InvalidateLayout();
    }
}
