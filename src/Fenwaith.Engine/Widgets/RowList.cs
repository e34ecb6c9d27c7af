namespace Fenwaith.Engine;

/// <summary>
/// A list of any length inside a <see cref="ScrollArea"/>. It only creates as many rows as are visible, and reuses them while scrolling.
/// </summary>
public sealed class RowList : Component
{
    private readonly List<Node> _rows = [];
    private readonly List<int> _itemIndices = [];
    private ScrollArea? _scrollArea;

    /// <summary>Creates an empty row.</summary>
    public required Func<Node> CreateRow { get; init; }

    /// <summary>Shows the item with the given index in a row, which may have been used for another item before.</summary>
    public required Action<Node, int> FillRow { get; init; }

    public float RowHeight { get; init; } = 54;
    public float Gap { get; init; } = 5;

    public int Count { get; private set; }

    /// <summary>Sets the number of items and refills the visible rows. Call this whenever something in the list has changed.</summary>
    public void Show(int count)
    {
        Count = count;
        for (var i = 0; i < _itemIndices.Count; i++) _itemIndices[i] = -1;
        if (HasNode) UpdateHeight();
    }

    internal override void OnActivated()
    {
        _scrollArea = Node.GetAbove<ScrollArea>();
        Widgets.Current.Add(this);
        UpdateHeight();
    }

    internal override void OnDeactivated() => Widgets.Current.Remove(this);

    private void UpdateHeight() => Node.Area.Size = Node.Area.ExplicitSize with { Y = MathF.Max(0, Count * (RowHeight + Gap) - Gap) };

    /// <summary>Updates the rows for the part of the list that is visible.</summary>
    internal void UpdateRows()
    {
        if (_scrollArea is not { } scrollArea) return;
        var (area, rowDistance) = (Node.Area, RowHeight + Gap);
        var scrolledHeight = (1 - area.Pivot.Y) * area.Size.Y - Node.ToLocal(new(scrollArea.Node.Area.Corner(1), 0)).Y;
        var firstIndex = Math.Clamp((int)(scrolledHeight / rowDistance), 0, Count);
        var endIndex = Math.Clamp((int)MathF.Ceiling((scrolledHeight + scrollArea.Node.Area.Size.Y) / rowDistance), 0, Count);
        while (_rows.Count < endIndex - firstIndex) AddRow();
        for (var index = firstIndex; index < endIndex; index++) ShowItem(index % _rows.Count, index, rowDistance);
        for (var i = 0; i < _rows.Count; i++)
            if (_itemIndices[i] < firstIndex || _itemIndices[i] >= endIndex) (_itemIndices[i], _rows[i].IsOn) = (-1, false);
    }

    private void AddRow()
    {
        var row = CreateRow();
        var area = row.Area;
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (area.FixedSize, area.Size) = (area.FixedSize with { Y = RowHeight }, area.Size with { Y = RowHeight });
        row.IsOn = false;
        Node.Add(row);
        _rows.Add(row);
        _itemIndices.Add(-1);
        for (var i = 0; i < _itemIndices.Count; i++) _itemIndices[i] = -1; // refill all rows, because their items have changed
    }

    private void ShowItem(int rowIndex, int index, float rowDistance)
    {
        if (_itemIndices[rowIndex] == index) return;
        var row = _rows[rowIndex];
        _itemIndices[rowIndex] = index;
        row.Area.OffsetLow = row.Area.OffsetHigh = new(0, -index * rowDistance);
        row.IsOn = true;
        try { FillRow(row, index); }
        catch (Exception error) { Log.Exception(error, this); }
    }
}
