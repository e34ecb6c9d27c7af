namespace Fenwaith.Game;

/// <summary>Projects places to the screen. Those out of sight are on an oval along the edges of the screen.</summary>
/// <param name="ovalDistances">Distances between the oval and the edges.</param>
internal sealed class EdgeProjection(EdgeDistances ovalDistances)
{
    private const float SideChangeDistance = 0.1f; // past the centre, for places behind the camera. Avoids jumps

    private int _screenSide = 1; // for the marker of a place behind the camera: -1 for left, 1 for right

    public MarkerPosition Project(Camera camera, Vector3 worldPosition)
    {
        var lowerLeft = new Vector2(ovalDistances.Sides, ovalDistances.Bottom);
        var upperRight = new Vector2(Screen.Width - ovalDistances.Sides, Screen.Height - ovalDistances.Top);
        var centre = (lowerLeft + upperRight) / 2;
        var halfSize = (upperRight - lowerLeft) / 2;
        var screenPosition = camera.ToScreen(worldPosition);
        var offset = new Vector2(screenPosition.X, screenPosition.Y) - centre;
        var isBehindCamera = screenPosition.Z <= 0;
        var isInsideOval = (offset / halfSize).Length() < 1;
        if (!isBehindCamera && isInsideOval) return new(RoundToPixels(screenPosition.X, screenPosition.Y), ArrowRadians: null);

        if (isBehindCamera) offset = FlipToBottom(offset);
        if (offset.Y <= 0) offset.X = MoveBesideVehicle(offset);
        var edgeOffset = offset / (offset / halfSize).Length(); // the point of the oval in this direction
        return new(RoundToPixels(centre.X + edgeOffset.X, centre.Y + edgeOffset.Y), MathF.Atan2(-edgeOffset.X, edgeOffset.Y));
    }

    private static Vector3 RoundToPixels(float x, float y) => new(MathF.Round(x), MathF.Round(y), 0);

    /// <summary>Moves a place behind the camera, which is projected upside down, to the bottom of the screen.</summary>
    private static Vector2 FlipToBottom(Vector2 offset) =>
        new(-offset.X, MathF.Min(-offset.Y, MathF.Max(offset.Y, -offset.Y - Screen.Height)));

    /// <summary>Moves a marker below the centre aside, so that the vehicle there doesn't seem to carry it.</summary>
    /// <returns>The horizontal offset.</returns>
    private float MoveBesideVehicle(Vector2 offset)
    {
        var minX = SideChangeDistance * Screen.Height;
        if (MathF.Abs(offset.X) > minX) _screenSide = MathF.Sign(offset.X);
        return _screenSide * Math.Max(Math.Max(MathF.Abs(offset.X), minX), 2 * MathF.Abs(offset.Y));
    }
}

/// <summary>The position of a marker on the screen.</summary>
/// <param name="ArrowRadians">Direction towards the marked place if it's out of sight, otherwise null. 0 is up.</param>
internal readonly record struct MarkerPosition(Vector3 Position, float? ArrowRadians);

/// <summary>Distances of something from the edges of the screen, in pixels.</summary>
public readonly record struct EdgeDistances(float Sides, float Bottom, float Top);
