namespace Fenwaith.Platform;

internal static class GroundLevel
{
    private const float SpotHeight = 0.02f; // how far shadows and spots are above the ground, in metres
    private const float MaxFloorDistance = 60;

    /// <summary>Returns the height of the ground below a point or, without terrain, of the first object.</summary>
    public static float GetHeight(Vector3 point)
    {
        if (Terrain.Active is { Field: { } field }) return field.HeightAt(point.X, point.Z);
        return Rays.Raycast(point + Vector3.UnitY * 0.5f, -Vector3.UnitY, MaxFloorDistance, 1, out var hit) ? hit.Point.Y : 0;
    }

    /// <summary>Returns the point just above the ground at a place on the map.</summary>
    /// <param name="floorHeight">The height of the floor if there is no terrain.</param>
    public static Vector3 Project(Vector2 place, float floorHeight)
    {
        var groundHeight = Terrain.Active is { Field: { } field } ? field.HeightAt(place.X, place.Y) : floorHeight;
        return new(place.X, groundHeight + SpotHeight, place.Y);
    }
}
