namespace Fenwaith.Content;

/// <summary>Rock, basalt or ice in layers, each narrower than the one below. It stands on the origin.</summary>
/// <param name="Seed">Determines the shape: each seed gives another rock.</param>
public sealed record LayeredRock(int Seed, float Radius, float Height, int LayerCount)
{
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

    /// <summary>Whether layers above the first one have recesses. Small rocks with recesses look like broken boxes.</summary>
    public bool HasRecesses { get; init; } = true;

    public void AddTo(MeshBuilder mesh)
    {
        const float overlap = 0.02f; // by which each layer is sunk into the one below it
        var outline = new Outline(this);
        float bottom = RockOutlines.GetBottomHeight(Radius), bottomRadius = Radius;
        for (var i = 0; i < LayerCount; i++)
        {
            var top = Height * MathF.Pow((i + 1f) / LayerCount, 0.9f);
            var topRadius = Radius * (1 - Taper * (i + 1f) / LayerCount);
            AddLayer(mesh, outline, new(i, bottom, bottomRadius, top, topRadius));
            bottom = top - overlap;
            bottomRadius = topRadius * (0.94f - 0.05f * Noise.GetValue(i, 9, Seed)); // leaves a ledge
        }
    }

    private readonly record struct Layer(int Index, float Bottom, float BottomRadius, float Top, float TopRadius);

    private void AddLayer(MeshBuilder mesh, Outline outline, Layer layer)
    {
        var rings = CreateWall(outline, layer);
        var rimBand = rings.Count - 2; // index of the band between the last two rings of the wall
        rings.Add([.. Enumerable.Repeat(layer.Top * Vector3.UnitY, SideCount)]); // a fan of triangles, which doesn't cover the recesses
        var firstVertex = mesh.Vertices.Count;
        var color = Colors[layer.Index % Colors.Length];
        if (LedgeColor is { } ledgeColor) mesh.UsePaintWithEdges(color, ledgeColor);
        else mesh.UsePaint(color);
        mesh.AddLoft(rings, isEdge: (band, _) => band == rimBand, hasFirstCap: false);
        var isHighest = layer.Index == LayerCount - 1;
        // paints only the flat top; ledges are steeper
        if (isHighest) mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.999f ? TopColor : null);
    }

    /// <summary>Returns the rings of a layer's wall. The last two are the lower and the upper end of its rim.</summary>
    private List<Vector3[]> CreateWall(Outline outline, Layer layer)
    {
        const float rimFraction = 0.12f; // of the layer's height
        var rimBottom = layer.Top - (layer.Top - layer.Bottom) * rimFraction;
        var (rimBottomRadius, rimTopRadius) = (layer.TopRadius * 1.03f, layer.TopRadius * 0.98f);
        var isLowest = layer.Index == 0;
        if (isLowest)
            return
            [
                outline.CreateFootRing(layer.Bottom, layer.BottomRadius * 1.12f),
                outline.CreateFootRing(rimBottom, rimBottomRadius),
                outline.CreateFootRing(layer.Top, rimTopRadius),
            ];
        var bottomRing = outline.CreateUpperRing(layer.Bottom, layer.BottomRadius, variant: layer.Index);
        var rimRing = outline.CreateUpperRing(rimBottom, rimBottomRadius, variant: layer.Index + 1);
        // The lowest ring is hidden in the layer below, so it is dark. An extra ring right above the ledge keeps the rest of the wall from
        // getting darker too.
        Vector3[] ledgeRing = [.. bottomRing.Zip(rimRing, static (lower, upper) => Vector3.Lerp(lower, upper, 0.1f))];
        return [bottomRing, ledgeRing, rimRing, outline.CreateUpperRing(layer.Top, rimTopRadius, variant: layer.Index + 1)];
    }

    /// <summary>Creates the rings of a rock from its foot up. None of them is wider than the foot.</summary>
    private sealed class Outline(LayeredRock rock)
    {
        /// <summary>Variant of the rings of the lowest layer. Those of the layers above follow.</summary>
        private const int FootVariant = 20;

        /// <summary>Radii of the last foot ring in each direction. They limit all rings above it.</summary>
        private readonly float[] _maxRadii = [.. Enumerable.Repeat(float.MaxValue, rock.SideCount)];

        /// <summary>Returns a ring of the lowest layer, which vehicles touch. Create these rings first.</summary>
        public Vector3[] CreateFootRing(float y, float radius)
        {
            for (var i = 0; i < rock.SideCount; i++) _maxRadii[i] = GetPointRadius(i, radius, FootVariant);
            return RockOutlines.FillConcavities(CreateRing(y, radius, FootVariant));
        }

        /// <summary>Returns a ring of one of the layers above the lowest one.</summary>
        /// <param name="variant">Rings with the same number have the same outline.</param>
        public Vector3[] CreateUpperRing(float y, float radius, int variant)
        {
            var ring = CreateRing(y, radius, FootVariant + variant);
            return rock.HasRecesses ? ring : RockOutlines.FillConcavities(ring);
        }

        private Vector3[] CreateRing(float y, float radius, int variant) => [.. Enumerable.Range(0, rock.SideCount).Select(i =>
        {
            var angle = (i + 0.35f * (Noise.GetValue(i, 7, rock.Seed) - 0.5f)) * MathF.Tau / rock.SideCount;
            var pointRadius = GetPointRadius(i, radius, variant);
            return new Vector3(MathF.Sin(angle) * pointRadius, y, MathF.Cos(angle) * pointRadius);
        })];

        private float GetPointRadius(int i, float radius, int variant)
        {
            var shape = rock.Roughness * (Noise.GetValue(i, 0, rock.Seed) - 0.5f) * 1.6f; // the same for all rings
            var unevenness = rock.Roughness * 0.35f * (Noise.GetValue(i, variant, rock.Seed) - 0.5f);
            return MathF.Min(radius * (1 + shape + unevenness), _maxRadii[i]);
        }
    }
}
