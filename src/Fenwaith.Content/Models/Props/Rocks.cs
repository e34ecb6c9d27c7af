namespace Fenwaith.Content;

/// <summary>Builds rocks. Each is centred on the origin and stands at y = 0.</summary>
public static class Rocks
{
    /// <summary>
    /// Adds rock that has weathered in layers: uneven rings, narrower above each ledge. Mesas, pillars, basalt and ice only differ in
    /// colours and proportions.
    /// </summary>
    /// <param name="hasBays">Whether layers above the first one have recesses. Small rocks with recesses look like broken boxes.</param>
    public static void Layers(
        MeshBuilder m, int seed, float radius, float height, int layers, float taper, float rough,
        Color[] colors, Color top, int sides = 9, Color? ledges = null, bool hasBays = true)
    {
        const int lowest = 20; // seed of the outline that all rings of the first layer share
        float low = GetBottomHeight(radius), r0 = radius;
        float[] reach = [.. Enumerable.Repeat(float.MaxValue, sides)];
        for (var l = 0; l < layers; l++)
        {
            float high = height * MathF.Pow((l + 1f) / layers, 0.9f),
                r1 = radius * (1 - taper * (l + 1f) / layers);
            var (ledge, wobble) = l == 0 ? (1.12f, lowest) : (1, lowest + l + 1);
            m.Use(colors[l % colors.Length]);
            if (ledges is { } snow) m.Edge = snow;
            Vector3[] foot = Ring(low, r0 * ledge, lowest + l),
                rim = Ring(high - (high - low) * 0.12f, r1 * 1.03f, wobble);
            // The foot of a layer is slightly inside the layer below, and therefore dark. An extra ring ends the dark part right above the
            // ledge.
            Vector3[][] above = l == 0
                ? []
                : [[.. foot.Zip(rim, static (from, to) => Vector3.Lerp(from, to, 0.1f))]];
            Vector3[][] rings =
            [
                foot,
                .. above,
                rim,
                Ring(high, r1 * 0.98f, wobble),
                // the top: triangles around its centre, which don't cover recesses
                [.. Enumerable.Repeat(high * Vector3.UnitY, sides)],
            ];
            var start = m.Vertices.Count;
            m.Loft(rings, (band, _) => band == above.Length + 1, hasFirstCap: false);
            // only the top is this flat; ledges are steeper
            if (l == layers - 1) m.Repaint(start, corner => corner.Normal.Y > 0.999f ? top : null);
            low = high - 0.02f;
            r0 = r1 * (0.94f - 0.05f * Noise.At(l, 9, seed));
        }

        Vector3[] Ring(float y, float r, int wobble)
        {
            var ring = new Vector3[sides];
            for (var i = 0; i < sides; i++)
            {
                var a = (i + 0.35f * (Noise.At(i, 7, seed) - 0.5f)) * MathF.Tau / sides;
                var k = MathF.Min(Far(i, r, wobble), reach[i]); // no ring may stick out over the foot
                if (wobble == lowest) reach[i] = k;
                ring[i] = new(MathF.Sin(a) * k, y, MathF.Cos(a) * k);
            }
            return hasBays && wobble != lowest ? ring : FillConcavities(ring);
        }

        float Far(int i, float r, int wobble)
        {
            var outline = rough * (Noise.At(i, 0, seed) - 0.5f) * 1.6f;
            var unevenness = rough * 0.35f * (Noise.At(i, wobble, seed) - 0.5f);
            return r * (1 + outline + unevenness);
        }
    }

    /// <summary>
    /// Moves the corners of recesses outwards, until the outline is convex. The collider is a convex hull, and the visible rock has to
    /// reach it everywhere.
    /// </summary>
    private static Vector3[] FillConcavities(Vector3[] ring)
    {
        return [.. ring.Select((corner, i) =>
        {
            var farthest = 1f;
            for (var before = 1; before < ring.Length / 2; before++)
                for (var after = 1; before + after < ring.Length / 2f; after++)
                    farthest = MathF.Max(farthest, GetScaleToLine(corner, Corner(i - before), Corner(i + after)));
            return corner * new Vector3(farthest, 1, farthest);
        })];

        Vector3 Corner(int i) => ring[(i + ring.Length) % ring.Length];
    }

    /// <summary>
    /// Returns the factor by which a corner has to move away from the centre to lie on the line between two other points.
    /// </summary>
    private static float GetScaleToLine(Vector3 corner, Vector3 from, Vector3 to)
    {
        var line = to - from;
        return (line.X * from.Z - line.Z * from.X) / (line.X * corner.Z - line.Z * corner.X);
    }

    /// <summary>
    /// Returns the height of a rock's lower end. It is deep enough to reach the ground all around, even on a slope, because vehicles get
    /// stuck below rocks that hang in the air.
    /// </summary>
    private static float GetBottomHeight(float radius) => -1.5f - 0.6f * radius;

