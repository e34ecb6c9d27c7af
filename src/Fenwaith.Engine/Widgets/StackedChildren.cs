namespace Fenwaith.Engine;

/// <summary>The children that a <see cref="Stack"/> arranges: enabled ones without anchors.</summary>
internal struct StackedChildren(Node stack)
{
    private int _index = -1;

    public readonly Node Current => stack.Child(_index);

    public readonly StackedChildren GetEnumerator() => this;

    public bool MoveNext()
    {
        while (++_index < stack.ChildCount)
            if (Current.IsOn && Current.Area.Anchors.AreUnset) return true;
        return false;
    }

    /// <summary>Sums up what the children need along an <see cref="Axis"/>, as last measured.</summary>
    public readonly Total GetTotal(int axis)
    {
        var total = default(Total);
        foreach (var child in this)
        {
            var neededLength = child.Area.NeededSize[axis];
            total.NeededLength += neededLength;
            total.MaxLength = MathF.Max(total.MaxLength, neededLength);
            total.GrowWeight += child.Area.GrowWeight;
            total.Count++;
        }
        return total;
    }

    public struct Total
    {
        public float NeededLength, MaxLength, GrowWeight;
        public int Count;
    }
}
