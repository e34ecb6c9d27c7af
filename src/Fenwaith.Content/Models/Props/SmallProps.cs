namespace Fenwaith.Content;

/// <summary>
/// Builds small objects that people have left at a wall or in front of a tent. Each has only a few triangles. The wall is behind the
/// origin, and z points away from it.
/// </summary>
public static class SmallProps
{
    public static void SpareWheel(MeshBuilder m) => Lean(m, 0.22f, new(0, 0.46f, 0.24f), () =>
    {
        // Walls in front of the camera turn transparent, which makes the back of the wheel visible.
        m.WithUndersides(() =>
            m.Use(0x2B2C31).Lathe(Vector3.Zero, Vector3.UnitZ, 8, new Vector2(-0.14f, 0.54f), new(0.14f, 0.54f)));
        m.Use(0xC9A266).Dot(new(0, 0, 0.16f), Vector3.UnitZ, 0.27f, 6);
    });

    public static void Skis(MeshBuilder m)
    {
        foreach (var side in new[] { -1, 1 })
            m.At(Matrix4x4.CreateRotationZ(-0.03f * side), () =>
                Lean(m, 0.16f, new(0.16f * side, 0.8f, 0.2f), () => m.Use(0xF0763A).Box(default, new(0.15f, 2.1f, 0.05f))));
    }

    /// <summary>Adds a jar, and a bowl with fruit.</summary>
    public static void Offering(MeshBuilder m)
    {
        m.Use(0xB9744C).Lathe(new(-0.3f, 0, 0.3f), Vector3.UnitY, 5, new Vector2(-0.1f, 0.14f), new(0.3f, 0.27f), new(0.62f, 0.13f));
        m.Use(0xD9603B).Lathe(new(0.4f, 0, 0.32f), Vector3.UnitY, 5, ring => ring == 0 ? 0xC2B491 : null,
            new(-0.05f, 0.12f), new(0.16f, 0.32f), new(0.26f, 0.16f));
    }

    public static void Pickaxe(MeshBuilder m) => Lean(m, 0.3f, new(0, 0, 0.4f), () =>
    {
        m.Use(0xA9814F).Box(new(0, 0.6f, 0), new(0.08f, 1.4f, 0.08f));
        m.Use(0x9AA0AA).Box(new(0, 1.25f, 0), new(0.95f, 0.12f, 0.1f));
    });

    /// <summary>Adds three logs on cold ashes.</summary>
    public static void Fireplace(MeshBuilder m)
    {
        m.Use(0x2E2A2C, 1).Lathe(Vector3.Zero, Vector3.UnitY, 7, new Vector2(-0.1f, 1.05f), new(0.1f, 0.3f));
        for (var i = 0; i < 3; i++)
            m.At(Matrix4x4.CreateRotationY(i * 2.2f), () =>
                Lean(m, -0.28f, new(0, 0.16f, 0.34f), () => m.Use(0x6E4C36).Box(default, new(0.16f, 0.15f, 0.9f))));
    }

    /// <param name="back">Angle by which the object leans towards the wall, in radians.</param>
    private static void Lean(MeshBuilder m, float back, Vector3 at, Action build) =>
        m.At(Matrix4x4.CreateRotationX(-back) * Matrix4x4.CreateTranslation(at), build);
}
