namespace Fenwaith.Content;

/// <summary>A gate of the old town: two towers, and a beam that lies on them. Each stands on the origin.</summary>
internal static class TownGate
{
    private const float TowerHeight = 11.6f;

    public static void AddTower(MeshBuilder mesh)
    {
        const float width = 5.4f, depth = 4.4f, baseHeight = 1.2f;
        mesh.UsePaint(RuinColors.DarkStone).AddBox(new(0, 0.6f, 0), new(width + 1, 3.2f, depth + 1), bevel: 0.25f);
        mesh.UsePaint(RuinColors.Stone).AddBox(new(0, 5.4f, 0), new(width, 8.4f, depth), bevel: 0.2f, taper: 0.9f);
        mesh.UsePaint(RuinColors.Red).AddBox(new(0, 9.9f, 0), new(5.2f, 0.7f, 4.3f), bevel: 0.1f);
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, 10.9f, 0), new(5.8f, 1.4f, 4.8f), bevel: 0.3f);
        foreach (var degrees in new[] { Facing.Front, Facing.Back })
        {
            mesh.AddToWall(new(degrees, depth / 2, baseHeight, Lean: 0.026f), () => mesh.AddMask(0, 3.7f, size: 3.2f));
            mesh.AddToWall(new(degrees + 90, width / 2, baseHeight, Lean: 0.032f),
                () => mesh.AddFrieze(0, 3.7f, width: 3.4f, height: 1.35f, stoneCount: 3));
        }
        mesh.AddCreeper(x: 0.8f, TowerHeight, wallZ: 2.4f, width: 3, length: 5);
    }

    public static void AddLintel(MeshBuilder mesh, float length)
    {
        const float bottom = TowerHeight - 0.1f, halfDepth = 1.8f;
        var upperBeamX = -length * 0.12f;
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, bottom + 0.7f, 0), new(length, 1.8f, 2 * halfDepth), bevel: 0.25f);
        mesh.UsePaint(RuinColors.DarkStone).AddBox(new(upperBeamX, bottom + 2.2f, 0), new(length * 0.6f, 1.4f, 2.8f), bevel: 0.25f);
        mesh.UseGlow(RuinColors.Gold, glow: 0.3f);
        foreach (var side in new[] { -1, 1 })
            mesh.AddLathe(new(upperBeamX, bottom + 2.1f, side * 1.3f), Vector3.UnitZ * side, sideCount: 10,
                new Ring(Distance: 0, Radius: 0), new(0, 1.5f), new(0.3f, 1.3f));
        foreach (var degrees in new[] { Facing.Front, Facing.Back })
            mesh.AddToWall(new(degrees, halfDepth), AddOrnament);
        foreach (var x in new[] { -0.3f, 0.05f, 0.34f })
            mesh.AddCreeper(x * length, topHeight: bottom + 1.6f, halfDepth, width: 3.4f, length: 3.5f);

        void AddOrnament()
        {
            mesh.UsePaint(RuinColors.FadedRed);
            for (var i = -4; i <= 4; i++) mesh.AddStepPattern(i * length / 9.4f, bottom + 0.6f);
        }
    }
}
