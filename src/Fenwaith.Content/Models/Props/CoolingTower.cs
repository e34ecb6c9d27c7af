namespace Fenwaith.Content;

/// <summary>A cooling tower with its steam. It is centred on the origin and stands at y = 0.</summary>
internal sealed class CoolingTower(MeshBuilder mesh, Color wallColor, Color accentColor)
{
    private const int SideCount = 14;
    private const float Depth = 1.5f, BaseHeight = 1.2f, Height = 17, TopRadius = 5;

    /// <summary>A part of the wall. Each leans differently.</summary>
    /// <param name="FootHeight">Height of its lower end above the base.</param>
    /// <param name="Distance">Distance from the axis of the tower to its lower end.</param>
    private readonly record struct Wall(float FootHeight, float Distance, float Lean);

    private static readonly Wall _lowerWall = new(0, 6.73f, 0.27f), _middleWall = new(6, 5.17f, 0.12f), _upperWall = new(12, 4.48f, -0.06f);

    public static void AddTo(MeshBuilder mesh, Color wallColor, Color accentColor, Color steamColor)
    {
        var tower = new CoolingTower(mesh, wallColor, accentColor);
        tower.AddWalls();
        tower.AddOpenings();
        foreach (var degrees in new[] { 0, 180 }) tower.AddLadders(degrees);
        tower.AddSteam(steamColor);
    }

    /// <summary>Adds the part of the tower that stops vehicles.</summary>
    public static void AddCollider(MeshBuilder mesh) =>
        mesh.AddLathe(default, Vector3.UnitY, 10, new Ring(-Depth, 7.4f), new(Height, TopRadius));

    private void AddWalls()
    {
        mesh.UsePaint(PropColors.Iron).AddLathe(default, Vector3.UnitY, SideCount, new Ring(-Depth, 7.6f), new(BaseHeight, 7.2f));
        mesh.UsePaint(wallColor).AddLathe(new(0, BaseHeight, 0), Vector3.UnitY, SideCount, ring => ring == 3 ? accentColor : null,
            new(0, 6.9f), new(6, 5.3f), new(12, 4.6f), new(15.5f, 4.8f), new(Height, TopRadius), new(Height, 4.1f), new(15, 4));
    }

    private void AddToWall(float degrees, Wall wall, Action build, bool isLarge = false) =>
        mesh.AddToWall(degrees, wall.Distance, build, BaseHeight + wall.FootHeight, wall.Lean, isLarge);

    /// <summary>Adds openings for air all around, except behind the two ladders.</summary>
    private void AddOpenings()
    {
        for (var i = 0; i < SideCount; i++)
            if (i % (SideCount / 2) != 0) AddToWall(i * 360f / SideCount, _lowerWall, AddOpening, isLarge: true);

        void AddOpening() => mesh.UsePaint(PropColors.Rubber).AddRectangle(0, 1, 2.2f, 1.4f, 0.1f);
    }

    private void AddLadders(int degrees)
    {
        AddToWall(degrees, _lowerWall, () => AddLadder(-0.2f, 6.1f));
        AddToWall(degrees, _middleWall, () => AddLadder(-0.1f, 6));
        AddToWall(degrees, _upperWall, () => AddLadder(0, 3.5f));

        void AddLadder(float bottom, float top) => mesh.AddLadder(0, bottom, top, PropColors.Iron);
    }

    private void AddSteam(Color color)
    {
        mesh.UseFlatPaint(color).Glow = 0.3f;
        foreach (var (x, y, size) in new[] { (0.3f, 18.5f, 4), (2.2f, 22.5f, 4.9f), (6, 26.5f, 5.4f), (11, 30, 4.2f) })
            mesh.AddBall(new(x, y, 0.2f * x), new(size, size * 0.8f, size), 1, direction => GetLumpScale(direction, (int)x));

        static float GetLumpScale(Vector3 direction, int seed) =>
            0.92f + 0.16f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), seed);
    }
}
