namespace Fenwaith.Content;

/// <summary>A cooling tower with its steam. It stands on the origin.</summary>
internal sealed class CoolingTower(MeshBuilder mesh, Color wallColor, Color accentColor, Color steamColor)
{
    private const int SideCount = 14;
    private const float Depth = 1.5f, BaseHeight = 1.2f, Height = 17, TopRadius = 5;

    // heights above the base at which the wall changes its slope
    private const float LowerBend = 6, UpperBend = 12;

    // The three parts of the wall between these heights. Their distances and slopes follow from the rings in AddWalls: a ring's radius is
    // the distance to its corners, and the middle of each side is a little closer.
    private static readonly Wall _lowerWall = new(Facing.Front, 6.73f, BaseHeight, Lean: 0.27f);
    private static readonly Wall _middleWall = new(Facing.Front, 5.17f, BaseHeight + LowerBend, Lean: 0.12f);
    private static readonly Wall _upperWall = new(Facing.Front, 4.48f, BaseHeight + UpperBend, Lean: -0.06f);

    public void AddParts()
    {
        AddWalls();
        AddOpenings();
        AddLadder(Facing.Front);
        AddLadder(Facing.Back);
        AddSteam();
    }

    public static void AddCollider(MeshBuilder mesh) =>
        mesh.AddLathe(default, Vector3.UnitY, sideCount: 10, new Ring(Distance: -Depth, Radius: 7.4f), new(Height, TopRadius));

    private void AddWalls()
    {
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, SideCount, new Ring(-Depth, 7.6f), new(BaseHeight, 7.2f));
        mesh.UsePaint(wallColor).AddLathe(new(0, BaseHeight, 0), Vector3.UnitY, SideCount,
            new Ring(0, 6.9f), new(LowerBend, 5.3f), new(UpperBend, 4.6f), new(15.5f, 4.8f, accentColor), new(Height, TopRadius),
            new(Height, 4.1f), new(15, 4)); // the inner side of the rim
    }

    /// <summary>Adds openings for air all around, except behind the two ladders.</summary>
    private void AddOpenings()
    {
        for (var i = 0; i < SideCount; i++)
        {
            var hasLadder = i is 0 or SideCount / 2;
            if (!hasLadder) mesh.AddToWall(_lowerWall with { Degrees = i * 360f / SideCount }, AddOpening);
        }

        void AddOpening() => mesh.UsePaint(PropColors.Rubber).AddRectangle(0, 1, width: 2.2f, height: 1.4f, protrusion: 0.1f);
    }

    private void AddLadder(int degrees)
    {
        AddPart(_lowerWall, bottom: -0.2f, top: 6.1f);
        AddPart(_middleWall, bottom: -0.1f, top: 6);
        AddPart(_upperWall, bottom: 0, top: 3.5f);

        void AddPart(Wall wall, float bottom, float top) => mesh.AddSmallPartsToWall(
            wall with { Degrees = degrees }, () => mesh.AddLadder(x: 0, bottom, top, PropColors.Iron));
    }

    private void AddSteam()
    {
        mesh.UseGlow(steamColor, glow: 0.3f);
        foreach (var (x, y, size) in new[] { (0.3f, 18.5f, 4), (2.2f, 22.5f, 4.9f), (6, 26.5f, 5.4f), (11, 30, 4.2f) })
            mesh.AddBall(new(x, y, 0.2f * x), new(size, size * 0.8f, size), 1, direction => GetLumpScale(direction, seed: (int)x));

        static float GetLumpScale(Vector3 direction, int seed) =>
            0.92f + 0.16f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), seed);
    }
}
