namespace Fenwaith.Content;

/// <summary>A gate that faces along z, with water running out of its dark opening. It stands on the origin.</summary>
internal sealed class WaterGate(MeshBuilder mesh)
{
    // The number of strands of falling water, which fill the opening from pillar to pillar.
    private const int StrandCount = 8;

    private const float StrandWidth = 1.3f, OpeningWidth = StrandCount * StrandWidth;

    // centres of the pillars and of the walls beside them
    private const float PillarX = 7, WallX = 13;

    private const float LintelHeight = 7;

    public void AddParts()
    {
        foreach (var side in new[] { -1, 1 })
        {
            mesh.UsePaint(RuinColors.Stone).AddBox(new(side * PillarX, 1, 0), new(4, 14, 5), bevel: 0.3f, taper: 0.94f);
            // Side walls, so that no vehicle gets stuck between the bank and the gate.
            mesh.UsePaint(RuinColors.DarkStone).AddBox(new(side * WallX, 1.2f, -1.2f), new(9, 12, 4.4f), bevel: 0.3f, taper: 0.96f);
        }
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(0, LintelHeight, 0), new(18.6f, 2.4f, 5.4f), bevel: 0.3f);
        mesh.UsePaint(RuinColors.Red).AddBox(new(0, LintelHeight + 1.5f, 0), new(19.4f, 0.7f, 6), bevel: 0.2f);
        mesh.UsePaint(RuinColors.Dark).AddBox(new(0, 1, 0.4f), new(OpeningWidth, 10, 0.4f));
        AddWater();
        foreach (var side in new[] { -1, 1 })
        {
            mesh.AddToWall(new(Facing.Front, 2.5f, FootHeight: -6, Lean: 0.011f), () => mesh.AddMask(side * PillarX, 9.6f, size: 2.9f));
            mesh.AddToWall(new(Facing.Front, 1, FootHeight: -4.8f, Lean: 0.008f),
                () => mesh.AddFrieze(side * (WallX + 0.8f), 9.6f, width: 6, height: 2, stoneCount: 3));
        }
        mesh.AddCreeper(x: -5, topHeight: LintelHeight + 1, wallZ: 2.75f, width: 4, length: 5);
        mesh.AddCreeper(x: 6, topHeight: LintelHeight + 1, wallZ: 2.75f, width: 3, length: 4);
    }

    private void AddWater()
    {
        const float topHeight = 2.6f, topZ = 0.7f, bottomHeight = -4, bottomZ = 2.8f;
        Color water = 0x7CC4B0, foam = 0xE4F4EA;
        for (var i = -StrandCount / 2; i < StrandCount / 2; i++)
        {
            float left = StrandWidth * i, right = StrandWidth * (i + 1);
            mesh.UseFlatPaint(water.Mix(foam, 0.35f + 0.3f * (i & 1))).AddQuad(
                new(left, topHeight, topZ), new(right, topHeight, topZ),
                new(right, bottomHeight, bottomZ), new(left, bottomHeight, bottomZ));
        }
    }
}
