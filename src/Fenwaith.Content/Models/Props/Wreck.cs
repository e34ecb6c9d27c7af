namespace Fenwaith.Content;

/// <summary>A burnt-out tank that has sunk into the ground, with its turret thrown off. It stands on the origin.</summary>
internal sealed class Wreck(MeshBuilder mesh, Color rustColor)
{
    private static readonly Color _soot = 0x2E2A2C;

    public void AddParts()
    {
        const float sinkDepth = 0.25f, roll = 0.09f;
        mesh.WithTransform(Matrix4x4.CreateRotationZ(roll) * Matrix4x4.CreateTranslation(0, -sinkDepth, 0), AddHull);
        mesh.WithTransform(
            Matrix4x4.CreateRotationZ(0.5f) * Matrix4x4.CreateRotationY(0.8f) * Matrix4x4.CreateTranslation(3.4f, 0.5f, 1.6f),
            AddTurret);
    }

    private void AddHull()
    {
        mesh.WithMirroredCopy(AddTrack);
        mesh.UsePaint(rustColor).AddPlate(startX: -1.5f, endX: 1.5f, chamfer: 0.12f,
            new SidePoint(Z: 2.4f, Y: 0.5f), new(3, 1.1f), new(1.2f, 1.75f), new(-2.7f, 1.75f), new(-2.8f, 0.5f));
        mesh.UsePaint(_soot) // the hole where the turret was
            .AddLathe(new(0, 1.7f, -0.3f), Vector3.UnitY, sideCount: 8, new Ring(Distance: 0, Radius: 0.95f), new(0.1f, 0.85f));
    }

    private void AddTrack() => mesh.UsePaint(_soot).AddPlate(startX: 1.05f, endX: 1.75f, chamfer: 0.08f,
        new SidePoint(2.3f, 0), new(3.1f, 0.75f), new(2.7f, 1.25f), new(-2.7f, 1.25f), new(-3.1f, 0.75f), new(-2.3f, 0));

    private void AddTurret()
    {
        mesh.UsePaint(rustColor.Shade(0.82f));
        mesh.WithUndersides(() => mesh.AddBox(default, new(2.1f, 1, 2.5f), bevel: 0.25f, taper: 0.8f));
        mesh.UsePaint(_soot).AddLathe(new(0, 0, 1.1f), Vector3.UnitZ, sideCount: 6, new Ring(0, 0.17f), new(3.2f, 0.14f)); // barrel
    }
}
