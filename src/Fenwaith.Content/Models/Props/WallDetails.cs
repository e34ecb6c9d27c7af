namespace Fenwaith.Content;

/// <summary>
/// Adds details to large walls, such as doors, vents and ladders, for players who stand in front of them. They are too thin to affect
/// wheels and shells, which hit the wall itself. X runs along the wall and y up from its foot, both in metres.
/// </summary>
internal static class WallDetails
{
    private static readonly Color _dark = 0x2B2C31, _glass = 0x2F4254;

    /// <summary>Adds details to a wall.</summary>
    /// <param name="degrees">Direction that the wall faces, in degrees. 0 is along z.</param>
    /// <param name="away">Metres from the centre of the building to the foot of the wall.</param>
    /// <param name="lean">Metres by which the wall leans back for each metre of height.</param>
    /// <param name="isLarge">Whether the details are visible from far away too.</param>
    public static void OnWall(
        this MeshBuilder m, float degrees, float away, Action build, float foot = 0, float lean = 0, bool isLarge = false)
    {
        if (!isLarge && !m.HasBevels) return;
        var place = Matrix4x4.CreateTranslation(0, foot, away) * Matrix4x4.CreateRotationY(float.DegreesToRadians(degrees));
        m.WithThinParts(() => m.At(Matrix4x4.CreateRotationX(-MathF.Atan(lean)) * place, build));
    }

    /// <summary>Adds a flat rectangle in the current colour.</summary>
    public static void Plate(this MeshBuilder m, float x, float y, float width, float height, float ahead = 0.06f)
    {
        var (left, right, low, high) = (x - width / 2, x + width / 2, y - height / 2, y + height / 2);
        m.Quad(new(right, low, ahead), new(left, low, ahead), new(left, high, ahead),
            new(right, high, ahead));
    }

    /// <summary>Adds a board with a bevelled rim that catches the light.</summary>
    public static void Panel(this MeshBuilder m, float x, float y, float width, float height)
    {
        const float thickness = 0.1f;
        if (!m.HasBevels)
        {
            m.Plate(x, y, width, height);
            return;
        }
        m.Loft([Ring(0, 0), Ring(thickness, 0.07f)], static (_, _) => true, hasFirstCap: false);

        Vector3[] Ring(float z, float inset)
        {
            var (w, h) = (width / 2 - inset, height / 2 - inset);
            return [new(x - w, y - h, z), new(x + w, y - h, z), new(x + w, y + h, z),
                new(x - w, y + h, z)];
        }
    }

    /// <summary>Adds a vertical bar that stiffens a wall.</summary>
    public static void Rib(this MeshBuilder m, float x, float low, float high)
    {
        const float half = 0.15f, foot = 0.21f, ahead = 0.12f;
        m.Plate(x, (low + high) / 2, 2 * half, high - low, ahead);
        Side(new(x + foot, 0, 0), new(x + half, 0, ahead));
        Side(new(x - half, 0, ahead), new(x - foot, 0, 0));

        void Side(Vector3 right, Vector3 left)
        {
            var (up, down) = (high * Vector3.UnitY, low * Vector3.UnitY);
            m.Quad(right + down, left + down, left + up, right + up, isEdge: true);
        }
    }

    public static void Window(this MeshBuilder m, float x, float y, float width, float height, Color frame)
    {
        const float rim = 0.26f;
        if (m.HasBevels) m.Use(frame).Plate(x, y, width + rim, height + rim);
        m.Use(_glass).Plate(x, y, width, height, 0.1f);
    }

    /// <summary>Adds a door for people.</summary>
    public static void Door(this MeshBuilder m, float x, float foot, Color frame, Color leaf)
    {
        const float high = 2.3f, wide = 1.2f;
        m.Use(frame).Panel(x, foot + high / 2, wide + 0.4f, high + 0.3f);
        m.Use(leaf).Plate(x, foot + high / 2, wide, high, 0.12f);
        m.Use(_glass).Plate(x, foot + high * 0.74f, wide * 0.6f, 0.5f, 0.14f);
    }

    /// <summary>Adds a vent: slats in front of a dark opening.</summary>
    public static void Vent(this MeshBuilder m, float x, float y, float width, float height, Color slats)
    {
        m.Use(_dark).Plate(x, y, width, height);
        m.Use(slats);
        var count = (int)(height / 0.32f);
        var (left, right, step) = (x - width / 2, x + width / 2, height / count);
        for (var i = 0; i < count; i++)
        {
            var low = y - height / 2 + (i + 0.3f) * step;
            var high = low + 0.5f * step;
            m.Quad(new(right, low, 0.12f), new(left, low, 0.12f), new(left, high, 0.08f), new(right, high, 0.08f));
        }
    }

    public static void Ladder(this MeshBuilder m, float x, float low, float high, Color color)
    {
        const float half = 0.3f, apart = 0.6f;
        m.Use(color);
        foreach (var side in new[] { -half, half })
            m.Plate(x + side, (low + high) / 2, 0.1f, high - low, 0.09f);
        // Rungs are in front of the rails, because they would be too dark behind them.
        for (var y = low + apart / 2; y < high; y += apart) m.Plate(x, y, 2 * half, 0.08f, 0.12f);
    }

    /// <summary>Adds a band of diagonal warning stripes.</summary>
    public static void Stripes(this MeshBuilder m, float x, float y, float width, float height, Color accent)
    {
        const float ahead = 0.1f;
        m.Use(accent).Plate(x, y, width, height);
        m.Use(_dark);
        var (count, low, high) = ((int)(width / height / 1.9f), y - height / 2, y + height / 2);
        var step = width / count;
        for (var i = 0; i < count; i++)
        {
            var left = x - width / 2 + i * step;
            var (middle, right) = (left + step / 2, left + step);
            m.Quad(new(middle, low, ahead), new(left, low, ahead), new(middle, high, ahead),
                new(right, high, ahead));
        }
    }
}
