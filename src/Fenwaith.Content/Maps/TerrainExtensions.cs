namespace Fenwaith.Content;

internal static class TerrainExtensions
{
    /// <summary>Returns the point on the ground at a position on the map.</summary>
    public static Vector3 GetPoint(this Terrain terrain, Vector2 position) =>
        new(position.X, terrain.HeightAt(new(position.X, 0, position.Y)), position.Y);
}
