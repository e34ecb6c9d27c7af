using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>Builds plants. Each is centred on the origin and stands at y = 0.</summary>
public static class Plants
{
    private static readonly Color _barkColor = 0x86694B, _palmBarkColor = 0x9A7B56;

    /// <summary>Adds a cactus with ribbed columns, whose arms grow sideways and then up.</summary>
    public static void AddCactus(MeshBuilder mesh, int seed)
    {
        var up = Vector3.UnitY;
        AddColumn(6, Vector3.UnitX, (default, up, 0.3f), (up * 3, up, 0.33f), (up * 3.4f, up, 0));
        for (var i = 0; i < 2 + seed % 2; i++)
        {
            float angle = seed + i * 2.6f, y = 1.1f + 0.5f * i, topHeight = y + 1.3f - 0.3f * i;
            var direction = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
            AddColumn(4, new(direction.Z, 0, -direction.X), (direction * 0.26f + up * y, direction, 0.13f),
                (direction * 0.66f + up * (y + 0.06f), direction + up, 0.2f),
                (direction * 0.8f + up * (topHeight - 0.2f), up, 0.23f), (direction * 0.8f + up * topHeight, up, 0));
        }

        void AddColumn(int ribCount, Vector3 sideAxis, params (Vector3 Position, Vector3 Direction, float Radius)[] path) =>
            mesh.UsePaint(0x6F8F4E).AddLoft([.. path.Select(section => Enumerable.Range(0, 2 * ribCount).Select(i =>
            {
                var (sin, cos) = MathF.SinCos(i * MathF.PI / ribCount);
                var crossAxis = Vector3.Cross(Vector3.Normalize(section.Direction), sideAxis);
                return section.Position + (sideAxis * cos + crossAxis * sin) * section.Radius * (i % 2 == 0 ? 1.12f : 0.86f);
            }).ToArray())], static (_, i) => i % 2 == 0, hasFirstCap: false);
    }

    /// <summary>Adds grass or a small shrub: pointed leaves around a centre.</summary>
    public static void AddTuft(MeshBuilder mesh, int seed, Color color, int leafCount, float height, float spread)
    {
        var firstVertex = mesh.Vertices.Count;
        if (!mesh.HasBevels) leafCount /= 2;
        for (var i = 0; i < leafCount; i++)
        {
            var angle = i * MathF.Tau / leafCount + Noise.GetValue(i, 0, seed);
            var leafHeight = height * (0.6f + 0.6f * Noise.GetValue(i, 1, seed));
            var direction = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
            var sideOffset = new Vector3(direction.Z, 0, -direction.X) * spread * 0.2f;
            mesh.UsePaint(color.Shade(0.86f + 0.3f * Noise.GetValue(i, 2, seed)));
            Vector3 tip = direction * spread + Vector3.UnitY * leafHeight, leafBase = direction * 0.05f,
                widestPoint = direction * spread * 0.42f + Vector3.UnitY * leafHeight * 0.62f;
            mesh.AddTriangle(leafBase, widestPoint - sideOffset, widestPoint + sideOffset);
            mesh.AddTriangle(leafBase, widestPoint + sideOffset, widestPoint - sideOffset);
            mesh.AddTriangle(widestPoint - sideOffset, tip, widestPoint + sideOffset);
            mesh.AddTriangle(widestPoint - sideOffset, widestPoint + sideOffset, tip);
        }
        MakeTranslucent(mesh, firstVertex, Vector3.Zero, 0, spread * 0.2f);
    }

