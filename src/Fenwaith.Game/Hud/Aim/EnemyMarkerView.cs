namespace Fenwaith.Game;

/// <summary>Calculates how large the marker around an enemy is, and how visible it is near the crosshair.</summary>
internal static class EnemyMarkerView
{
    private const float UnitSize = 1000; // pixels for a radius of one metre at a distance of one metre
    private const float MaxSizeDistance = 2000; // beyond this many metres, the marker doesn't get smaller
    private const float NearDistance = 30; // nearer markers would get too large without the camera's distance
    private const float CameraDistance = 10; // metres from the player's vehicle back to the camera
    private const float MinCrosshairDistance = 5; // if its edge is this near, the marker is invisible
    private const float FadeInDistance = 6; // over which the marker fades in as its edge moves away from the crosshair

    public static float GetSize(float radius, float distance)
    {
        if (distance >= NearDistance) return radius * UnitSize / Math.Min(distance, MaxSizeDistance);
        // The factor makes both distances equal at NearDistance, so that the size doesn't jump there.
        var scaledCameraDistance = (distance + CameraDistance) * NearDistance / (NearDistance + CameraDistance);
        return radius * UnitSize / scaledCameraDistance;
    }

    /// <summary>Returns the opacity that keeps the edge of a marker from hiding what the player aims at.</summary>
    public static float GetOpacity(float crosshairDistance, float radius)
    {
        var edgeDistance = MathF.Abs(crosshairDistance - radius);
        return Math.Clamp((edgeDistance - MinCrosshairDistance) / FadeInDistance, 0, 1);
    }
}
