namespace Fenwaith.Engine;

/// <summary>A list of any length inside a <see cref="ScrollArea"/>. Only creates the visible rows, and reuses them.</summary>
public sealed class RowList : Component
{
    private readonly List<Row> _rows = [];
    private ScrollArea? _scrollArea;

    public required Func<Node> CreateRow { get; init; }

    /// <summary>Shows the item with the given index in a row, which may have been used for another item before.</summary>
    public required Action<Node, int> FillRow { get; init; }

    public float RowHeight { get; init; } = 54;
    public float Gap { get; init; } = 5;
    public int Count { get; private set; }

    private float RowDistance => RowHeight + Gap;

    /// <summary>Sets the number of items and refills the visible rows. Call this whenever something in the list has changed.</summary>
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

    private void UpdateHeight() => Node.Area.Size = Node.Area.ExplicitSize with { Y = MathF.Max(0, Count * RowDistance - Gap) };

    /// <summary>Shows the items that are visible now. Called during each layout.</summary>
    internal void UpdateRows()
    {
        if (_scrollArea is not { } scrollArea) return;
        var visibleArea = scrollArea.Node.Area;
        var visibleStart = Node.Area.GetDistanceFromTopLeft(visibleArea.TopLeft).Y;
        var visibleEnd = visibleStart + visibleArea.Size.Y;
        var firstIndex = Math.Clamp((int)(visibleStart / RowDistance), 0, Count);
        var endIndex = Math.Clamp((int)MathF.Ceiling(visibleEnd / RowDistance), 0, Count); // of the first item that isn't visible
        while (_rows.Count < endIndex - firstIndex) AddRow();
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
        area.FixedSize = area.FixedSize with { Y = RowHeight }; // a row that is a stack would adapt its height to the content
        area.Size = area.Size with { Y = RowHeight };
        node.IsOn = false;
        Node.Add(node);
        _rows.Add(new(node));
        foreach (var row in _rows) row.ItemIndex = null; // with more rows, items get other ones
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

        /// <summary>Index of the item that the row shows, or null if the row has to be filled before it is used.</summary>
        public int? ItemIndex { get; set; }

        public void Hide()
        {
            ItemIndex = null;
            Node.IsOn = false;
        }
    }
}