    /// <summary>
    /// Adds a mountain of irregular triangles. Steep triangles show rock; flat and high ones show the snow, sand or ash on it.
    /// </summary>
    public static void Mountain(
        MeshBuilder m, int seed, float radius, float height,
        Color[] rock, Color settled, float settledFrom = 0.62f, int sides = 11)
    {
        const int rings = 6, filled = 2;
        Vector3[][] points = [.. Enumerable.Range(0, rings + 1).Select(Ring)];
        // none of these corners may lean out over the edge below it, because a black gap would be visible
        for (var i = 0; i < sides; i++)
        {
            var inwards = MathF.Min(GetScaleToLine(points[filled][i], Point(filled - 1, i + sides - 1),
                Point(filled - 1, i)), 1);
            points[filled][i] *= new Vector3(inwards, 1, inwards);
        }
        for (var ring = 0; ring < rings; ring++)
            for (var i = 0; i < sides; i++)
            {
                Vector3 a = Point(ring, i), b = Point(ring, i + 1), c = Point(ring + 1, i), d = Point(ring + 1, i + 1);
                if (ring % 2 == 0)
                {
                    Facet(a, c, b);
                    Facet(b, c, d);
                }
                else
                {
                    Facet(a, d, b);
                    Facet(a, c, d);
                }
            }

        Vector3 Point(int ring, int i) => points[ring][i % sides];

        Vector3[] Ring(int ring)
        {
            var t = ring / (float)rings;
            var lean = new Vector3(Noise.At(1, 1, seed) - 0.5f, 0, Noise.At(2, 1, seed) - 0.5f) * radius * 0.7f * t;
            Vector3[] around = [.. Enumerable.Range(0, sides).Select(i => Upright(ring, i, t))];
            if (ring <= filled) around = FillConcavities(around);
            return [.. around.Select(corner => corner + lean)];
        }

        Vector3 Upright(int ring, int i, float t)
        {
            var k = MathF.Pow(1 - t, 1.25f);
            var angle = (i + 0.5f * (ring % 2) + 0.5f * (Noise.At(i, ring, seed) - 0.5f)) * MathF.Tau / sides;
            var ridge = 1 + 0.5f * (Noise.At(i / 2, 40, seed) - 0.5f);
            var r = radius * k * ridge * (0.86f + 0.28f * Noise.At(i, ring + 10, seed));
            var y = ring switch
            {
                0 => GetBottomHeight(radius),
                rings => height,
                _ => height * (t + 0.09f * (Noise.At(i, ring + 20, seed) - 0.5f)),
            };
            return new Vector3(MathF.Sin(angle) * r, y, MathF.Cos(angle) * r);
        }

        void Facet(Vector3 a, Vector3 b, Vector3 c)
        {
            // the limit is tiny, because heaps are built one metre wide and enlarged later
            if (Vector3.Cross(c - a, b - a).LengthSquared() < 1e-10f) return;
            var n = Vector3.Normalize(Vector3.Cross(c - a, b - a));
            float high = (a.Y + b.Y + c.Y) / 3 / height, chance = Noise.At((int)(a.X * 7 + b.Z * 3), (int)(c.Y * 11), seed);
            var covered = n.Y * 0.7f + high * 0.75f + 0.25f * (chance - 0.5f) > settledFrom;
            m.Use(covered ? settled : rock[(int)(chance * 0.999f * rock.Length)], 1);
            m.Triangle(a, b, c);
        }
    }

    public static void Boulder(MeshBuilder m, int seed, Color color, Color top)
    {
        var start = m.Vertices.Count;
        m.Use(color, 1);
        m.Ball(new(0, 0.35f, 0), new(1, 0.8f, 0.85f), 1, Lump);
        // the upper faces are bleached, dusty or covered with snow
        m.Repaint(start, corner => corner.Normal.Y > 0.55f ? top : null);

        float Lump(Vector3 way) =>
            1 + 0.34f * (Noise.At((int)(way.X * 50), (int)(way.Y * 50 + way.Z * 77), seed) - 0.5f);
    }

    /// <summary>Adds a rock for vehicles to take cover behind. At scale 1, it is about 2.5 metres wide and 0.6 metres high.</summary>
    public static void CoverRock(MeshBuilder m, int seed, Color[] colors, Color top, Color? ledges = null)
    {
        Layers(m, seed, 1, 0.62f, 2, 0.42f, 0.75f, colors, top, 7, ledges, hasBays: false);
        var beside = Matrix4x4.CreateScale(0.45f, 0.5f, 0.45f) * Matrix4x4.CreateTranslation(0.95f, 0, 0.5f - 0.4f * (seed % 3));
        m.At(beside, () => Layers(m, seed + 5, 1, 0.7f, 1, 0.45f, 0.7f, colors, top, 6, ledges));
    }

