namespace Fenwaith.Content;

// This part builds the aqueduct, the water gate and the bridges.
public static partial class Ruins
{
    /// <summary>Height in metres of the road on a bridge, above the foot of the bridge.</summary>
    public const float BridgeHeight = 7;

    /// <summary>Metres by which the sides of a bridge get lower towards its ends. Otherwise, robots would stumble over them.</summary>
    private const float BridgeDrop = 0.6f;

    /// <summary>Height in metres of the wide base of the aqueduct's piers.</summary>
    private const float PierBaseHeight = 1.4f;

    /// <summary>Adds one pier of the aqueduct, with half an arch to each side along z.</summary>
    /// <param name="height">Height in metres at which the channel begins.</param>
    public static void AddPier(MeshBuilder mesh, float height, float span, bool isWhole)
    {
        AddPierCollider(mesh, height);
        for (var degrees = 0; degrees < 360; degrees += 90)
            mesh.AddToWall(degrees, 1.28f, AddJoints, footHeight: PierBaseHeight, lean: 0.007f);
        if (!isWhole) return;
        AddArches();
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, height + 1, 0), new(2.9f, 0.9f, span), 0.15f); // channel
        mesh.WithTransform(Matrix4x4.CreateRotationY(MathF.PI / 2), () => AddCreeper(mesh, 1.5f, height + 1.4f, 1.45f, 3, 3));

        void AddJoints()
        {
            mesh.UsePaint(_stoneColors[1].Shade(0.6f));
            for (var jointHeight = 1.9f; jointHeight < height - 3; jointHeight += 2.1f) mesh.AddRectangle(0, jointHeight, 2.3f, 0.1f);
        }

        void AddArches()
        {
            const float halfWidth = 1.1f, startZ = 1.2f;
            var top = height + 0.6f;
            mesh.UsePaint(_stoneColors[0]);
            foreach (var sideSign in new[] { -1, 1 })
                mesh.AddPlate(-halfWidth, halfWidth, 0.1f,
                    new(sideSign * startZ, top), new(sideSign * startZ, height - 3.4f), new(sideSign * 1.9f, height - 1.5f),
                    new(sideSign * span / 2, height - 0.4f), new(sideSign * span / 2, top));
        }
    }

    public static void AddPierCollider(MeshBuilder mesh, float height)
    {
        const float foundationDepth = 0.8f, baseWidth = 3.6f, width = 2.6f;
        const float totalBaseHeight = PierBaseHeight + foundationDepth;
        mesh.UsePaint(_stoneColors[1])
            .AddBox(new(0, totalBaseHeight / 2 - foundationDepth, 0), new(baseWidth, totalBaseHeight, baseWidth), 0.2f);
        // The pier starts on top of its base. If it started inside, its lower end would be in shadow and darken the whole pier.
        mesh.UsePaint(_stoneColors[0]).AddBox(new(0, height / 2 + 0.95f, 0), new(width, height - 0.9f, width), 0.1f, 0.94f);
    }

    /// <summary>Adds a gate in a wall that faces along z, with water running out of its dark opening.</summary>
    public static void AddWaterGate(MeshBuilder mesh)
    {
        const int strandCount = 8;
        const float strandWidth = 1.3f, openingWidth = strandCount * strandWidth;
        const float pillarX = 7, wallX = 13; // centres of the pillars and of the walls beside them
        const float lintelHeight = 7;
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.UsePaint(_stoneColors[0]).AddBox(new(sideSign * pillarX, 1, 0), new(4, 14, 5), 0.3f, 0.94f);
            // Side walls, so that no vehicle gets stuck between the bank and the gate.
            mesh.UsePaint(_stoneColors[1]).AddBox(new(sideSign * wallX, 1.2f, -1.2f), new(9, 12, 4.4f), 0.3f, 0.96f);
        }
        mesh.UsePaint(_stoneColors[2]).AddBox(new(0, lintelHeight, 0), new(18.6f, 2.4f, 5.4f), 0.3f);
        mesh.UsePaint(_redColor).AddBox(new(0, lintelHeight + 1.5f, 0), new(19.4f, 0.7f, 6), 0.2f);
        mesh.UsePaint(_darkColor).AddBox(new(0, 1, 0.4f), new(openingWidth, 10, 0.4f));
        AddWater();
        foreach (var sideSign in new[] { -1, 1 })
        {
            mesh.AddToWall(0, 2.5f, () => AddMask(mesh, sideSign * pillarX, 9.6f, 2.9f), footHeight: -6, lean: 0.011f, isLarge: true);
            mesh.AddToWall(0, 1, () => AddFrieze(mesh, sideSign * (wallX + 0.8f), 9.6f, 6, 2, 3), footHeight: -4.8f, lean: 0.008f,
                isLarge: true);
        }
        AddCreeper(mesh, -5, lintelHeight + 1, 2.75f, 4, 5);
        AddCreeper(mesh, 6, lintelHeight + 1, 2.75f, 3, 4);

        // adds the water that falls out of the gate, from pillar to pillar
        void AddWater()
        {
            const float topHeight = 2.6f, topZ = 0.7f, bottomHeight = -4, bottomZ = 2.8f;
            for (var i = -strandCount / 2; i < strandCount / 2; i++)
            {
                float left = strandWidth * i, right = strandWidth * (i + 1);
                mesh.UsePaint(((Color)0x7CC4B0).Mix(0xE4F4EA, 0.35f + 0.3f * (i & 1)), 1).AddQuad(
                    new(left, topHeight, topZ), new(right, topHeight, topZ), new(right, bottomHeight, bottomZ),
                    new(left, bottomHeight, bottomZ));
            }
        }
    }

    /// <summary>Adds one half of a bridge that runs along z. Its arches face towards +x.</summary>
    public static void AddHalfBridge(MeshBuilder mesh, float length, float thickness)
    {
        const int archCount = 3, segmentCount = 8;
        const float radius = 3, frameWidth = 0.7f, archSpacing = 7.6f, archBaseHeight = 2.2f;
        AddHalfBridgeCollider(mesh, length, thickness);
        for (var i = 0; i < archCount; i++)
            for (var k = 0; k < segmentCount; k++) AddArchSegment((i - 1) * archSpacing, k);

        // adds a part of the dark opening, and the stone above it
        void AddArchSegment(float archZ, int k)
        {
            mesh.UsePaint(_darkColor, 1).AddTriangle(GetPoint(0, k, 0.06f), GetPoint(radius, k + 1, 0.06f), GetPoint(radius, k, 0.06f));
            mesh.UsePaint(_stoneColors[2].Shade(0.98f + 0.06f * (k % 2)), 1).AddQuad(
                GetPoint(radius, k, 0.08f), GetPoint(radius, k + 1, 0.08f), GetPoint(radius + frameWidth, k + 1, 0.08f),
                GetPoint(radius + frameWidth, k, 0.08f));

            Vector3 GetPoint(float distance, int segmentIndex, float protrusion)
            {
                var angle = segmentIndex * MathF.PI / segmentCount;
                return new(thickness + protrusion, archBaseHeight + MathF.Sin(angle) * distance, archZ - MathF.Cos(angle) * distance);
            }
        }
    }

    /// <summary>Adds the solid deck of half a bridge.</summary>
    public static void AddHalfBridgeCollider(MeshBuilder mesh, float length, float thickness)
    {
        float halfLength = length / 2, endHeight = BridgeHeight - BridgeDrop;
        mesh.UsePaint(_stoneColors[0]).AddPlate(0, thickness, 0.1f,
            new(-halfLength, 0), new(halfLength, 0), new(halfLength, endHeight),
            new(halfLength * 0.4f, BridgeHeight), new(-halfLength * 0.4f, BridgeHeight), new(-halfLength, endHeight));
    }

    /// <summary>
    /// Adds the parapet of half a bridge. It is separate from the deck, because a single convex collider around both would turn the deck
    /// into a slope.
    /// </summary>
    public static void AddParapet(MeshBuilder mesh, float length, float thickness)
    {
        const float height = 1.3f;
        const int stoneCount = 7;
        for (var i = 1; i < stoneCount - 1; i++) // no stones at the ends, where they would catch vehicles that turn onto the bridge
        {
            float relativeZ = (i + 0.5f) / stoneCount - 0.5f, drop = BridgeDrop * MathF.Max(0, MathF.Abs(relativeZ) * 3.3f - 0.7f);
            var position = new Vector3(thickness - 0.7f, BridgeHeight + height / 2 - drop, relativeZ * length);
            mesh.UsePaint(_stoneColors[i % 3]).AddBox(position, new(1.2f, height, length / stoneCount - 0.6f), 0.12f);
        }
    }
}
