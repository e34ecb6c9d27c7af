namespace Fenwaith.Content;

/// <summary>One half of a stone bridge that runs along z. Its arches face +x, and its other side is at x = 0.</summary>
/// <param name="Width">Width in metres of this half.</param>
internal sealed record HalfBridge(float Length, float Width)
{
    public const float Height = 7; // height in metres of the road above the foot of the bridge
    // By how many metres the deck gets lower towards its ends, so that robots don't stumble over them.
    private const float EndDrop = 0.6f;

    public void AddTo(MeshBuilder mesh)
    {
        const int archCount = 3;
        const float archSpacing = 7.6f;
        AddDeck(mesh);
        for (var i = 0; i < archCount; i++) AddArch(mesh, (i - 1) * archSpacing);
    }

    public void AddDeck(MeshBuilder mesh)
    {
        float halfLength = Length / 2, endHeight = Height - EndDrop;
        mesh.UsePaint(RuinColors.Stone).AddPlate(startX: 0, Width, chamfer: 0.1f,
            new SidePoint(Z: -halfLength, Y: 0), new(halfLength, 0), new(halfLength, endHeight),
            new(halfLength * 0.4f, Height), new(-halfLength * 0.4f, Height), new(-halfLength, endHeight));
    }

    /// <summary>Adds an arch to the side of the solid bridge: a dark opening, and the stones above it.</summary>
    private void AddArch(MeshBuilder mesh, float archZ)
    {
        const int segmentCount = 8;
        const float radius = 3, outerRadius = radius + 0.7f, baseHeight = 2.2f;
        for (var i = 0; i < segmentCount; i++)
        {
            mesh.UseFlatPaint(RuinColors.Dark)
                .AddTriangle(GetOpeningPoint(0, i), GetOpeningPoint(radius, i + 1), GetOpeningPoint(radius, i));
            mesh.UseFlatPaint(RuinColors.PaleStone.Shade(0.98f + 0.06f * (i % 2))).AddQuad(
                GetStonePoint(radius, i), GetStonePoint(radius, i + 1), GetStonePoint(outerRadius, i + 1), GetStonePoint(outerRadius, i));
        }

        Vector3 GetOpeningPoint(float distance, int segmentIndex) => GetPoint(distance, segmentIndex, protrusion: 0.06f);
        Vector3 GetStonePoint(float distance, int segmentIndex) => GetPoint(distance, segmentIndex, protrusion: 0.08f);

        Vector3 GetPoint(float distance, int segmentIndex, float protrusion)
        {
            var angle = segmentIndex * MathF.PI / segmentCount;
            return new(Width + protrusion, baseHeight + MathF.Sin(angle) * distance, archZ - MathF.Cos(angle) * distance);
        }
    }

    /// <summary>Adds the parapet. One convex collider for both would turn the deck into a slope.</summary>
    public void AddParapet(MeshBuilder mesh)
    {
        const float height = 1.3f, gap = 0.6f;
        const int stoneCount = 7;
        for (var i = 1; i < stoneCount - 1; i++) // no stones at the ends, where they would catch vehicles that turn onto the bridge
        {
            var relativeZ = (i + 0.5f) / stoneCount - 0.5f;
            // roughly follows the deck, which slopes near its ends
            var drop = EndDrop * MathF.Max(0, MathF.Abs(relativeZ) * 3.3f - 0.7f);
            var position = new Vector3(Width - 0.7f, Height + height / 2 - drop, relativeZ * Length);
            mesh.UsePaint(RuinColors.ChooseStone(i)).AddBox(position, new(1.2f, height, Length / stoneCount - gap), bevel: 0.12f);
        }
    }
}