    /// <summary>Adds six-sided columns of cooled lava, which are highest in the middle.</summary>
    /// <param name="fall">How much lower the outermost columns are, from 0 to 1.</param>
    public static void Columns(
        MeshBuilder m, int seed, Color color, Color top, int rings = 2, float height = 5, float fall = 0.8f)
    {
        for (var q = -rings; q <= rings; q++)
            for (var r = -rings; r <= rings; r++)
            {
                if (Math.Abs(q + r) > rings) continue;
                var far = MathF.Max(Math.Abs(q), MathF.Max(Math.Abs(r), Math.Abs(q + r))) / (rings + 0.5f);
                var h = height * (1 - far * fall) * (0.75f + 0.5f * Noise.At(q + 9, r + 9, seed));
                var side = color.Shade(0.86f + 0.28f * Noise.At(q + 9, r + 9, seed + 1));
                m.Use(top, 1);
                var at = new Vector3((q + r * 0.5f) * 1.04f, 0, r * 0.9f);
                m.Lathe(at, Vector3.UnitY, 6, ring => ring == 0 ? side : null,
                    new(-1, 0.6f), new(h - 0.12f, 0.6f), new(h, 0.5f));
            }
    }

    /// <summary>Adds a glowing crack: a zigzag of thin quads just above the ground.</summary>
    public static void Crack(MeshBuilder m, int seed, Color color)
    {
        Vector3 at = new(-3, 0, 0);
        for (var i = 0; i < 6; i++)
        {
            var next = at + new Vector3(0.8f + 0.5f * Noise.At(i, 1, seed), 0, (Noise.At(i, 2, seed) - 0.5f) * 2.2f);
            float here = HalfWidth(i + 0.2f), there = HalfWidth(MathF.Min(i + 1.2f, 6.2f));
            m.UseGlow(color, 0.85f);
            m.Quad(Beside(at, -here), Beside(next, -there),
                Beside(next, there), Beside(at, here));
            at = next;
        }

        static float HalfWidth(float along) => 0.17f * MathF.Sin(MathF.PI * along / 6.2f);
        static Vector3 Beside(Vector3 at, float way) => at + new Vector3(0, 0.05f, way);
    }

    /// <summary>Adds a small volcanic cone with fire in its crater.</summary>
    public static void Vent(MeshBuilder m, int seed, Color[] colors, Color lava)
    {
        Layers(m, seed, 1, 0.85f, 3, 0.62f, 0.3f, colors, lava, 9);
        m.UseGlow(lava, 0.95f);
        m.Lathe(new(0, 0.86f, 0), Vector3.UnitY, 7, new Vector2(-0.1f, 0.3f), new(0.03f, 0.24f));
    }

    /// <summary>Adds lava that flows over a cliff. It falls along z, and the foot of the cliff is at the origin.</summary>
    public static void LavaFall(MeshBuilder m, Color[] colors, Color top, Color lava, Color hot)
    {
        const int strands = 4;
        const float back = -34, foot = -5, ledge = 9.5f, high = 19;
        m.Use(colors[0]);
        m.Loft([Ring(foot, 17, 6), Ring(ledge - 1, 14, 1), Ring(ledge, 13, 0)],
            static (band, _) => band == 1, hasFirstCap: false);
        m.Use(colors[1]);
        m.Loft([Ring(ledge, 12, -1), Ring(high - 1, 10, -4), Ring(high, 9, -5)],
            static (band, _) => band == 1, hasFirstCap: false);
        m.Repaint(0, corner => corner.Normal.Y > 0.9f ? top : null);

        (float Z, float Y, float HalfWidth)[] steps =
            [(back, high + 0.3f, 4), (-4.4f, high + 0.3f, 4.5f), (1.5f, ledge, 5.5f), (7.4f, foot, 8)];
        for (var step = 0; step + 1 < steps.Length; step++)
            for (var strand = 0; strand < strands; strand++)
            {
                m.UseGlow(lava.Mix(hot, 0.45f * (strand % 2) + 0.4f * Noise.At(step, strand)), 0.9f);
                m.Quad(On(step, strand + 1), On(step + 1, strand + 1), On(step + 1, strand),
                    On(step, strand));
            }
        m.UseGlow(lava, 0.7f);
        m.BothSides(() => // the edges of the lava reach into the rock
        {
            for (var step = 0; step + 1 < steps.Length; step++)
                m.Quad(Within(step), Within(step + 1), On(step + 1, strands),
                    On(step, strands));
        });

        Vector3 Within(int step) => On(step, strands) - new Vector3(0, 0.6f, step == 0 ? 0 : 6);

        Vector3 On(int step, int strand)
        {
            var (z, y, halfWidth) = steps[step];
            return new((strand * 2f / strands - 1) * halfWidth, y, z);
        }

        static Vector3[] Ring(float y, float half, float front) =>
        [
            new(half, y, back), new(half, y, front - 6), new(half * 0.6f, y, front),
            new(-half * 0.6f, y, front), new(-half, y, front - 6), new(-half, y, back),
        ];
    }
}