    /// <summary>
    /// Makes leaves translucent: they are lit almost like the ground, whichever way they face. The effect increases from the centre of the
    /// plant to its edge.
    /// </summary>
    /// <param name="opaqueRadius">Leaves up to this distance in metres from the centre are opaque.</param>
    /// <param name="translucentRadius">Leaves beyond this distance in metres from the centre are fully translucent.</param>
    /// <param name="lightColor">Colour of translucent leaves.</param>
    private static void MakeTranslucent(
        MeshBuilder mesh, int firstVertex, Vector3 centre, float opaqueRadius, float translucentRadius, Color? lightColor = null)
    {
        centre = Vector3.Transform(centre, mesh.Transform);
        if (lightColor is { } color) mesh.Repaint(firstVertex, vertex => vertex.Color.Mix(color, GetTranslucency(vertex)));
        foreach (ref var vertex in CollectionsMarshal.AsSpan(mesh.Vertices)[firstVertex..])
        {
            var translucency = GetTranslucency(vertex);
            vertex.Normal = Vector3.Normalize(vertex.Normal * (1 - 0.5f * translucency) + Vector3.UnitY * translucency);
        }

        float GetTranslucency(in Vertex vertex) =>
            Noise.SmoothStep(opaqueRadius, translucentRadius,
                Vector2.Distance(new(vertex.Position.X, vertex.Position.Z), new(centre.X, centre.Z)));
    }

