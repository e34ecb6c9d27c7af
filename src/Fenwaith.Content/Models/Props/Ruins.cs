namespace Fenwaith.Content;

/// <summary>Builds stone structures of a lost civilisation. Each is centred on the origin and stands at y = 0.</summary>
public static partial class Ruins
{
    private static readonly Color[] _stoneColors = [0xC2B491, 0xAFA07F, 0xCDBF9B];
    private static readonly Color _vineColor = 0x5F8F45, _redColor = 0xD9603B, _goldColor = 0xF0BE57, _darkColor = 0x2E3A30;
    private static readonly Color _deepStoneColor = _stoneColors[1].Shade(0.74f), _fadedRed = _redColor.Mix(_stoneColors[1], 0.45f);

    /// <summary>
    /// Adds a stepped pyramid with a house on top and a golden sun on its roof. The stairs are separate props with their own colliders, so
    /// that vehicles can drive into the corners between the stairs and the pyramid.
    /// </summary>
    public static void AddTemple(MeshBuilder mesh, int stepCount, float width, float stepHeight, float stepInset)
    {
        const float stairsHalfWidth = 5.5f;
        float topHeight = stepCount * stepHeight, topWidth = width - 2 * stepInset * stepCount;
        for (var i = 0; i < stepCount; i++)
        {
            float stepWidth = width - 2 * stepInset * i, bottomOffset = i == 0 ? -2 : 0; // the lowest step reaches into the ground
            mesh.UsePaint(_stoneColors[i % 3].Shade(0.97f));
            mesh.AddBox(new(0, (i * stepHeight + bottomOffset + (i + 1) * stepHeight) / 2, 0),
                new(stepWidth, stepHeight - bottomOffset, stepWidth), 0.5f, 0.985f);
        }
        for (var side = 0; side < 4; side++)
            mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () =>
            {
                if (stepCount > 2) mesh.AddToWall(0, width / 2, AddFriezes, footHeight: -2, lean: 0.068f, isLarge: true);
                for (var i = 0; i < stepCount - 1; i++) // plants hang over the edges
                {
                    var x = (Noise.GetValue(i, side) - 0.5f) * (width - 2 * stepInset * i) * 0.8f;
                    if (MathF.Abs(x) < stairsHalfWidth) continue;
                    AddCreeper(mesh, x, (i + 1) * stepHeight, width / 2 - stepInset * i, 2.4f + 2.2f * Noise.GetValue(i, side, 2),
                        stepHeight * 0.85f);
                }
            });
        AddHouse(mesh, topHeight, topWidth * 0.62f);

