namespace Fenwaith.Content;

/// <summary>A cooling tower with its steam. It stands on the origin.</summary>
internal sealed class CoolingTower(MeshBuilder mesh, Color wallColor, Color accentColor, Color steamColor)
{
    private const int SideCount = 14;
    private const float Depth = 1.5f, BaseHeight = 1.2f, Height = 17, TopRadius = 5;

    /// <summary>A part of the wall. Each leans differently.</summary>
    /// <param name="FootHeight">Height of its lower end above the base.</param>
    /// <param name="Distance">Distance from the axis of the tower to the middle of a side. The corners are a little further away.</param>
    /// <param name="Lean">Metres by which the wall leans inwards for each metre of height.</param>
    private readonly record struct Wall(float FootHeight, float Distance, float Lean);

    private static readonly Wall _lowerWall = new(0, 6.73f, 0.27f), _middleWall = new(6, 5.17f, 0.12f), _upperWall = new(12, 4.48f, -0.06f);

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
            new Ring(0, 6.9f), new(_middleWall.FootHeight, 5.3f), new(_upperWall.FootHeight, 4.6f),
            new(15.5f, 4.8f, accentColor), new(Height, TopRadius), new(Height, 4.1f), new(15, 4)); // the rim, and the inner side
    }

    /// <summary>Adds openings for air all around, except behind the two ladders.</summary>
    private void AddOpenings()
    {
        for (var i = 0; i < SideCount; i++)
        {
            var hasLadder = i is 0 or SideCount / 2;
            if (!hasLadder) mesh.AddToWall(i * 360f / SideCount, _lowerWall.Distance, AddOpening, BaseHeight, _lowerWall.Lean);
        }

        void AddOpening() => mesh.UsePaint(PropColors.Rubber).AddRectangle(0, 1, width: 2.2f, height: 1.4f, protrusion: 0.1f);
    }

    /// <summary>Adds a ladder up to the rim, which consists of one part for each part of the wall.</summary>
    private void AddLadder(int degrees)
    {
        AddPart(_lowerWall, bottom: -0.2f, top: 6.1f);
        AddPart(_middleWall, bottom: -0.1f, top: 6);
        AddPart(_upperWall, bottom: 0, top: 3.5f);

        void AddPart(Wall wall, float bottom, float top) => mesh.AddSmallPartsToWall(degrees, wall.Distance,
            () => mesh.AddLadder(x: 0, bottom, top, PropColors.Iron), BaseHeight + wall.FootHeight, wall.Lean);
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
