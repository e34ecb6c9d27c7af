namespace Fenwaith.Content;

/// <summary>Small objects that lean against a wall or lie in front of it. Z points away from the wall.</summary>
public static class SmallProps
{
    public static void AddSpareWheel(MeshBuilder mesh) => BuildLeaning(mesh, angle: 0.22f, new(0, 0.46f, 0.24f), () =>
    {
        // The wheel needs a back, because players can see it when the wall in front of the camera turns transparent.
        mesh.WithUndersides(() =>
            mesh.UsePaint(PropColors.Rubber)
                .AddLathe(Vector3.Zero, Vector3.UnitZ, sideCount: 8, new Ring(Distance: -0.14f, Radius: 0.54f), new(0.14f, 0.54f)));
        mesh.UsePaint(0xC9A266).AddDisc(new(0, 0, 0.16f), Vector3.UnitZ, radius: 0.27f, sideCount: 6);
    });

    public static void AddSkis(MeshBuilder mesh)
    {
        foreach (var side in new[] { -1, 1 })
            mesh.WithTransform(Matrix4x4.CreateRotationZ(-0.03f * side), () =>
                BuildLeaning(mesh, angle: 0.16f, new(0.16f * side, 0.8f, 0.2f),
                    () => mesh.UsePaint(0xF0763A).AddBox(default, new(0.15f, 2.1f, 0.05f))));
    }

    public static void AddOffering(MeshBuilder mesh)
    {
        mesh.UsePaint(0xB9744C)
            .AddLathe(new(-0.3f, 0, 0.3f), Vector3.UnitY, sideCount: 5, new Ring(-0.1f, 0.14f), new(0.3f, 0.27f), new(0.62f, 0.13f));
        mesh.UsePaint(0xD9603B).AddLathe(new(0.4f, 0, 0.32f), Vector3.UnitY, sideCount: 5,
            new Ring(-0.05f, 0.12f, 0xC2B491), new(0.16f, 0.32f), new(0.26f, 0.16f));
    }

    public static void AddPickaxe(MeshBuilder mesh) => BuildLeaning(mesh, angle: 0.3f, new(0, 0, 0.4f), () =>
    {
        mesh.UsePaint(0xA9814F).AddBox(new(0, 0.6f, 0), new(0.08f, 1.4f, 0.08f));
        mesh.UsePaint(0x9AA0AA).AddBox(new(0, 1.25f, 0), new(0.95f, 0.12f, 0.1f));
    });

    public static void AddFireplace(MeshBuilder mesh)
    {
        mesh.UseFlatPaint(0x2E2A2C).AddLathe(Vector3.Zero, Vector3.UnitY, sideCount: 7, new Ring(-0.1f, 1.05f), new(0.1f, 0.3f));
        for (var i = 0; i < 3; i++)
            mesh.WithTransform(Matrix4x4.CreateRotationY(i * 2.2f), () =>
                BuildLeaning(mesh, angle: -0.28f, new(0, 0.16f, 0.34f),
                    () => mesh.UsePaint(0x6E4C36).AddBox(default, new(0.16f, 0.15f, 0.9f))));
    }

    /// <param name="angle">Angle by which the object leans towards the wall, in radians.</param>
    private static void BuildLeaning(MeshBuilder mesh, float angle, Vector3 position, Action build) =>
        mesh.WithTransform(Matrix4x4.CreateRotationX(-angle) * Matrix4x4.CreateTranslation(position), build);
}
