namespace Fenwaith.Engine;

/// <summary>
/// A list of any length inside a <see cref="ScrollArea"/>. It only creates as many rows as are visible, and reuses them while scrolling.
/// </summary>
public sealed class RowList : Component
{
    private readonly List<Row> _rows = [];
    private ScrollArea? _scrollArea;

    private sealed class Row(Node node)
    {
        public Node Node { get; } = node;

        /// <summary>Index of the item that the row shows, or null if the row has to be filled.</summary>
        public int? Item { get; set; }
    }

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
        foreach (var row in _rows) row.Item = null;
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
        for (var index = firstIndex; index < endIndex; index++) ShowItem(_rows[index % _rows.Count], index, rowDistance);
        foreach (var row in _rows)
        {
            if (row.Item >= firstIndex && row.Item < endIndex) continue;
            row.Item = null;
            row.Node.IsOn = false;
        }
    }

    private void AddRow()
    {
        var node = CreateRow();
        var area = node.Area;
        (area.AnchorLow, area.AnchorHigh, area.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (area.FixedSize, area.Size) = (area.FixedSize with { Y = RowHeight }, area.Size with { Y = RowHeight });
        node.IsOn = false;
        Node.Add(node);
        _rows.Add(new(node));
        foreach (var row in _rows) row.Item = null; // refill all rows, because their items have changed
    }

    private void ShowItem(Row row, int index, float rowDistance)
    {
        if (row.Item == index) return;
        row.Item = index;
        row.Node.Area.OffsetLow = row.Node.Area.OffsetHigh = new(0, -index * rowDistance);
        row.Node.IsOn = true;
        try { FillRow(row.Node, index); }
        catch (Exception error) { Log.Exception(error, this); }
    }
}