    /// <summary>Adds a trunk or a branch. Its sides differ a little in colour, so that they are visible in the shade too.</summary>
    private static void AddWood(MeshBuilder mesh, Color barkColor, Vector3 origin, Vector3 axis, int sideCount, params Vector2[] profile)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(barkColor).AddLathe(origin, axis, sideCount, profile);
        mesh.Repaint(firstVertex, vertex => barkColor.Shade(1 + 0.16f * vertex.Normal.Z));
    }

    /// <summary>
    /// Adds triangles between two rings of points. The rings can have different numbers of points, or a single point for a tip.
    /// </summary>
    private static void JoinRings(MeshBuilder mesh, Vector3[] lowerRing, Vector3[] upperRing, Func<int, Color> getColor)
    {
        for (int i = 0, k = 0; i + k < lowerRing.Length + upperRing.Length;)
        {
            mesh.UsePaint(getColor(i + k), 1);
            var (lowerPoint, upperPoint) = (lowerRing[i % lowerRing.Length], upperRing[k % upperRing.Length]);
            if ((i + 1) * upperRing.Length <= (k + 1) * lowerRing.Length)
                mesh.AddTriangle(lowerPoint, lowerRing[++i % lowerRing.Length], upperPoint);
            else mesh.AddTriangle(lowerPoint, upperRing[++k % upperRing.Length], upperPoint);
        }
    }

    /// <summary>Adds a conifer of stacked cones. There is snow on it if a colour for the snow is given.</summary>
    public static void AddFir(MeshBuilder mesh, int seed, Color needleColor, Color? snowColor)
    {
        AddWood(mesh, 0x5C4A3F, new(0, -0.4f, 0), Vector3.UnitY, mesh.HasBevels ? 5 : 3, new Vector2(0, 0.32f), new(3, 0));
        var branchCount = mesh.HasBevels ? 5 : 4;
        for (var i = 0; i < 3; i++)
        {
            float y = 0.8f + i * 1.35f, coneRadius = 1.6f - i * 0.42f, offset = (Noise.GetValue(i, 0, seed) - 0.5f) * 0.2f;
            var coneBase = new Vector3(offset, y, -offset);
            var (rim, upperRing) = (CreateRing(mesh.HasBevels ? 2 * branchCount : branchCount, -0.1f, coneRadius),
                CreateRing(branchCount, 0.75f, coneRadius * 0.6f));
            var firstVertex = mesh.Vertices.Count;
            JoinRings(mesh, [coneBase + Vector3.UnitY * 0.85f], rim, _ => needleColor); // the underside of the branches
            MakeTranslucent(mesh, firstVertex, coneBase, 0, 2 * coneRadius);
            JoinRings(mesh, rim, upperRing, k => needleColor.Shade(0.9f + i * 0.07f + 0.08f * (k % 2)));
            JoinRings(mesh, upperRing, [coneBase + Vector3.UnitY * 2.1f], _ => snowColor ?? needleColor);

            // Between two branches, the rim of a cone is higher and closer to the trunk.
            Vector3[] CreateRing(int count, float height, float radius) => [.. Enumerable.Range(0, count).Select(k =>
            {
                var (sin, cos) = MathF.SinCos(-k * MathF.Tau / count - seed - 2 * i);
                var (radiusFactor, lift) = count > branchCount && k % 2 > 0
                    ? (0.8f, 0.16f) : (1, 0.16f * (Noise.GetValue(k, i, seed) - 0.5f));
                return coneBase + new Vector3(sin * radius * radiusFactor, height + lift, cos * radius * radiusFactor);
            })];
        }
    }

    /// <summary>Adds the trunk of a bare tree or a fir, which stops vehicles and shells.</summary>
    public static void AddTrunkCollider(MeshBuilder mesh) =>
        mesh.AddLathe(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 5, new Vector2(0, 0.26f), new(2.3f, 0.13f));

    public static void AddBareTree(MeshBuilder mesh, int seed, Color barkColor)
    {
        AddBranch(new(0, -0.3f, 0), Vector3.Normalize(new(0.1f, 1, 0.05f)), 2.3f, 0.26f, 2);

        void AddBranch(Vector3 origin, Vector3 direction, float length, float branchRadius, int depth)
        {
            var branchColor = barkColor.Shade(0.9f + 0.2f * Noise.GetValue(depth, seed));
            AddWood(mesh, branchColor, origin, direction, 3 + depth, depth switch
            {
                0 => [new(0, branchRadius), new(length, 0)],
                1 => [new(0, branchRadius), new(length, branchRadius * 0.42f)],
                _ => [new(0, branchRadius * 1.7f), new(0.7f, branchRadius * 0.85f), new(length, branchRadius * 0.46f)],
            });
            if (depth == 0) return;
            for (var i = 0; i < 3; i++)
            {
                var angle = Noise.GetValue(i, depth, seed) * 6.3f;
                var branchDirection = Vector3.Normalize(direction + new Vector3(MathF.Sin(angle), 0.25f, MathF.Cos(angle)) * 0.85f);
                if (i < 2)
                    AddBranch(
                        origin + direction * length * (0.72f + 0.24f * i), branchDirection, length * 0.62f, branchRadius * 0.5f, depth - 1);
                else
                    AddBranch(origin + direction * length * 0.56f, branchDirection, length * 0.5f, branchRadius * 0.32f, depth: 0);
            }
        }
    }

    /// <summary>Adds the trunk of a palm, which stops vehicles and shells.</summary>
    public static void AddPalmCollider(MeshBuilder mesh, int seed) =>
        mesh.AddLathe(new(0, -0.3f, 0), GetPalmDirection(seed), 5, new Vector2(0, 0.26f), new(5.4f + seed, 0.17f));

    private static Vector3 GetPalmDirection(int seed) => new(0.045f * (1 + seed), 1, 0.05f);

    public static void AddPalm(MeshBuilder mesh, int seed, Color leafColor, Color youngLeafColor)
    {
        float lean = 0.5f + 0.5f * seed, height = 5.4f + seed;
        Vector2[] trunkProfile = mesh.HasBevels
            ? [new(0, 0.42f), new(1, 0.22f), new(height - 0.7f, 0.16f), new(height, 0.34f)]
            : [new(0, 0.26f), new(height, 0.17f)];
        AddWood(mesh, _palmBarkColor, new(0, -0.3f, 0), GetPalmDirection(seed), mesh.HasBevels ? 5 : 3, trunkProfile);

        var firstVertex = mesh.Vertices.Count;
        var top = new Vector3(0.09f * lean * height, height - 0.35f, 0.05f * height);
        for (var i = 0; i < 7; i++)
        {
            float angle = i * MathF.Tau / 7 + seed, rise = 0.5f - 0.2f * (i % 2);
            var direction = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle));
            var sideOffset = new Vector3(direction.Z, 0, -direction.X) * 0.46f;
            Vector3 leafBend = top + direction * 1.5f + Vector3.UnitY * rise, tip = top + direction * 3.1f - Vector3.UnitY * 0.9f;
            var leafPaint = (i % 2 == 0 ? leafColor : youngLeafColor).Shade(0.95f + 0.1f * Noise.GetValue(i, seed));
            mesh.UsePaint(leafPaint, 1).AddTriangle(top, leafBend + sideOffset, leafBend - sideOffset); // the upper side of the leaf
            mesh.AddTriangle(leafBend - sideOffset, leafBend + sideOffset, tip);
            var ridge = leafBend + Vector3.UnitY * 0.2f;
            (Vector3 Left, Vector3 Right, float Brightness)[] undersides = mesh.HasBevels
                ? [(leafBend - sideOffset, ridge, 0.82f), (ridge, leafBend + sideOffset, 1.1f)]
                : [(leafBend - sideOffset, leafBend + sideOffset, 1)];
            foreach (var (left, right, brightness) in undersides)
            {
                mesh.UsePaint(leafPaint.Shade(brightness), 1).AddTriangle(top, left, right);
                mesh.AddTriangle(left, tip, right);
            }
        }
        MakeTranslucent(mesh, firstVertex, top, opaqueRadius: -2.5f, translucentRadius: 2); // even the centre is slightly translucent
    }

    /// <summary>Adds the trunk of a tall jungle tree, which stops vehicles and shells.</summary>
    public static void AddGiantTreeCollider(MeshBuilder mesh) =>
        mesh.AddLathe(new(0, -0.6f, 0), new(0.04f, 1, 0.02f), 5, new Vector2(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f));

    /// <summary>Adds a tall jungle tree with buttress roots, and flat crowns in several layers, lit from above.</summary>
    public static void AddGiantTree(MeshBuilder mesh, int seed, Color leafColor, Color litColor)
    {
        litColor = litColor.Mix(0xB4C650, 0.25f * (seed % 2)); // some trees are yellower than others
        Vector2[] trunkProfile = mesh.HasBevels
            ? [new(0, 1.5f), new(2.2f, 0.62f), new(7.4f, 0.47f), new(12, 0)]
            : [new(0, 1.5f), new(2.2f, 0.62f), new(11.8f, 0.35f)];
        AddWood(mesh, _barkColor, new(0, -0.6f, 0), new(0.04f, 1, 0.02f), mesh.HasBevels ? 5 : 3, trunkProfile);
        for (var i = 0; i < 3; i++)
        {
            var angle = seed * 2.1f + i * 2.3f;
            var distance = i == 2 ? 0.5f : 2.3f;
            var radius = 4.9f - 0.7f * i + 0.8f * Noise.GetValue(i, seed);
            var crownBase = new Vector3(MathF.Sin(angle) * distance, 7.6f + 1.75f * i, MathF.Cos(angle) * distance);
            if (i < 2) AddBough(mesh, new(0.2f, 5.2f + 1.6f * i, 0.1f), crownBase + new Vector3(0, 0.9f, 0), 0.34f);
            AddCrown(mesh, crownBase, radius, 2.5f, seed + i, leafColor.Mix(litColor, 0.3f * i), litColor.Shade(0.9f + 0.08f * i));
        }
    }

    /// <summary>Adds the trunk of a slim tree, which stops vehicles and shells.</summary>
    public static void AddSlimTreeCollider(MeshBuilder mesh) =>
        mesh.AddLathe(new(0, -0.6f, 0), Vector3.UnitY, 4, new Vector2(0, 0.7f), new(9, 0.3f));

    /// <summary>Adds a slim tree, for the rows of trees at the border of a map.</summary>
    public static void AddSlimTree(MeshBuilder mesh, int seed, Color leafColor, Color litColor)
    {
        Vector2[] trunkProfile = mesh.HasBevels
            ? [new(0, 0.9f), new(1.7f, 0.6f), new(7.2f, 0.38f), new(11, 0)]
            : [new(0, 0.75f), new(12.4f, 0)];
        AddWood(mesh, _barkColor, new(0, -0.6f, 0), Vector3.UnitY, mesh.HasBevels ? 4 : 3, trunkProfile);
        for (var i = 0; i < 2; i++)
        {
            var crownBase = new Vector3(0.9f - 1.8f * i, 7.4f + 2.2f * i, 0.6f * seed - 0.6f);
            AddBough(mesh, new(0, 5.4f + 2 * i, 0), crownBase + new Vector3(crownBase.X, 1, crownBase.Z), 0.26f);
            AddCrown(mesh, crownBase, 4.6f - 1.1f * i, 2.8f, seed + 3 * i, leafColor.Mix(litColor, 0.2f * i),
                litColor.Shade(0.86f + 0.1f * i));
        }
    }

    /// <summary>Adds a branch that leads from the trunk into the leaves.</summary>
    private static void AddBough(MeshBuilder mesh, Vector3 origin, Vector3 end, float radius)
    {
        if (!mesh.HasBevels) return;
        AddWood(mesh, _barkColor, origin, end - origin, 3,
            new Vector2(0, radius), new(0.8f, radius * 0.8f), new(Vector3.Distance(origin, end), 0));
    }

    /// <summary>Adds the leaves and the flower of a water lily.</summary>
    public static void AddWaterLily(MeshBuilder mesh, int seed, Color leafColor, Color flowerColor)
    {
        for (var i = 0; i < 3; i++)
        {
            float angle = i * 2.2f + seed, distance = 0.9f + 0.5f * Noise.GetValue(i, seed);
            var position = new Vector3(MathF.Sin(angle) * distance, 0.06f + 0.01f * i, MathF.Cos(angle) * distance);
            mesh.UsePaint(leafColor.Shade(0.95f + 0.12f * i), 1)
                .AddDisc(position, Vector3.UnitY, 0.6f + 0.35f * Noise.GetValue(i, seed, 2), 6);
        }
        mesh.UsePaint(flowerColor, 1).AddDisc(new(0.1f, 0.2f, 0), Vector3.UnitY, 0.34f, 5);
    }

    /// <summary>
    /// Adds the foliage of a tree: a flat, uneven cushion above a point. Seen from nearby, it has lobes, and an underside that shades the
    /// trunk.
    /// </summary>
    public static void AddCrown(MeshBuilder mesh, Vector3 crownBase, float radius, float height, int seed, Color leafColor, Color litColor)
    {
        var isDetailed = mesh.HasBevels;
        Vector3[] bottomRing = isDetailed ? CreateRing(4, 0, 0.35f) : [crownBase];
        var rimRing = isDetailed ? CreateRing(10, 0.4f, 1, notchFactor: 0.82f) : CreateRing(4, 0.4f, 1);
        var topRing = CreateRing(isDetailed ? 5 : 4, 1, 0.55f);
        var firstVertex = mesh.Vertices.Count;
        JoinRings(mesh, [bottomRing[0]], bottomRing, GetUndersideColor);
        JoinRings(mesh, bottomRing, rimRing, GetUndersideColor);
        MakeTranslucent(mesh, firstVertex, crownBase, 0.3f * radius, (isDetailed ? 1.1f : 1.4f) * radius, litColor);
        JoinRings(mesh, rimRing, topRing, i => leafColor.Mix(litColor, 0.4f + 0.5f * Noise.GetValue(i, seed, 6)));
        JoinRings(mesh, topRing, [topRing[0]], _ => litColor);

        Color GetUndersideColor(int i) =>
            leafColor.Shade(1 + 0.45f * Noise.GetValue(i, seed, 4)).Mix(litColor, 0.5f * Noise.GetValue(i, seed, 5));

        Vector3[] CreateRing(int count, float relativeHeight, float relativeRadius, float notchFactor = 1) =>
            [.. Enumerable.Range(0, count).Select(i =>
        {
            float angle = -i * MathF.Tau / count - seed,
                pointRadius = radius * relativeRadius * (0.88f + 0.3f * Noise.GetValue(i, seed)) * (i % 2 > 0 ? notchFactor : 1);
            var pointHeight = height * (relativeHeight + 0.25f * (Noise.GetValue(i, seed, 3) - 0.5f));
            return crownBase + new Vector3(MathF.Sin(angle) * pointRadius, pointHeight, MathF.Cos(angle) * pointRadius);
        })];
    }

    /// <summary>Adds a fern: broad leaves around a few upright ones.</summary>
    public static void AddFern(MeshBuilder mesh, int seed, Color leafColor, Color youngLeafColor)
    {
        AddTuft(mesh, seed, leafColor, 5, 0.9f, 1.2f);
        mesh.WithTransform(Matrix4x4.CreateRotationY(0.4f), () => AddTuft(mesh, seed + 5, youngLeafColor, 3, 1.3f, 0.62f));
    }
}
