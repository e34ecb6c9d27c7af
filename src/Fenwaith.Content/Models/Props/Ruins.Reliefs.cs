namespace Fenwaith.Content;

// This part builds the carvings in the walls of ruins. X runs along the wall and y up, both in metres.
public static partial class Ruins
{
    /// <summary>Adds a frame with a row of round stones in it.</summary>
    private static void Frieze(MeshBuilder m, float x, float y, float width, float height, int stones)
    {
        const float frame = 0.5f;
        var (wide, high) = (width - frame, height - frame);
        if (m.HasBevels) m.Use(_stone[0]).Panel(x, y, width, height);
        m.Use(_deep).Plate(x, y, wide, high, 0.13f);
        if (!m.HasBevels) return;
        var step = wide / stones;
        m.Use(_faded);
        for (var i = 0; i < stones; i++)
            m.Dot(new(x + (i + 0.5f) * step - wide / 2, y, 0.15f), Vector3.UnitZ,
                0.36f * MathF.Min(high, step), 8);
    }

    /// <summary>Adds a carved mask of the rain god.</summary>
    private static void Mask(MeshBuilder m, float x, float y, float size) =>
        m.At(Matrix4x4.CreateScale(size, size, 1) * Matrix4x4.CreateTranslation(x, y, 0), () =>
        {
            m.Use(_deep).Plate(0, 0, 1, 0.86f);
            m.Use(_faded).Plate(0, 0.32f, 1.12f, 0.16f, 0.1f);
            m.Use(_stone[2]);
            m.Plate(0, -0.02f, 0.16f, 0.44f, 0.14f); // nose
            m.Plate(0, -0.2f, 0.74f, 0.08f, 0.11f);
            foreach (var tooth in new[] { -0.42f, -0.14f, 0.14f, 0.42f }) m.Plate(tooth, -0.32f, 0.12f, 0.14f, 0.1f);
            foreach (var eye in new[] { -0.26f, 0.26f })
            {
                m.Use(_stone[2]).Plate(eye, 0.08f, 0.3f, 0.22f, 0.1f);
                m.Use(_dark).Plate(eye * 0.9f, 0.06f, 0.14f, 0.12f, 0.13f);
            }
        });

    /// <summary>Adds two steps of the pattern that runs along a beam.</summary>
    private static void Steps(MeshBuilder m, float x, float y)
    {
        m.Plate(x, y - 0.3f, 2, 0.4f);
        m.Plate(x, y + 0.15f, 1, 0.5f);
    }
}
