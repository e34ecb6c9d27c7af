namespace Fenwaith.Game;

/// <summary>
/// The position of a touch control on a screen of 1600 by 900 pixels, relative to its centre. On other screens, the control keeps its
/// distance to the nearest corner.
/// </summary>
public readonly record struct ReferencePosition(int X, int Y)
{
    private static readonly Vector2 _screenSize = new(1600, 900), _centre = new(0.5f);

    public static ReferencePosition FromPixels(Vector2 position)
    {
        var corner = new Vector2(position.X < Screen.Width / 2f ? 0 : 1, position.Y < Screen.Height / 2f ? 0 : 1);
        var referencePosition = position - corner * new Vector2(Screen.Width, Screen.Height) + (corner - _centre) * _screenSize;
        return new(ToWholeNumber(referencePosition.X), ToWholeNumber(referencePosition.Y));

        // The conversion can turn 100 into 99.9999. Without rounding, the cast would make it 99.
        static int ToWholeNumber(float value) => (int)MathF.Round(value, 2);
    }

    /// <summary>Moves a control to this position.</summary>
    public void Place(Node control)
    {
        var area = control.Area;
        var corner = new Vector2(X < 0 ? 0 : 1, Y < 0 ? 0 : 1);
        area.Pivot = _centre;
        area.AnchorLow = corner;
        area.AnchorHigh = corner;
        area.OffsetLow = new Vector2(X, Y) - (corner - _centre) * _screenSize;
    }
}
