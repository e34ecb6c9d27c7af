namespace Fenwaith.Engine;

/// <summary>Finds the nearest widget in the direction of an arrow key, preferably straight ahead.</summary>
internal static class WidgetDirections
{
    /// <summary>Pixels from which a widget counts as being in the direction of the arrow key.</summary>
    private const float MinForwardDistance = 1;

    // How much a pixel to the side counts, compared to a pixel straight ahead.
    private const float SideGapCost = 3; // in the gap between two widgets
    private const float SideOffsetCost = 0.5f; // in the distance between their centres

    public static Widget? FindNext(List<Widget> widgets, Widget from, Vector2 direction)
    {
        Widget? nextWidget = null;
        var lowestCost = float.PositiveInfinity;
        foreach (var widget in widgets)
        {
            var cost = GetCost(from, widget, direction);
            if (widget != from && cost < lowestCost) (nextWidget, lowestCost) = (widget, cost);
        }
        return nextWidget;
    }

    private static float GetCost(Widget from, Widget to, Vector2 direction)
    {
        var (fromMin, fromMax) = GetCorners(from);
        var (toMin, toMax) = GetCorners(to);
        var offset = (toMin + toMax - fromMin - fromMax) / 2;
        var forwardDistance = Vector2.Dot(offset, direction);
        // Skip widgets beside or behind the current one.
        if (forwardDistance < MinForwardDistance) return float.PositiveInfinity;
        var sideAxis = direction.X == 0 ? Vector2.UnitX : Vector2.UnitY;
        var gapAfter = Vector2.Dot(toMin - fromMax, sideAxis);
        var gapBefore = Vector2.Dot(fromMin - toMax, sideAxis);
        var sideGap = MathF.Max(0, MathF.Max(gapAfter, gapBefore)); // 0 if the widgets overlap sideways
        var sideOffset = MathF.Abs(Vector2.Dot(offset, sideAxis));
        return forwardDistance + sideGap * SideGapCost + sideOffset * SideOffsetCost;
    }

    public static (Vector2 Min, Vector2 Max) GetCorners(Widget widget) =>
        (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
}
