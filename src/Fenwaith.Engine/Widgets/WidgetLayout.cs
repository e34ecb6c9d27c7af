namespace Fenwaith.Engine;

/// <summary>Sets the size and position of all widgets. Skips those where nothing has changed.</summary>
/// <remarks>Repeats the layout until nothing changes, because a new size may bring a scroll bar or new rows.</remarks>
internal sealed class WidgetLayout(List<ScreenLayer> layers)
{
    private const int MaxRoundsPerFrame = 5;

    // Live widgets add themselves to these lists.
    public List<ScrollArea> ScrollAreas { get; } = [];
    public List<RowList> RowLists { get; } = [];

    public void Update()
    {
        foreach (var area in ScrollAreas) area.Animate();
        for (var round = 0; round < MaxRoundsPerFrame; round++)
        {
            ArrangeLayers();
            if (NeedsLayout()) continue; // a scroll area has changed something
            // Not foreach, because new rows may contain other lists.
            for (var i = 0; i < RowLists.Count; i++) RowLists[i].UpdateRows();
            if (!NeedsLayout()) return;
        }
    }

    /// <summary>Lays out all layers, and then moves the content of scroll areas, which needs the new sizes.</summary>
    private void ArrangeLayers()
    {
        foreach (var layer in layers)
        {
            layer.Arrange();
            layer.Node.UpdateLayout();
        }
        for (var i = 0; i < ScrollAreas.Count; i++) ScrollAreas[i].UpdateLayout();
    }

    private bool NeedsLayout()
    {
        foreach (var layer in layers)
            if (layer.Node.NeedsLayout) return true;
        return false;
    }
}
