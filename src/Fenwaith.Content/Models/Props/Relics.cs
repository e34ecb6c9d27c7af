namespace Fenwaith.Content;

/// <summary>Builds abandoned objects, and the bones of a giant. Each is centred on the origin and stands at y = 0.</summary>
public static class Relics
{
    /// <summary>Adds a burnt-out tank that has sunk into the ground, with its turret thrown off.</summary>
    public static void AddWreck(MeshBuilder mesh, Color rustColor)
    {
        Color sootColor = 0x2E2A2C;
        mesh.WithTransform(Matrix4x4.CreateRotationZ(0.09f) * Matrix4x4.CreateTranslation(0, -0.25f, 0), () =>
        {
            mesh.WithMirroredCopy(() =>
            {
                mesh.UsePaint(sootColor);
                mesh.AddPlate(1.05f, 1.75f, 0.08f,
                    new(2.3f, 0), new(3.1f, 0.75f), new(2.7f, 1.25f), new(-2.7f, 1.25f), new(-3.1f, 0.75f), new(-2.3f, 0));
            });
            mesh.UsePaint(rustColor);
            mesh.AddPlate(-1.5f, 1.5f, 0.12f,
                new(2.4f, 0.5f), new(3, 1.1f), new(1.2f, 1.75f), new(-2.7f, 1.75f), new(-2.8f, 0.5f));
            mesh.UsePaint(sootColor);
            mesh.AddLathe(new(0, 1.7f, -0.3f), Vector3.UnitY, 8, new Vector2(0, 0.95f), new(0.1f, 0.85f)); // the hole where the turret was
        });
        var turretTransform = Matrix4x4.CreateRotationZ(0.5f) * Matrix4x4.CreateRotationY(0.8f)
            * Matrix4x4.CreateTranslation(3.4f, 0.5f, 1.6f);
        mesh.WithTransform(turretTransform, () =>
        {
            mesh.UsePaint(rustColor.Shade(0.82f));
            mesh.WithUndersides(() => mesh.AddBox(default, new(2.1f, 1, 2.5f), 0.25f, 0.8f));
            mesh.UsePaint(sootColor);
            mesh.AddLathe(new(0, 0, 1.1f), Vector3.UnitZ, 6, new Vector2(0, 0.17f), new(3.2f, 0.14f));
        });
    }

    /// <summary>Adds a tent with an open front, and crates beside it.</summary>
    public static void AddTent(MeshBuilder mesh, Color clothColor, Color accentColor)
    {
        const float halfWidth = 2.6f;
        mesh.UsePaint(clothColor);
        mesh.AddPlate(-halfWidth, halfWidth, 0.06f,
            new(2.42f, -0.9f), new(2.1f, 0.7f), new(0, 2.9f), new(-2.1f, 0.7f), new(-2.42f, -0.9f));
        mesh.UsePaint(accentColor);
        mesh.AddPlate(-0.5f, 0.5f, 0.02f,
            new(2.48f, -0.9f), new(2.16f, 0.72f), new(0, 2.98f), new(-2.16f, 0.72f), new(-2.48f, -0.9f));
        mesh.UsePaint(PropColors.Opening);
        foreach (var end in new[] { -1, 1 }) mesh.AddBox(new(end * halfWidth, 0.5f, 0), new(0.08f, 2.3f, 1.76f), taper: 0.42f);
        mesh.UsePaint(0xA9814F);
        mesh.AddBox(new(4, 0.1f, 1.1f), new(1.2f, 1.9f, 1.2f), 0.08f);
        mesh.AddBox(new(3.9f, 0.05f, -0.5f), new(1, 1.7f, 1.3f), 0.08f);
        mesh.AddBox(new(4, 1.4f, 0.9f), new(0.9f, 0.7f, 0.9f), 0.06f);
    }

    /// <summary>Adds half an arch of a giant skeleton's ribs. Two halves form a gate.</summary>
    /// <param name="side">1 for the right half, which carries a piece of the spine; -1 for the left one.</param>
    public static void AddRib(MeshBuilder mesh, int side)
    {
        mesh.UsePaint(0xFBF3E0);
        AddRibArc(mesh, side, 90, mesh.HasBevels ? 7 : 3);
        if (side == 1) mesh.AddBox(new(0, 9.5f, 0), new(1.3f, 1.5f, 2.9f), 0.2f, 0.6f);
    }

    /// <summary>Adds a collider for the lower part of a giant rib. Vehicles can drive through the arch.</summary>
    public static void AddRibCollider(MeshBuilder mesh, int side) => AddRibArc(mesh, side, 30, 2);

    private static void AddRibArc(MeshBuilder mesh, int side, float lastDegrees, int pieceCount)
    {
        const float firstDegrees = -22, archHalfWidth = 7.2f, archHeight = 8, centreHeight = 1.3f, minRadius = 0.24f, extraRadius = 0.42f;
        mesh.AddLoft([.. Enumerable.Range(0, pieceCount + 1).Select(i =>
        {
            var angle = float.DegreesToRadians(float.Lerp(firstDegrees, lastDegrees, (float)i / pieceCount));
            var (sin, cos) = MathF.SinCos(angle);
            var outwardVector = new Vector3(cos * side, sin, 0);
            var position = new Vector3(cos * archHalfWidth * side, centreHeight + sin * archHeight, 0);
            var radius = minRadius + extraRadius * MathF.Pow(MathF.Cos(angle - 0.5f), 2);
            var forwardVector = new Vector3(0, 0, radius);
            return new[] { position + outwardVector * radius, position + forwardVector,
                position - outwardVector * radius, position - forwardVector };
        })]);
    }
}
