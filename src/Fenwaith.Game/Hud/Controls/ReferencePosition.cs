namespace Fenwaith.Game;

/// <summary>Position relative to the centre of a 1600x900 screen. Others keep the distance to the nearest corner.</summary>
public readonly record struct ReferencePosition(int X, int Y)
{
    // Corners and the centre are fractions of the screen's size, from its lower left corner.
    private static readonly Vector2 _centre = new(0.5f), _referenceSize = new(1600, 900);

    public static ReferencePosition FromPixels(Vector2 position)
    {
        var (isLeft, isBottom) = (position.X < Screen.Width / 2f, position.Y < Screen.Height / 2f);
        var nearestCorner = new Vector2(isLeft ? 0 : 1, isBottom ? 0 : 1);
        var cornerOffset = position - nearestCorner * new Vector2(Screen.Width, Screen.Height);
        var referencePosition = cornerOffset + GetReferenceCorner(nearestCorner);
        return new(ToWholeNumber(referencePosition.X), ToWholeNumber(referencePosition.Y));

        // The conversion can turn 100 into 99.9999. Without rounding, the cast would make it 99.
        static int ToWholeNumber(float value) => (int)MathF.Round(value, 2);
    }

    public void Place(Node control)
    {
        var area = control.Area;
        var nearestCorner = new Vector2(X < 0 ? 0 : 1, Y < 0 ? 0 : 1);
        area.Pivot = _centre;
        area.AnchorLow = nearestCorner;
        area.AnchorHigh = nearestCorner;
        area.OffsetLow = new Vector2(X, Y) - GetReferenceCorner(nearestCorner);
    }

    /// <summary>Returns the position of a corner of the reference screen, relative to its centre.</summary>
    private static Vector2 GetReferenceCorner(Vector2 corner) => (corner - _centre) * _referenceSize;
}
