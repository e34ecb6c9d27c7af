namespace Fenwaith.Content;

// This part builds the aqueduct, the water gate and the bridges.
public static partial class Ruins
{
    /// <summary>Adds one pier of the aqueduct, with half an arch to each side along z.</summary>
    public static void Pier(MeshBuilder m, float height, float span, bool isWhole)
    {
        PierCollider(m, height);
        for (var side = 0; side < 360; side += 90)
            m.OnWall(side, 1.28f, () =>
            {
                m.Use(_stone[1].Shade(0.6f));
                for (var joint = 1.9f; joint < height - 3; joint += 2.1f) m.Plate(0, joint, 2.3f, 0.1f);
            }, foot: 1.4f, lean: 0.007f);
        if (!isWhole) return;
        m.Use(_stone[0]);
        foreach (var s in new[] { -1, 1 })
            m.Slab(-1.1f, 1.1f, 0.1f,
                new(s * 1.2f, height + 0.6f), new(s * 1.2f, height - 3.4f), new(s * 1.9f, height - 1.5f),
                new(s * span / 2, height - 0.4f), new(s * span / 2, height + 0.6f));
        m.Use(_stone[2]).Box(new(0, height + 1, 0), new(2.9f, 0.9f, span), 0.15f);
        m.At(Matrix4x4.CreateRotationY(MathF.PI / 2), () => Creeper(m, 1.5f, height + 1.4f, 1.45f, 3, 3));
    }

    public static void PierCollider(MeshBuilder m, float height)
    {
        m.Use(_stone[1]).Box(new(0, 0.3f, 0), new(3.6f, 2.2f, 3.6f), 0.2f);
        // The pier starts on top of its base, because the part inside the base would be dark.
        m.Use(_stone[0]).Box(new(0, height / 2 + 0.95f, 0), new(2.6f, height - 0.9f, 2.6f), 0.1f, 0.94f);
    }

    /// <summary>Adds a gate in a wall that faces along z, with water running out of its dark opening.</summary>
    public static void WaterGate(MeshBuilder m)
    {
        foreach (var s in new[] { -1, 1 })
        {
            m.Use(_stone[0]).Box(new(s * 7, 1, 0), new(4, 14, 5), 0.3f, 0.94f);
            // Side walls, so that no vehicle gets stuck between the bank and the gate.
            m.Use(_stone[1]).Box(new(s * 13, 1.2f, -1.2f), new(9, 12, 4.4f), 0.3f, 0.96f);
        }
        m.Use(_stone[2]).Box(new(0, 7, 0), new(18.6f, 2.4f, 5.4f), 0.3f);
        m.Use(_red).Box(new(0, 8.5f, 0), new(19.4f, 0.7f, 6), 0.2f);
        m.Use(_dark).Box(new(0, 1, 0.4f), new(10.4f, 10, 0.4f));
        for (var i = -4; i < 4; i++) // the water that falls out of the gate, from pillar to pillar
        {
            m.Use(((Color)0x7CC4B0).Mix(0xE4F4EA, 0.35f + 0.3f * (i & 1)), 1);
            m.Quad(new(1.3f * i, 2.6f, 0.7f), new(1.3f * (i + 1), 2.6f, 0.7f), new(1.3f * (i + 1), -4, 2.8f),
                new(1.3f * i, -4, 2.8f));
        }
        foreach (var s in new[] { -1, 1 })
        {
            m.OnWall(0, 2.5f, () => Mask(m, s * 7, 9.6f, 2.9f), foot: -6, lean: 0.011f, isLarge: true);
            m.OnWall(0, 1, () => Frieze(m, s * 13.8f, 9.6f, 6, 2, 3), foot: -4.8f, lean: 0.008f, isLarge: true);
        }
        Creeper(m, -5, 8, 2.75f, 4, 5);
        Creeper(m, 6, 8, 2.75f, 3, 4);
    }

    /// <summary>Height in metres of the road on a bridge, above the foot of the bridge.</summary>
    public const float BridgeHeight = 7;

    /// <summary>
    /// Metres by which the sides of a bridge are lower at its ends. This keeps them level with the road, because robots stumble over kerbs.
    /// </summary>
    private const float BridgeDrop = 0.6f;

    /// <summary>Adds one half of a bridge that runs along z. Its arches face towards +x.</summary>
    public static void HalfBridge(MeshBuilder m, float length, float thickness)
    {
        const int arches = 3, bows = 8;
        const float radius = 3, apart = 7.6f, foot = 2.2f;
        HalfBridgeCollider(m, length, thickness);
        for (var i = 0; i < arches; i++)
        {
            for (var k = 0; k < bows; k++)
            {
                m.Use(_dark, 1).Triangle(On(0, k, 0.06f), On(radius, k + 1, 0.06f), On(radius, k, 0.06f));
                m.Use(_stone[2].Shade(0.98f + 0.06f * (k % 2)), 1);
                m.Quad(On(radius, k, 0.08f), On(radius, k + 1, 0.08f), On(radius + 0.7f, k + 1, 0.08f),
                    On(radius + 0.7f, k, 0.08f));
            }

            Vector3 On(float away, int bow, float ahead)
            {
                var angle = bow * MathF.PI / bows;
                return new(thickness + ahead, foot + MathF.Sin(angle) * away,
                    (i - 1) * apart - MathF.Cos(angle) * away);
            }
        }
    }

    /// <summary>Adds the solid deck of half a bridge.</summary>
    public static void HalfBridgeCollider(MeshBuilder m, float length, float thickness)
    {
        float half = length / 2, ends = BridgeHeight - BridgeDrop;
        m.Use(_stone[0]).Slab(0, thickness, 0.1f,
            new(-half, 0), new(half, 0), new(half, ends),
            new(half * 0.4f, BridgeHeight), new(-half * 0.4f, BridgeHeight), new(-half, ends));
    }

    /// <summary>Adds the parapet of half a bridge. It is a prop of its own, because one convex hull around both would be a slope.</summary>
    public static void Parapet(MeshBuilder m, float length, float thickness)
    {
        const float high = 1.3f;
        const int stones = 7;
        for (var i = 1; i < stones - 1; i++) // no stones at the ends, where they would catch vehicles that turn onto the bridge
        {
            float along = (i + 0.5f) / stones - 0.5f, fall = BridgeDrop * MathF.Max(0, MathF.Abs(along) * 3.3f - 0.7f);
            var at = new Vector3(thickness - 0.7f, BridgeHeight + high / 2 - fall, along * length);
            m.Use(_stone[i % 3]).Box(at, new(1.2f, high, length / stones - 0.6f), 0.12f);
        }
    }
}
