/*
 * Builds a ruin from a foundation, a tall roofed part from x = -8 to 4 and a low, roofless end
 * from x = 4 to 8. AddParts adds these boxes first and then fits doors, plants and ornaments to
 * them. Positions and leans of the details are plain numbers that follow from the boxes in
 * AddWallsAndRoof, so both must change together.
 */
namespace Fenwaith.Content;

/// <summary>A storehouse on the origin, 16 m long along x. Half of its roof has fallen in.</summary>
internal sealed class Storehouse(MeshBuilder mesh)
{
    private const float RoofHeight = 5.9f, HalfLength = 8, HalfDepth = 4.5f, WallFoot = 0.7f;

    private static readonly ImmutableArray<float> _doorPositions = [-5.6f, -2, 1.6f];

    public void AddParts()
    {
        AddWallsAndRoof();
        foreach (var side in new[] { -1, 1 })
        {
            mesh.UsePaint(RuinColors.Dark);
            foreach (var x in _doorPositions) mesh.AddBox(new(x, 2.8f, side * 4.36f), new(1.7f, 3.6f, 0.3f));
            // The half turn also flips x, and the factor side cancels that: both creepers hang at
            // x = -4.5, from the edge of the upper roof.
            mesh.WithTransform(Matrix4x4.CreateRotationY(side > 0 ? 0 : MathF.PI),
                () => mesh.AddCreeper(x: side * -4.5f, topHeight: RoofHeight + 1.4f, wallZ: 5, width: 4, length: 4));
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(6, 3.4f, 0),
            () => SmallPlants.AddTuft(mesh, seed: 3, RuinColors.Vine, leafCount: 7, height: 1.6f, spread: 1.5f));
        // Lean is the inward slope per metre of height. Here the taper of 0.96 moves the wall in
        // by 6 * 0.04 = 0.24 over 5 m, which gives 0.048.
        mesh.AddToWall(new(Facing.Left, HalfLength, WallFoot, Lean: 0.048f),
            () => mesh.AddFrieze(0, 2.8f, width: 7, height: 1.9f, stoneCount: 4));
        mesh.AddToWall(new(Facing.Right, HalfLength, FootHeight: 0.5f, Lean: 0.027f), () => mesh.AddMask(0, 1.45f, size: 2.3f));
        foreach (var side in new[] { -1, 1 })
            mesh.AddSmallPartsToWall(
                new(side < 0 ? Facing.Back : Facing.Front, HalfDepth, WallFoot, Lean: 0.036f), () => AddFadedPaint(side));
    }

    private void AddWallsAndRoof()
    {
        mesh.UsePaint(RuinColors.DarkStone).AddBox(default, new(17, 2, 11), bevel: 0.3f); // foundation
        mesh.UsePaint(RuinColors.Stone).AddBox(new(-2, 3.2f, 0), new(12, 5, 2 * HalfDepth), bevel: 0.15f, taper: 0.96f);
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(6, 2, 0), new(4, 3, 8.6f), bevel: 0.15f, taper: 0.96f); // the ruined end
        mesh.UsePaint(RuinColors.Red).AddBox(new(-2.2f, RoofHeight, 0), new(12.6f, 0.6f, 9.6f), bevel: 0.1f);
        mesh.UsePaint(RuinColors.PaleStone).AddBox(new(-2.6f, RoofHeight + 0.9f, 0), new(12.4f, 1.2f, 10), bevel: 0.3f);
    }

    private void AddFadedPaint(int side)
    {
        mesh.UsePaint(RuinColors.FadedRed);
        // Along the back wall x runs the other way, so side mirrors the positions to keep the
        // paint in line with the doors.
        foreach (var x in _doorPositions) mesh.AddRectangle(x * side, 4.3f, width: 2.4f, height: 0.4f);
    }
}
