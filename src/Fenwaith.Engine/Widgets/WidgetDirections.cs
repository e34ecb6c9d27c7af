namespace Fenwaith.Engine;

/// <summary>Finds the widget to which an arrow key moves the focus.</summary>
internal static class WidgetDirections
{
    // Cost per pixel of a gap to the side. The focus moves to the button with the lowest cost, so a button straight ahead is preferred.
    private const float SideGapCost = 3;

    // Cost per pixel of sideways distance between the centres of two buttons.
    private const float SideOffsetCost = 0.5f;

    public static Widget? FindNext(List<Widget> widgets, Widget from, Vector2 direction)
    {
        var (nextWidget, lowestCost) = ((Widget?)null, float.PositiveInfinity);
        foreach (var widget in widgets)
        {
            var cost = GetCost(from, widget, direction);
            if (widget != from && cost < lowestCost) (nextWidget, lowestCost) = (widget, cost);
        }
        return nextWidget;
    }

    private static float GetCost(Widget from, Widget to, Vector2 direction)
    {
        var ((min, max), (toMin, toMax)) = (GetCorners(from), GetCorners(to));
        var offset = (toMin + toMax - min - max) / 2;
        var (forwardDistance, sideAxis) = (Vector2.Dot(offset, direction), direction.X == 0 ? Vector2.UnitX : Vector2.UnitY);
        if (forwardDistance < 1) return float.PositiveInfinity;
        var gap = MathF.Max(0, MathF.Max(Vector2.Dot(toMin - max, sideAxis), Vector2.Dot(min - toMax, sideAxis)));
        return forwardDistance + gap * SideGapCost + MathF.Abs(Vector2.Dot(offset, sideAxis)) * SideOffsetCost;
    }

    public static (Vector2 Min, Vector2 Max) GetCorners(Widget widget) => (widget.Node.Area.BottomLeft, widget.Node.Area.TopRight);
}
