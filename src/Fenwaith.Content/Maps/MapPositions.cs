namespace Fenwaith.Content;

/// <summary>Positions on the map are vectors of two components: X (from west to east) and Z (from south to north).</summary>
internal static class MapPositions
{
    extension(Vector2 position)
    {
        /// <summary>The second component. <see cref="Vector2"/> calls it Y, but on the map, Y is the height.</summary>
        public float Z => position.Y;
    }

    public static Vector3 GetPoint(this Terrain terrain, Vector2 position) =>
        new(position.X, terrain.HeightAt(new(position.X, 0, position.Z)), position.Z);
}
