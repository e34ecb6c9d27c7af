namespace Fenwaith.Content;

/// <summary>
/// Rock that has weathered in layers: uneven rings, narrower above each ledge. Mesas, pillars, basalt and ice only differ in colours and
/// proportions. It is centred on the origin and stands at y = 0.
/// </summary>
/// <param name="Seed">Determines the shape: each seed gives another rock.</param>
/// <param name="Radius">Average radius at the foot, in metres.</param>
public sealed record LayeredRock(int Seed, float Radius, float Height, int LayerCount)
{
    /// <summary>The seed of the outline that all rings of the lowest layer share.</summary>
    private const int FootOutline = 20;

    /// <summary>Colours of the layers, from bottom to top. They repeat if there are more layers.</summary>
    public required Color[] Colors { get; init; }
    public required Color TopColor { get; init; }

    /// <summary>Colour of the edges of the ledges. By default, they are a little brighter than the layer.</summary>
    public Color? LedgeColor { get; init; }

    /// <summary>How much narrower the rock is at the top, from 0 to 1.</summary>
    public float Taper { get; init; } = 0.34f;

    /// <summary>How irregular the outline is. At 0, the rock is round.</summary>
    public float Roughness { get; init; } = 0.42f;

    public int SideCount { get; init; } = 9;

    /// <summary>
    /// Whether layers above the first one have recesses. Small rocks with recesses look like broken boxes.
    /// </summary>
    public bool HasBays { get; init; } = true;

    /// <summary>
    /// Returns the height of a rock's lower end. It is deep enough to reach the ground all around, even on a slope, because vehicles get
    /// stuck below rocks that hang in the air.
    /// </summary>
    internal static float GetBottomHeight(float radius) => -1.5f - 0.6f * radius;

    public void AddTo(MeshBuilder mesh)
    {
        var outline = new Outline(this);
        float lowerHeight = GetBottomHeight(Radius), lowerRadius = Radius;
        for (var layer = 0; layer < LayerCount; layer++)
        {
            var upperHeight = Height * MathF.Pow((layer + 1f) / LayerCount, 0.9f);
            var upperRadius = Radius * (1 - Taper * (layer + 1f) / LayerCount);
            var rings = CreateRings(outline, layer, lowerHeight, lowerRadius, upperHeight, upperRadius);
            AddLayer(mesh, layer, rings);
            lowerHeight = upperHeight - 0.02f;
            lowerRadius = upperRadius * (0.94f - 0.05f * Noise.GetValue(layer, 9, Seed));
        }
    }

    /// <summary>Returns the rings of a layer. The last three are the two ends of its rim, and the middle of its top.</summary>
    private Vector3[][] CreateRings(
        Outline outline, int layer, float lowerHeight, float lowerRadius, float upperHeight, float upperRadius)
    {
        const float rimFraction = 0.12f; // of the layer's height
        var (footWidening, rimOutline) = layer == 0 ? (1.12f, FootOutline) : (1, FootOutline + layer + 1);
        var bottomRing = outline.CreateRing(lowerHeight, lowerRadius * footWidening, FootOutline + layer);
        var rimRing = outline.CreateRing(upperHeight - (upperHeight - lowerHeight) * rimFraction, upperRadius * 1.03f, rimOutline);
        var topRing = outline.CreateRing(upperHeight, upperRadius * 0.98f, rimOutline);
        // the top is a fan of triangles around the centre, which doesn't cover the recesses
        Vector3[] centreRing = [.. Enumerable.Repeat(upperHeight * Vector3.UnitY, SideCount)];
        if (layer == 0) return [bottomRing, rimRing, topRing, centreRing];
        // The lowest ring of a layer is hidden in the layer below, so it is dark. An extra ring right above the ledge keeps the rest of the
        // wall from getting darker too.
        Vector3[] ledgeRing = [.. bottomRing.Zip(rimRing, static (lower, upper) => Vector3.Lerp(lower, upper, 0.1f))];
        return [bottomRing, ledgeRing, rimRing, topRing, centreRing];
    }

    private void AddLayer(MeshBuilder mesh, int layer, Vector3[][] rings)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(Colors[layer % Colors.Length]);
        if (LedgeColor is { } ledgeColor) mesh.EdgeColor = ledgeColor;
        mesh.AddLoft(rings, isEdge: (band, _) => band == rings.Length - 3, hasFirstCap: false);
        // paints only the flat top; ledges are steeper
        if (layer == LayerCount - 1) mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.999f ? TopColor : null);
    }

    /// <summary>Creates the rings of a rock. None of them is wider than its foot.</summary>
    private sealed class Outline(LayeredRock rock)
    {
        private readonly float[] _maxRadii = [.. Enumerable.Repeat(float.MaxValue, rock.SideCount)];

        /// <param name="outlineSeed">Rings with the same seed have the same outline.</param>
        public Vector3[] CreateRing(float y, float radius, int outlineSeed)
        {
            var isFoot = outlineSeed == FootOutline;
            var ring = new Vector3[rock.SideCount];
            for (var i = 0; i < ring.Length; i++)
            {
                var angle = (i + 0.35f * (Noise.GetValue(i, 7, rock.Seed) - 0.5f)) * MathF.Tau / ring.Length;
                var pointRadius = MathF.Min(GetPointRadius(i, radius, outlineSeed), _maxRadii[i]);
                if (isFoot) _maxRadii[i] = pointRadius;
                ring[i] = new(MathF.Sin(angle) * pointRadius, y, MathF.Cos(angle) * pointRadius);
            }
            return rock.HasBays && !isFoot ? ring : RockOutlines.FillConcavities(ring);
        }

        private float GetPointRadius(int i, float radius, int outlineSeed)
        {
            var shape = rock.Roughness * (Noise.GetValue(i, 0, rock.Seed) - 0.5f) * 1.6f;
            var unevenness = rock.Roughness * 0.35f * (Noise.GetValue(i, outlineSeed, rock.Seed) - 0.5f);
            return radius * (1 + shape + unevenness);
        }
    }
}