        void AddFriezes()
        {
            var freeWidth = width / 2 - stairsHalfWidth;
            foreach (var sideSign in new[] { -1, 1 })
                AddFrieze(mesh, sideSign * (stairsHalfWidth + freeWidth / 2), 4.2f, freeWidth - 4, 2.2f, 6);
        }
    }

    /// <summary>Adds the stairs on two opposite sides of a temple. The measurements have to match those of the temple.</summary>
    public static void AddStairs(MeshBuilder mesh, int stepCount, float width, float stepHeight, float stepInset)
    {
        var edgeDistance = width / 2 - stepInset * (stepCount - 1);
        foreach (var angle in new[] { 0, MathF.PI })
            mesh.WithTransform(Matrix4x4.CreateRotationY(angle),
                () => AddStaircase(mesh, width / 2, edgeDistance, edgeDistance - stepInset * 0.4f, stepCount * stepHeight, 8));
    }

    /// <param name="edgeDistance">Distance from the centre of the temple to its topmost step.</param>
    private static void AddStaircase(
        MeshBuilder mesh, float footDistance, float edgeDistance, float headDistance, float topHeight, float width)
    {
        const int treadCount = 12;
        const float railWidth = 0.8f, bevel = 0.65f;
        // the steps end at the rails: vertices inside the rails would be in shadow, and would darken the steps
        float startDistance = footDistance + 3, halfWidth = width / 2 - railWidth;
        for (var i = 0; i < treadCount; i++)
        {
            mesh.UsePaint(_stoneColors[2].Shade(i % 2 == 0 ? 1.04f : 0.9f), 1);
            mesh.AddQuad(GetPoint(-halfWidth, i), GetPoint(-halfWidth, i + 1), GetPoint(halfWidth, i + 1), GetPoint(halfWidth, i));
        }
        mesh.UsePaint(_stoneColors[1]);
        foreach (var sideSign in new[] { -1, 1 })
            mesh.AddPlate(sideSign * width / 2 - railWidth, sideSign * width / 2 + railWidth, 0.15f,
                new(startDistance + 0.4f, -1), new(startDistance + 0.4f, 0.9f), new(headDistance, topHeight + 0.9f), new(headDistance, -1));

        Vector3 GetPoint(float x, int treadIndex)
        {
            var progress = (float)treadIndex / treadCount;
            // the first step begins below the ground, so that no gap shows on slopes
            var y = treadIndex == 0 ? -1 : float.Lerp(0.3f, topHeight + 0.05f, progress);
            return new(x, y, float.Lerp(startDistance, edgeDistance - bevel, progress));
        }
    }

    private static void AddHouse(MeshBuilder mesh, float floorHeight, float width)
    {
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, floorHeight + 2.6f, 0), new(width, 5.2f, width), 0.3f, 0.96f);
        mesh.UsePaint(_darkColor);
        for (var side = 0; side < 4; side++) mesh.WithTransform(Matrix4x4.CreateRotationY(side * MathF.PI / 2), AddDoor);
        mesh.UsePaint(_redColor).AddBox(new(0, floorHeight + 5.7f, 0), new(width * 1.16f, 1.1f, width * 1.16f), 0.35f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, floorHeight + 7.4f, 0), new(width * 0.3f, 2.6f, width * 0.8f), 0.2f, 0.9f);
        mesh.UseGlow(_goldColor, 0.35f).AddLathe(new(-0.5f, floorHeight + 11, 0), Vector3.UnitX, 12,
            new Vector2(0, 0.01f), new(0.05f, 2.9f), new(0.95f, 2.9f), new(1, 0.01f));
        for (var i = 0; i < 8; i++)
            mesh.WithTransform(Matrix4x4.CreateRotationX(i * MathF.PI / 4) * Matrix4x4.CreateTranslation(0, floorHeight + 11, 0), AddRay);

        void AddDoor() => mesh.AddBox(new(0, floorHeight + 1.9f, width / 2 - 0.1f), new(width * 0.3f, 3.8f, 0.3f));
        void AddRay() => mesh.AddBox(new(0, 3.7f, 0), new(0.5f, 1.3f, 0.9f), taper: 0.2f);
    }

    /// <summary>Adds plants that hang over an edge, in front of a wall that faces along z.</summary>
    private static void AddCreeper(MeshBuilder mesh, float x, float topHeight, float wallZ, float width, float length)
    {
        for (var i = 0; i < 3; i++)
        {
            float left = x + (i - 1.5f) * width / 3, right = left + width / 3;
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
        mesh.UsePaint(_stoneColors[seed % 3]);
        mesh.AddBox(new(0, 0.3f, 0), new(2.4f, 1.4f, 2.4f), 0.14f);
        var height = 6 - seed * 1.5f;
        // The shaft begins on top of the base, because vertices inside the base would be in shadow and darken the shaft. An extra ring
        // below the capital limits the shadow there.
        mesh.AddLathe(new(0, 1, 0), Vector3.UnitY, 8, new Vector2(0, 0.88f), new(height - 0.6f, 0.77f), new(height, 0.76f));
        if (seed == 0)
        {
            mesh.UsePaint(_redColor).AddBox(new(0, 7.2f, 0), new(2, 0.4f, 2));
            mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 7.8f, 0), new(2.6f, 0.9f, 2.6f), 0.16f);
        }
        mesh.AddToWall(0, 0, AddBand, footHeight: 1.9f, isLarge: true);
        mesh.UsePaint(_vineColor)
            .WithTransform(Matrix4x4.CreateTranslation(0.9f, 0.9f, 0.7f), () => Plants.AddTuft(mesh, seed, _vineColor, 5, 0.9f, 0.7f));

        void AddBand() => mesh.UsePaint(_fadedRed).AddLathe(default, Vector3.UnitY, 8, new Vector2(0, 0.93f), new(0.3f, 0.92f));
    }

    /// <summary>Adds a slim carved stone that leans a little.</summary>
    public static void AddStele(MeshBuilder mesh) => mesh.WithTransform(Matrix4x4.CreateRotationZ(0.05f), () =>
    {
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 0.2f, 0), new(1.7f, 0.9f, 1.7f), 0.12f);
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 2.6f, 0), new(1.1f, 4.2f, 1.1f), 0.08f, 0.86f);
        mesh.UsePaint(_redColor).AddBox(new(0, 3.5f, 0), new(1.12f, 0.3f, 1.12f));
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 5, 0), new(1.2f, 0.7f, 1.2f), 0.1f, 0.5f);
        mesh.UsePaint(_darkColor).AddBox(new(0, 2.2f, 0.52f), new(0.4f, 0.9f, 0.1f));
    });

    /// <summary>Adds one block of a totem: a face that looks along z. The topmost block has a crown.</summary>
    public static void AddTotemFace(MeshBuilder mesh, int seed)
    {
        mesh.UsePaint(_stoneColors[seed % 3]).AddBox(new(0, 0.8f, 0), new(2.2f, 1.62f, 2.2f), 0.16f);
        mesh.UsePaint(_stoneColors[(seed + 2) % 3]).AddBox(new(0, 0.75f, 1.15f), new(0.5f, 0.7f, 0.4f), 0.08f, 0.7f);
        foreach (var side in new[] { -1, 1 }) mesh.UsePaint(_darkColor).AddBox(new(side * 0.58f, 1, 1.08f), new(0.42f, 0.34f, 0.12f));
        mesh.UsePaint(seed % 2 == 0 ? _redColor : _goldColor).AddBox(new(0, 0.28f, 1.08f), new(1.3f, 0.2f, 0.14f));
        if (seed == 3) mesh.UsePaint(_redColor).AddBox(new(0, 1.9f, 0), new(2.5f, 0.6f, 2.5f), 0.2f, 0.7f);
    }

    /// <summary>Adds a column that has fallen and broken into three drums.</summary>
    public static void AddFallenColumn(MeshBuilder mesh)
    {
        for (var i = 0; i < 3; i++)
            mesh.UsePaint(_stoneColors[i]).AddLathe(new(-3.4f + i * 2.5f, 0.7f, 0.3f * (i % 2)), new(1, 0, 0.12f * i), 8,
                new Vector2(0, 0.01f), new(0.02f, 0.95f), new(2.1f, 0.9f), new(2.12f, 0.01f));
    }

    /// <summary>Adds one tower of a town gate.</summary>
    public static void AddPylon(MeshBuilder mesh)
    {
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 0.6f, 0), new(6.4f, 3.2f, 5.4f), 0.25f);
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 5.4f, 0), new(5.4f, 8.4f, 4.4f), 0.2f, 0.9f);
        mesh.UsePaint(_redColor).AddBox(new(0, 9.9f, 0), new(5.2f, 0.7f, 4.3f), 0.1f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 10.9f, 0), new(5.8f, 1.4f, 4.8f), 0.3f);
        foreach (var side in new[] { 0, 180 })
        {
            mesh.AddToWall(side, 2.2f, () => AddMask(mesh, 0, 3.7f, 3.2f), footHeight: 1.2f, lean: 0.026f, isLarge: true);
            mesh.AddToWall(side + 90, 2.7f, () => AddFrieze(mesh, 0, 3.7f, 3.4f, 1.35f, 3), footHeight: 1.2f, lean: 0.032f, isLarge: true);
        }
        AddCreeper(mesh, 0.8f, 11.6f, 2.4f, 3, 5);
    }

    /// <summary>Adds the beam that lies on two gate towers and is broken off at one end.</summary>
    public static void AddLintel(MeshBuilder mesh, float length)
    {
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, 12.2f, 0), new(length, 1.8f, 3.6f), 0.25f);
        mesh.UsePaint(_stoneColors[1]).AddBox(new(-length * 0.12f, 13.7f, 0), new(length * 0.6f, 1.4f, 2.8f), 0.25f);
        foreach (var sideSign in new[] { -1, 1 })
            mesh.UseGlow(_goldColor, 0.3f).AddLathe(new(-length * 0.12f, 13.6f, sideSign * 1.3f), Vector3.UnitZ * sideSign, 10,
                new Vector2(0, 0), new(0, 1.5f), new(0.3f, 1.3f));
        foreach (var side in new[] { 0, 180 })
            mesh.AddToWall(side, 1.8f, () =>
            {
                mesh.UsePaint(_fadedRed);
                for (var i = -4; i <= 4; i++) AddStepPattern(mesh, i * length / 9.4f, 12.1f);
            }, isLarge: true);
        foreach (var x in new[] { -0.3f, 0.05f, 0.34f }) AddCreeper(mesh, x * length, 13.1f, 1.8f, 3.4f, 3.5f);
    }

    /// <summary>Adds the lower part of a ruined wall, which is good cover for a vehicle.</summary>
    public static void AddWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.2f;
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.6f + 1.7f * Noise.GetValue(i, 1, seed);
            // reaches into the ground, so that no gap shows on slopes
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - 0.8f, 0);
            mesh.UsePaint(_stoneColors[(i + seed) % 3]).AddBox(position, new(blockLength - 0.06f, height + 1.6f, 1.5f), 0.14f);
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(length * 0.3f, 0, 1), () => Plants.AddTuft(mesh, seed, _vineColor, 6, 1, 0.8f));
    }

    /// <summary>Adds a storehouse, 16 m long along x. Half of its roof has fallen in.</summary>
    public static void AddStorehouse(MeshBuilder mesh)
    {
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 0, 0), new(17, 2, 11), 0.3f);
        mesh.UsePaint(_stoneColors[0]).AddBox(new(-2, 3.2f, 0), new(12, 5, 9), 0.15f, 0.96f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(6, 2, 0), new(4, 3, 8.6f), 0.15f, 0.96f);
        mesh.UsePaint(_redColor).AddBox(new(-2.2f, 5.9f, 0), new(12.6f, 0.6f, 9.6f), 0.1f);
        mesh.UsePaint(_stoneColors[2]).AddBox(new(-2.6f, 6.8f, 0), new(12.4f, 1.2f, 10), 0.3f);
        mesh.UsePaint(_darkColor);
        foreach (var sideSign in new[] { -1, 1 })
        {
            foreach (var x in new[] { -5.6f, -2, 1.6f }) mesh.AddBox(new(x, 2.8f, sideSign * 4.36f), new(1.7f, 3.6f, 0.3f));
            mesh.WithTransform(Matrix4x4.CreateRotationY(sideSign > 0 ? 0 : MathF.PI),
                () => AddCreeper(mesh, sideSign * -4.5f, 7.3f, 5, 4, 4));
            mesh.UsePaint(_darkColor);
        }
        mesh.WithTransform(Matrix4x4.CreateTranslation(6, 3.4f, 0), () => Plants.AddTuft(mesh, 3, _vineColor, 7, 1.6f, 1.5f));
        mesh.AddToWall(270, 8, () => AddFrieze(mesh, 0, 2.8f, 7, 1.9f, 4), footHeight: 0.7f, lean: 0.048f, isLarge: true);
        mesh.AddToWall(90, 8, () => AddMask(mesh, 0, 1.45f, 2.3f), footHeight: 0.5f, lean: 0.027f, isLarge: true);
        foreach (var sideSign in new[] { -1, 1 })
            mesh.AddToWall(90 - sideSign * 90, 4.5f, () => // faded paint above the doors
            {
                mesh.UsePaint(_fadedRed);
                foreach (var x in new[] { -5.6f, -2, 1.6f }) mesh.AddRectangle(x * sideSign, 4.3f, 2.4f, 0.4f);
            }, footHeight: 0.7f, lean: 0.036f);
    }

    /// <summary>Adds the stone head of a forgotten king with his helmet, sunk into the ground up to its chin.</summary>
    public static void AddStoneHead(MeshBuilder mesh)
    {
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, 1.9f, 0), new(4.6f, 5.4f, 4.2f), 0.9f, 0.94f);
        mesh.UsePaint(_stoneColors[1]).AddBox(new(0, 4.9f, -0.1f), new(5.2f, 2.2f, 4.9f), 0.9f, 0.86f); // helmet
        mesh.AddToWall(180, 2.1f, () => AddMask(mesh, 0, 2.9f, 3.2f), footHeight: -0.8f, lean: 0.023f, isLarge: true);
        mesh.UsePaint(_stoneColors[2]);
        mesh.AddBox(new(0, 3.75f, 2.15f), new(4.3f, 0.5f, 0.7f), 0.12f);
        mesh.AddBox(new(0, 2.35f, 2.3f), new(1.5f, 1.5f, 0.9f), 0.2f, 0.5f);
        foreach (var lipHeight in new[] { 0.62f, 1.12f }) mesh.AddBox(new(0, lipHeight, 2.1f), new(2.7f, 0.42f, 0.8f), 0.12f);
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.UsePaint(_darkColor).AddBox(new(sideSign * 1.3f, 3.1f, 2), new(1.15f, 0.7f, 0.35f));
            mesh.UsePaint(_stoneColors[2]).AddBox(new(sideSign * 1.3f, 3.05f, 2.1f), new(0.5f, 0.42f, 0.36f));
            mesh.UsePaint(_stoneColors[1])
                .AddLathe(new(sideSign * 2.1f, 2.5f, 0.3f), new(sideSign, 0, 0), 8, new Vector2(0, 1.05f), new(0.6f, 0.8f));
        }
    }
}
