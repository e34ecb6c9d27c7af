namespace Fenwaith.Content;

/// <summary>Builds stone structures of a lost civilisation. Each is centred on the origin and stands at y = 0.</summary>
public static partial class Ruins
{
    private static readonly Color[] _stoneColors = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _vineColor = 0x5F8F45, _redColor = 0xD9603B, _goldColor = 0xF0BE57, _darkColor = 0x2E3A30;
    private static readonly Color _deepStoneColor = _stoneColors[1].Shade(0.74f), _fadedRed = _redColor.Mix(_stoneColors[1], 0.45f);

    /// <summary>Adds plants that hang over an edge, in front of a wall that faces along z.</summary>
    private static void AddCreeper(MeshBuilder mesh, float x, float topHeight, float wallZ, float width, float length)
    {
        const int strandCount = 3;
        for (var i = 0; i < strandCount; i++)
        {
            float left = x + (i - strandCount / 2f) * width / strandCount, right = left + width / strandCount;
            var hangingLength = length * (0.5f + 0.5f * Noise.GetValue(i, (int)(x * 9)));
            var color = _vineColor.Shade(0.9f + 0.12f * i);
            Vector3 start = new(left, topHeight + 0.1f, wallZ + 0.12f), end = new(right, topHeight + 0.1f, wallZ + 0.12f);
            Vector3 fold = (start + end) / 2 - Vector3.UnitZ * 0.1f, tip = new((left + right) / 2, topHeight - hangingLength, wallZ + 0.2f);
            mesh.UsePaint(color.Shade(0.86f), 1).AddTriangle(start, fold, tip);
            mesh.UsePaint(color.Shade(1.1f), 1).AddTriangle(fold, end, tip);
            mesh.UsePaint(color, 1).AddTriangle(end, start, tip); // the back of the plant
            mesh.AddQuad(
                new(left, topHeight + 0.12f, wallZ - 1.1f), new(right, topHeight + 0.12f, wallZ - 1.1f),
                new(right, topHeight + 0.1f, wallZ + 0.14f), new(left, topHeight + 0.1f, wallZ + 0.14f));
        }
    }

    /// <summary>Adds a pillar. With seed 0 it is whole; the higher the seed, the more is broken off.</summary>
    public static void AddPillar(MeshBuilder mesh, int seed)
    {
        const float baseHeight = 1, wholeHeight = 7; // the shaft of a whole pillar ends at this height
        mesh.UsePaint(_stoneColors[seed % 3]);
        mesh.AddBox(new(0, 0.3f, 0), new(2.4f, 1.4f, 2.4f), 0.14f);
        var shaftLength = wholeHeight - baseHeight - seed * 1.5f;
        // The shaft begins on top of the base, because vertices inside the base would be in shadow and darken the shaft. An extra ring
        // below the capital limits the shadow there.
        mesh.AddLathe(new(0, baseHeight, 0), Vector3.UnitY, 8,
            new Vector2(0, 0.88f), new(shaftLength - 0.6f, 0.77f), new(shaftLength, 0.76f));
        if (seed == 0) // capital
        {
            mesh.UsePaint(_redColor).AddBox(new(0, wholeHeight + 0.2f, 0), new(2, 0.4f, 2));
            mesh.UsePaint(_stoneColors[2]).AddBox(new(0, wholeHeight + 0.8f, 0), new(2.6f, 0.9f, 2.6f), 0.16f);
        }
        mesh.AddToWall(0, 0, AddBand, footHeight: 1.9f, isLarge: true);
        mesh.WithTransform(Matrix4x4.CreateTranslation(0.9f, 0.9f, 0.7f), () => Plants.AddTuft(mesh, seed, _vineColor, 5, 0.9f, 0.7f));

        void AddBand() => mesh.UsePaint(_fadedRed).AddLathe(default, Vector3.UnitY, 8, new Vector2(0, 0.93f), new(0.3f, 0.92f));
    }

