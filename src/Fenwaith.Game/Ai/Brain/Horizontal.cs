namespace Fenwaith.Game;

/// <summary>Positions on the map, without their height.</summary>
internal static class Horizontal
{
    /// <summary>The horizontal part of a position or direction: its X and Z.</summary>
    public static Vector2 Get(Vector3 vector) => new(vector.X, vector.Z);

    /// <summary>A random position at the same height, at least minDistance and at most maxDistance away.</summary>
    public static Vector3 ChoosePointAround(Vector3 centre, float minDistance, float maxDistance)
    {
        var (sin, cos) = MathF.SinCos(Dice.NextFloat(0, MathF.Tau));
        return centre + new Vector3(cos, 0, sin) * Dice.NextFloat(minDistance, maxDistance);
    }
}
