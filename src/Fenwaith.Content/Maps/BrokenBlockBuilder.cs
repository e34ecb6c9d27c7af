namespace Fenwaith.Content;

/// <summary>Builds the blocks that have broken off large rocks and buildings.</summary>
/// <param name="canHoldDebris">Whether a block can lie at a position on the map.</param>
internal sealed class BrokenBlockBuilder(
    Ground ground, DebrisSettings settings, DriftBuilder drifts, Func<Vector2, bool> canHoldDebris)
{
    private const int NoiseSeed = 136;

    public void AddBlocks(MeshBuilder mesh, GroundContact contact)
    {
        if (!contact.IsOnLargeProp || contact.IsHidden) return;
        if (settings.FindBrokenStoneColors(contact) is not { } colors) return;
        var seed = (int)(contact.Position.X * 3 + contact.Position.Z * 7); // any number that follows from the position
        var variation = Noise.GetValue(seed, 1, NoiseSeed); // of the blocks' positions and sizes, from 0 to 1
        var scale = 0.8f + 0.35f * variation;
        var outward = contact.OutwardDirection;
        // roughly away from the wall
        var heading = MathF.Atan2(outward.X, outward.Z) + 2 * Noise.GetValue(seed, 2, NoiseSeed) - 1;
        var driftSize = drifts.GetSize(contact);
        var sideOffset = contact.SidewaysDirection * (2 * variation - 1);

        var blockSize = new Vector3(0.68f, 0.95f + 0.5f * driftSize, 0.64f); // high enough to stick out of the drift
        AddBlock(blockSize, contact.Position - 0.25f * outward + sideOffset, tilt: 0.2f);

        var slabSize = new Vector3(1.15f, 0.33f, 0.85f);
        var slabPosition = contact.Position + (1.5f + variation + driftSize) * outward - sideOffset;
        // in a corner, the other wall would hide nearly all of the slab
        if (!contact.IsInCorner && canHoldDebris(slabPosition)) AddBlock(slabSize, slabPosition, tilt: 0);

        void AddBlock(Vector3 size, Vector2 position, float tilt)
        {
            var (x, z) = (position.X, position.Z);
            var shape = Matrix4x4.CreateScale(size * scale) * Matrix4x4.CreateRotationX(tilt);
            var slope = Matrix4x4.CreateFromQuaternion(Rotations.FromTo(Vector3.UnitY, ground.GetNormal(x, z)));
            var place = Matrix4x4.CreateRotationY(heading) * slope * Matrix4x4.CreateTranslation(ground.GetPoint(x, z));
            mesh.WithTransform(shape * place, () => Rocks.AddBrokenBlock(mesh, seed % 3, colors.Stone, colors.Top));
        }
    }
}
