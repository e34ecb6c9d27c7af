namespace Fenwaith.Content;

/// <summary>A palm, which leans more and is higher the larger its seed is. It is centred on the origin and stands at y = 0.</summary>
internal sealed class Palm(MeshBuilder mesh, int seed)
{
    private static readonly Vector3 _foot = new(0, -0.3f, 0);

    private static float GetHeight(int seed) => 5.4f + seed;
    private static Vector3 GetDirection(int seed) => new(0.045f * (1 + seed), 1, 0.05f);

    /// <summary>Adds the trunk, which stops vehicles and shells.</summary>
    public static void AddCollider(MeshBuilder mesh, int seed) =>
        mesh.AddLathe(_foot, GetDirection(seed), 5, new Ring(0, 0.26f), new(GetHeight(seed), 0.17f));

    public static void AddTo(MeshBuilder mesh, int seed, Color leafColor, Color youngLeafColor)
    {
        const int leafCount = 7;
        var palm = new Palm(mesh, seed);
        palm.AddTrunk();
        var (height, lean, firstVertex) = (GetHeight(seed), 0.5f + 0.5f * seed, mesh.Vertices.Count);
        var top = new Vector3(0.09f * lean * height, height - 0.35f, 0.05f * height);
        for (var i = 0; i < leafCount; i++)
        {
            var color = (i % 2 == 0 ? leafColor : youngLeafColor).Shade(0.95f + 0.1f * Noise.GetValue(i, seed));
            palm.AddLeaf(top, angle: i * MathF.Tau / leafCount + seed, rise: 0.5f - 0.2f * (i % 2), color);
        }
        mesh.MakeTranslucent(firstVertex, top, opaqueRadius: -2.5f, translucentRadius: 2); // even the centre is slightly translucent
    }

    private void AddTrunk()
    {
        var height = GetHeight(seed);
        Ring[] rings = mesh.HasBevels
            ? [new(0, 0.42f), new(1, 0.22f), new(height - 0.7f, 0.16f), new(height, 0.34f)]
            : [new(0, 0.26f), new(height, 0.17f)];
        mesh.AddWood(0x9A7B56, _foot, GetDirection(seed), mesh.HasBevels ? 5 : 3, rings);
    }

    /// <summary>Adds a leaf that rises from the top of the trunk, bends, and hangs down. Its underside is folded.</summary>
    private void AddLeaf(Vector3 top, float angle, float rise, Color color)
    {
        const float halfWidth = 0.46f, foldHeight = 0.2f;
        var outward = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
        var sideOffset = new Vector3(outward.Z, 0, -outward.X) * halfWidth;
        Vector3 bend = top + outward * 1.5f + Vector3.UnitY * rise, tip = top + outward * 3.1f - Vector3.UnitY * 0.9f;
        mesh.UseFlatPaint(color).AddTriangle(top, bend + sideOffset, bend - sideOffset); // the upper side
        mesh.AddTriangle(bend - sideOffset, bend + sideOffset, tip);
        if (mesh.HasBevels)
        {
            var ridge = bend + Vector3.UnitY * foldHeight;
            AddUnderside(bend - sideOffset, ridge, brightness: 0.82f);
            AddUnderside(ridge, bend + sideOffset, brightness: 1.1f);
        }
        else AddUnderside(bend - sideOffset, bend + sideOffset, brightness: 1);

        void AddUnderside(Vector3 left, Vector3 right, float brightness)
        {
            mesh.UseFlatPaint(color.Shade(brightness)).AddTriangle(top, left, right);
            mesh.AddTriangle(left, tip, right);
        }
    }
}
