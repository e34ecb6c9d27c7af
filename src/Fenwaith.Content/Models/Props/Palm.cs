namespace Fenwaith.Content;

/// <summary>A palm that is centred on the origin and stands at y = 0.</summary>
/// <param name="Size">From 0 up. Larger palms are higher and lean more.</param>
internal sealed record Palm(int Size)
{
    private static readonly Vector3 _foot = new(0, -0.3f, 0);

    private float Height => 5.4f + Size;
    private Vector3 TrunkDirection => new(0.045f * (1 + Size), 1, 0.05f);

    public void AddCollider(MeshBuilder mesh) => mesh.AddLathe(_foot, TrunkDirection, sideCount: 5, CreateSimpleTrunk());

    /// <summary>Returns the trunk without details. It stops vehicles and shells, and is drawn far away.</summary>
    private Ring[] CreateSimpleTrunk() => [new(Distance: 0, Radius: 0.26f), new(Height, 0.17f)];

    public void AddTo(MeshBuilder mesh, Color leafColor, Color youngLeafColor)
    {
        const int leafCount = 7;
        AddTrunk(mesh);
        var firstVertex = mesh.Vertices.Count;
        var top = TrunkDirection * Height - Vector3.UnitY * 0.35f; // the leaves grow from just below the end of the trunk
        for (var i = 0; i < leafCount; i++)
        {
            var color = (i % 2 == 0 ? leafColor : youngLeafColor).Shade(0.95f + 0.1f * Noise.GetValue(i, Size));
            var rotation = Size; // in radians; makes palms of different sizes differ
            AddLeaf(mesh, top, angle: i * MathF.Tau / leafCount + rotation, rise: 0.5f - 0.2f * (i % 2), color);
        }
        // the negative radius makes even the centre half translucent
        mesh.MakeTranslucent(firstVertex, top, opaqueRadius: -2.5f, translucentRadius: 2);
    }

    private void AddTrunk(MeshBuilder mesh)
    {
        if (mesh.IsDetailed)
            mesh.AddWood(0x9A7B56, _foot, TrunkDirection, sideCount: 5,
                new Ring(Distance: 0, Radius: 0.42f), new(1, 0.22f), new(Height - 0.7f, 0.16f), new(Height, 0.34f));
        else mesh.AddWood(0x9A7B56, _foot, TrunkDirection, sideCount: 3, CreateSimpleTrunk());
    }

    /// <summary>Adds a leaf that rises from the top of the trunk, bends, and hangs down. Its underside is folded.</summary>
    private static void AddLeaf(MeshBuilder mesh, Vector3 top, float angle, float rise, Color color)
    {
        const float halfWidth = 0.46f, foldHeight = 0.2f;
        const float bendDistance = 1.5f, tipDistance = 3.1f, tipDrop = 0.9f; // from the top of the trunk
        var outward = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
        var sideOffset = new Vector3(outward.Z, 0, -outward.X) * halfWidth;
        var bend = top + outward * bendDistance + Vector3.UnitY * rise;
        var tip = top + outward * tipDistance - Vector3.UnitY * tipDrop;
        mesh.UseFlatPaint(color).AddTriangle(top, bend + sideOffset, bend - sideOffset); // the upper side
        mesh.AddTriangle(bend - sideOffset, bend + sideOffset, tip);
        if (mesh.IsDetailed)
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
