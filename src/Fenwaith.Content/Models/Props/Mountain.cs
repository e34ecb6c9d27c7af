namespace Fenwaith.Content;

/// <summary>An uneven mountain or heap. Its steep sides show rock, and the others snow, sand or ash.</summary>
/// <param name="Seed">Determines the shape: each seed gives another mountain.</param>
public sealed record Mountain(int Seed, float Radius, float Height)
{
    private const int RingCount = 6;
    // These rings are at the foot. In front of recesses there, vehicles would hit an invisible wall.
    private const int ConvexRingCount = 2;

    public required Color[] RockColors { get; init; }
    public required Color CoverColor { get; init; }

    /// <summary>The higher this limit, the fewer triangles are covered. From 1.6 on, none are.</summary>
    public float CoverThreshold { get; init; } = 0.62f;
    public int SideCount { get; init; } = 11;

    public void AddTo(MeshBuilder mesh)
    {
        Vector3[][] rings = [.. Enumerable.Range(0, RingCount + 1).Select(CreateRing)];
        // corners can overhang only where the last convex ring ends
        RemoveOverhangs(rings[ConvexRingCount], rings[ConvexRingCount - 1]);
        for (var band = 0; band < RingCount; band++)
            for (var i = 0; i < SideCount; i++)
            {
                var next = (i + 1) % SideCount;
                var (left, right) = (rings[band][i], rings[band][next]);
                var (upperLeft, upperRight) = (rings[band + 1][i], rings[band + 1][next]);
                // the corners of every second ring are shifted by half a side, so the shorter diagonal alternates
                if (band % 2 == 0)
                {
                    AddTriangle(mesh, left, upperLeft, right);
                    AddTriangle(mesh, right, upperLeft, upperRight);
                }
                else
                {
                    AddTriangle(mesh, left, upperRight, right);
                    AddTriangle(mesh, left, upperLeft, upperRight);
                }
            }
    }

    /// <summary>Returns the corners of a ring around the mountain. Ring 0 is at the foot.</summary>
    private Vector3[] CreateRing(int ring)
    {
        var relativeHeight = ring / (float)RingCount;
        var peakOffset = new Vector3(Noise.GetValue(1, 1, Seed) - 0.5f, 0, Noise.GetValue(2, 1, Seed) - 0.5f) * Radius * 0.7f;
        Vector3[] points = [.. Enumerable.Range(0, SideCount).Select(i => GetUprightPoint(ring, i, relativeHeight))];
        if (ring <= ConvexRingCount) points = RockOutlines.FillConcavities(points);
        return [.. points.Select(point => point + peakOffset * relativeHeight)];
    }

    /// <summary>Returns a corner as if the peak were above the centre.</summary>
    private Vector3 GetUprightPoint(int ring, int i, float relativeHeight)
    {
        // noise at different places is independent, so each quantity has its own rows of the grid
        const int widthRow = 10, heightRow = 20, ridgeRow = 40;
        var ringShift = 0.5f * (ring % 2); // of every second ring, in sides
        var angle = (i + ringShift + 0.5f * (Noise.GetValue(i, ring, Seed) - 0.5f)) * MathF.Tau / SideCount;
        var ridgeFactor = 1 + 0.5f * (Noise.GetValue(i / 2, ridgeRow, Seed) - 0.5f); // two neighbouring corners share a ridge or a valley
        var unevenness = 0.86f + 0.28f * Noise.GetValue(i, ring + widthRow, Seed);
        var pointRadius = Radius * MathF.Pow(1 - relativeHeight, 1.25f) * ridgeFactor * unevenness;
        var y = ring switch
        {
            0 => RockOutlines.GetBottomHeight(Radius),
            RingCount => Height,
            _ => Height * (relativeHeight + 0.09f * (Noise.GetValue(i, ring + heightRow, Seed) - 0.5f)),
        };
        return new Vector3(MathF.Sin(angle) * pointRadius, y, MathF.Cos(angle) * pointRadius);
    }

    /// <summary>Moves corners inwards that overhang the edge below them, because a black gap would be visible there.</summary>
    private static void RemoveOverhangs(Vector3[] ring, Vector3[] ringBelow)
    {
        for (var i = 0; i < ring.Length; i++)
        {
            // the ring below is shifted by half a side, so this corner lies above the edge between these two
            var (leftBelow, rightBelow) = (ringBelow[(i + ring.Length - 1) % ring.Length], ringBelow[i]);
            var scale = MathF.Min(RockOutlines.GetScaleToLine(ring[i], leftBelow, rightBelow), 1);
            ring[i] *= new Vector3(scale, 1, scale);
        }
    }

    private void AddTriangle(MeshBuilder mesh, Vector3 a, Vector3 b, Vector3 c)
    {
        // skips triangles without an area; the limit is tiny, because heaps are built one metre wide and enlarged later
        const float minNormalLengthSquared = 1e-10f;
        var normal = Vector3.Cross(c - a, b - a);
        if (normal.LengthSquared() < minNormalLengthSquared) return;
        var random = Noise.GetValue((int)(a.X * 7 + b.Z * 3), (int)(c.Y * 11), Seed);
        var (flatness, relativeHeight) = (Vector3.Normalize(normal).Y, (a.Y + b.Y + c.Y) / 3 / Height);
        var isCovered = flatness * 0.7f + relativeHeight * 0.75f + 0.25f * (random - 0.5f) > CoverThreshold;
        var rockColor = RockColors[(int)(random * 0.999f * RockColors.Length)]; // the random number can be exactly 1
        mesh.UseFlatPaint(isCovered ? CoverColor : rockColor).AddTriangle(a, b, c);
    }
}
