namespace Fenwaith.Engine;

/// <summary>A long list in a <see cref="ScrollArea"/>. Only creates the visible rows, and reuses them.</summary>
public sealed class RowList : Component
{
    private readonly List<Row> _rows = [];
    private ScrollArea? _scrollArea;

    public required Func<Node> CreateRow { get; init; }

    /// <summary>Shows the item with this index in a row, which may have shown another one before.</summary>
    public required Action<Node, int> FillRow { get; init; }

    public float RowHeight { get; init; } = 54;
    public float Gap { get; init; } = 5;
    public int Count { get; private set; }

    private float RowDistance => RowHeight + Gap;

    /// <summary>Sets the number of items and refills the rows. Call this whenever an item has changed.</summary>
    public void Show(int count)
    {
        Count = count;
        foreach (var row in _rows) row.ItemIndex = null;
        if (HasNode) UpdateHeight();
    }

    internal override void OnActivated()
    {
        _scrollArea = Node.GetAbove<ScrollArea>();
        Widgets.Current.Layout.RowLists.Add(this);
        UpdateHeight();
    }

    internal override void OnDeactivated() => Widgets.Current.Layout.RowLists.Remove(this);

    private void UpdateHeight()
    {
        var height = MathF.Max(0, Count * RowDistance - Gap); // there is no gap after the last row
        Node.Area.Size = Node.Area.ExplicitSize with { Y = height };
    }

    /// <summary>Shows the items that are visible now. Called during each layout.</summary>
    internal void UpdateRows()
    {
        if (_scrollArea is not { } scrollArea) return;
        var visibleArea = scrollArea.Node.Area;
        var visibleStart = Node.Area.GetDistanceFromTopLeft(visibleArea.TopLeft).Y;
        var visibleEnd = visibleStart + visibleArea.Size.Y;

        var firstIndex = Math.Clamp((int)(visibleStart / RowDistance), 0, Count);
        var endIndex = Math.Clamp((int)MathF.Ceiling(visibleEnd / RowDistance), 0, Count); // the last visible one + 1
        var visibleCount = endIndex - firstIndex;
        while (_rows.Count < visibleCount) AddRow();

        // Each item has a fixed row, so that scrolling only refills the rows that have left the visible part.
        for (var index = firstIndex; index < endIndex; index++) ShowItem(_rows[index % _rows.Count], index);
        foreach (var row in _rows)
        {
            var isUsed = row.ItemIndex >= firstIndex && row.ItemIndex < endIndex;
            if (!isUsed) row.Hide();
        }
    }

    private void AddRow()
    {
        var node = CreateRow();
        var area = node.Area;
        area.AttachToStart(Axis.Y);
        // The fixed size is for rows that are stacks, which would otherwise adapt their height to the content.
        area.FixedSize = area.FixedSize with { Y = RowHeight };
        area.Size = area.Size with { Y = RowHeight };
        node.IsOn = false;
        Node.Add(node);
        _rows.Add(new(node));
        // Refill all rows, because the row of an item depends on the number of rows.
        foreach (var row in _rows) row.ItemIndex = null;
    }

    private void ShowItem(Row row, int index)
    {
        if (row.ItemIndex == index) return;
        row.ItemIndex = index;
        row.Node.Area.OffsetLow = row.Node.Area.OffsetHigh = new(0, -index * RowDistance);
        row.Node.IsOn = true;
        try { FillRow(row.Node, index); }
        catch (Exception error) { Log.Exception(error, this); }
    }

    private sealed class Row(Node node)
    {
        public Node Node { get; } = node;

        /// <summary>Index of the item in the row, or null if the row has to be filled.</summary>
        public int? ItemIndex { get; set; }

        public void Hide()
        {
            ItemIndex = null;
            Node.IsOn = false;
        }
    }
}