    /// <summary>Adds a slim carved stone that leans a little.</summary>
    public static void AddStele(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(0.05f), () =>
    {
        const float width = 1.1f;
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 0.2f, 0), new(1.7f, 0.9f, 1.7f), 0.12f); // base
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 2.6f, 0), new(width, 4.2f, width), 0.08f, 0.86f);
        mesh.UsePaint(_redColor).AddBox(new(0, 3.5f, 0), new(width + 0.02f, 0.3f, width + 0.02f)); // painted band
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 5, 0), new(1.2f, 0.7f, 1.2f), 0.1f, 0.5f); // tip
        mesh.UsePaint(_darkColor).AddBox(new(0, 2.2f, 0.52f), new(0.4f, 0.9f, 0.1f)); // niche
    });

    /// <summary>Adds one block of a totem: a face that looks along z. The topmost block has a crown.</summary>
    public static void AddTotemFace(MeshBuilder mesh, int seed)
    {
        const float faceZ = 1.08f;
        mesh.UsePaint(_stoneColors[seed % 3]).AddBox(new(0, 0.8f, 0), new(2.2f, 1.62f, 2.2f), 0.16f);
        mesh.UsePaint(_stoneColors[(seed + 2) % 3]).AddBox(new(0, 0.75f, 1.15f), new(0.5f, 0.7f, 0.4f), 0.08f, 0.7f); // nose
        mesh.UsePaint(_darkColor);
        foreach (var side in new[] { -1, 1 }) mesh.AddBox(new(side * 0.58f, 1, faceZ), new(0.42f, 0.34f, 0.12f)); // eyes
        mesh.UsePaint(seed % 2 == 0 ? _redColor : _goldColor).AddBox(new(0, 0.28f, faceZ), new(1.3f, 0.2f, 0.14f)); // mouth
        if (seed == 3) mesh.UsePaint(_redColor).AddBox(new(0, 1.9f, 0), new(2.5f, 0.6f, 2.5f), 0.2f, 0.7f);
    }

    /// <summary>Adds a column that has fallen and broken into three drums.</summary>
    public static void AddFallenColumn(MeshBuilder mesh)
    {
        const float drumLength = 2.12f, drumSpacing = 2.5f;
        for (var i = 0; i < 3; i++)
            mesh.UsePaint(_stoneColors[i]).AddLathe(new(-3.4f + i * drumSpacing, 0.7f, 0.3f * (i % 2)), new(1, 0, 0.12f * i), 8,
                new Vector2(0, 0.01f), new(0.02f, 0.95f), new(2.1f, 0.9f), new(drumLength, 0.01f));
    }

    /// <summary>Adds one tower of a town gate.</summary>
    public static void AddPylon(MeshBuilder mesh)
    {
        const float width = 5.4f, depth = 4.4f, baseHeight = 1.2f;
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 0.6f, 0), new(width + 1, 3.2f, depth + 1), 0.25f);
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 5.4f, 0), new(width, 8.4f, depth), 0.2f, 0.9f);
        mesh.UsePaint(_redColor).AddBox(new(0, 9.9f, 0), new(5.2f, 0.7f, 4.3f), 0.1f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 10.9f, 0), new(5.8f, 1.4f, 4.8f), 0.3f);
        foreach (var side in new[] { 0, 180 })
        {
            mesh.AddToWall(side, depth / 2, () => AddMask(mesh, 0, 3.7f, 3.2f), footHeight: baseHeight, lean: 0.026f, isLarge: true);
            mesh.AddToWall(side + 90, width / 2, () => AddFrieze(mesh, 0, 3.7f, 3.4f, 1.35f, 3), footHeight: baseHeight, lean: 0.032f,
                isLarge: true);
        }
        AddCreeper(mesh, 0.8f, 11.6f, 2.4f, 3, 5);
    }

    /// <summary>Adds the beam that lies on two gate towers and is broken off at one end.</summary>
    public static void AddLintel(MeshBuilder mesh, float length)
    {
        const float bottom = 11.5f, halfDepth = 1.8f;
        var upperBeamX = -length * 0.12f;
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, bottom + 0.7f, 0), new(length, 1.8f, 2 * halfDepth), 0.25f);
        mesh.UsePaint(_stoneColors[1]).AddBox(new(upperBeamX, bottom + 2.2f, 0), new(length * 0.6f, 1.4f, 2.8f), 0.25f);
        mesh.UseGlow(_goldColor, 0.3f);
        foreach (var sideSign in new[] { -1, 1 }) // golden discs
            mesh.AddLathe(new(upperBeamX, bottom + 2.1f, sideSign * 1.3f), Vector3.UnitZ * sideSign, 10,
                new Vector2(0, 0), new(0, 1.5f), new(0.3f, 1.3f));
        foreach (var side in new[] { 0, 180 }) mesh.AddToWall(side, halfDepth, AddOrnament, isLarge: true);
        foreach (var x in new[] { -0.3f, 0.05f, 0.34f }) AddCreeper(mesh, x * length, bottom + 1.6f, halfDepth, 3.4f, 3.5f);

        void AddOrnament()
        {
            mesh.UsePaint(_fadedRed);
            for (var i = -4; i <= 4; i++) AddStepPattern(mesh, i * length / 9.4f, bottom + 0.6f);
        }
    }

    /// <summary>Adds the lower part of a ruined wall, which is good cover for a vehicle.</summary>
    public static void AddWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.2f, gap = 0.06f, foundationDepth = 1.6f; // the wall reaches into the ground, for slopes
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.6f + 1.7f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - foundationDepth / 2, 0);
            mesh.UsePaint(_stoneColors[(i + seed) % 3]).AddBox(position, new(blockLength - gap, height + foundationDepth, 1.5f), 0.14f);
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(length * 0.3f, 0, 1), () => Plants.AddTuft(mesh, seed, _vineColor, 6, 1, 0.8f));
    }

    /// <summary>Adds a storehouse, 16 m long along x. Half of its roof has fallen in.</summary>
    public static void AddStorehouse(MeshBuilder mesh)
    {
        const float roofHeight = 5.9f, halfLength = 8, halfDepth = 4.5f, wallFoot = 0.7f;
        float[] doorPositions = [-5.6f, -2, 1.6f];
        mesh.UsePaint(_stoneColors[1]).AddBox(default, new(17, 2, 11), 0.3f); // foundation
        mesh.UsePaint(_stoneColors[0]).AddBox(new(-2, 3.2f, 0), new(12, 5, 2 * halfDepth), 0.15f, 0.96f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(6, 2, 0), new(4, 3, 8.6f), 0.15f, 0.96f); // the ruined end
        mesh.UsePaint(_redColor).AddBox(new(-2.2f, roofHeight, 0), new(12.6f, 0.6f, 9.6f), 0.1f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(-2.6f, roofHeight + 0.9f, 0), new(12.4f, 1.2f, 10), 0.3f);
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.UsePaint(_darkColor);
            foreach (var x in doorPositions) mesh.AddBox(new(x, 2.8f, sideSign * 4.36f), new(1.7f, 3.6f, 0.3f));
            mesh.WithTransform(Matrix4x4.CreateRotationY(sideSign > 0 ? 0 : MathF.PI),
                () => AddCreeper(mesh, sideSign * -4.5f, roofHeight + 1.4f, 5, 4, 4));
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(6, 3.4f, 0), () => Plants.AddTuft(mesh, 3, _vineColor, 7, 1.6f, 1.5f));
        mesh.AddToWall(270, halfLength, () => AddFrieze(mesh, 0, 2.8f, 7, 1.9f, 4), footHeight: wallFoot, lean: 0.048f, isLarge: true);
        mesh.AddToWall(90, halfLength, () => AddMask(mesh, 0, 1.45f, 2.3f), footHeight: 0.5f, lean: 0.027f, isLarge: true);
        foreach (var sideSign in new[] { -1, 1 })
            mesh.AddToWall(90 - sideSign * 90, halfDepth, () => AddFadedPaint(sideSign), footHeight: wallFoot, lean: 0.036f);

        // adds faded paint above the doors
        void AddFadedPaint(int sideSign)
        {
            mesh.UsePaint(_fadedRed);
            foreach (var x in doorPositions) mesh.AddRectangle(x * sideSign, 4.3f, 2.4f, 0.4f);
        }
    }

    /// <summary>Adds the stone head of a forgotten king with his helmet, sunk into the ground up to its chin.</summary>
    public static void AddStoneHead(MeshBuilder mesh)
    {
        const float eyeX = 1.3f, faceZ = 2.1f;
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 1.9f, 0), new(4.6f, 5.4f, 2 * faceZ), 0.9f, 0.94f);
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 4.9f, -0.1f), new(5.2f, 2.2f, 4.9f), 0.9f, 0.86f); // helmet
        mesh.AddToWall(180, faceZ, () => AddMask(mesh, 0, 2.9f, 3.2f), footHeight: -0.8f, lean: 0.023f, isLarge: true);
        mesh.UsePaint(_stoneColors[2]);
        mesh.AddBox(new(0, 3.75f, 2.15f), new(4.3f, 0.5f, 0.7f), 0.12f); // brows
        mesh.AddBox(new(0, 2.35f, 2.3f), new(1.5f, 1.5f, 0.9f), 0.2f, 0.5f); // nose
        foreach (var lipHeight in new[] { 0.62f, 1.12f }) mesh.AddBox(new(0, lipHeight, faceZ), new(2.7f, 0.42f, 0.8f), 0.12f);
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.UsePaint(_darkColor).AddBox(new(sideSign * eyeX, 3.1f, 2), new(1.15f, 0.7f, 0.35f));
            mesh.UsePaint(_stoneColors[2]).AddBox(new(sideSign * eyeX, 3.05f, faceZ), new(0.5f, 0.42f, 0.36f));
            mesh.UsePaint(_stoneColors[1]) // ear
                .AddLathe(new(sideSign * 2.1f, 2.5f, 0.3f), new(sideSign, 0, 0), 8, new Vector2(0, 1.05f), new(0.6f, 0.8f));
        }
    }
}
