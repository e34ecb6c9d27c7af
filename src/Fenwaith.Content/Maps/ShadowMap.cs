namespace Fenwaith.Content;

/// <summary>
/// The shadows of hills and static props, as one texture for the whole map. It is computed once, when the map is built.
/// </summary>
public sealed class ShadowMap
{
    private const int PixelsPerSide = 1024;
    private const float PixelsPerMetre = PixelsPerSide / Ground.Size;
    // Side length in pixels. Hill shadows are softened, so a low resolution is enough.
    private const int HillSquareSize = 2;

    private readonly Ground _ground;
    private readonly SunRays _sunRays;

    /// <summary>The light at each pixel: 255 in the sun, 0 in the shadow, and in between at its edges.</summary>
    private byte[] _sunlight = new byte[PixelsPerSide * PixelsPerSide];

    /// <param name="propMeshes">Each mesh as a list of triangles.</param>
    public ShadowMap(Ground ground, IReadOnlyList<List<Vertex>> propMeshes, Vector3 sunDirection)
    {
        _ground = ground;
        _sunRays = new(ground, sunDirection);
        Array.Fill(_sunlight, (byte)255);
        Workers.RunParallel(propMeshes.Count, i => CastPropShadows(propMeshes[i]));
        Workers.RunParallel(PixelsPerSide / HillSquareSize, CastHillShadows);
        Blur();
    }

    public float GetSunlight(float x, float z)
    {
        var pixelX = Math.Clamp((int)(x * PixelsPerMetre), 0, PixelsPerSide - 1);
        var pixelY = Math.Clamp((int)(z * PixelsPerMetre), 0, PixelsPerSide - 1);
        return _sunlight[GetIndex(pixelX, pixelY)] / 255f;
    }

    public Picture ToPicture()
    {
        // four equal bytes for each pixel, because software rendering reads them faster than a single byte
        var bytes = new byte[_sunlight.Length * 4];
        for (var i = 0; i < _sunlight.Length; i++) bytes.AsSpan(i * 4, 4).Fill(_sunlight[i]);
        return new Picture("shade", PixelsPerSide, PixelsPerSide, bytes);
    }

    /// <summary>Projects triangles onto the ground, without thin parts and what is below the ground.</summary>
    private void CastPropShadows(List<Vertex> vertices)
    {
        Span<Vector3> visibleCorners = stackalloc Vector3[4]; // cutting off one corner of a triangle leaves four
        for (var i = 0; i + 2 < vertices.Count; i += 3)
        {
            if (vertices[i].IsThin) continue;
            var count = CutAtGround(vertices, i, visibleCorners);
            for (var lastCorner = 2; lastCorner < count; lastCorner++) // one triangle for three corners, two for four
                TriangleRasterizer.FillTriangle(
                    ProjectToPixel(visibleCorners[0]),
                    ProjectToPixel(visibleCorners[lastCorner - 1]),
                    ProjectToPixel(visibleCorners[lastCorner]),
                    PixelsPerSide, pixel => _sunlight[pixel] = 0);
        }
    }

    /// <summary>Finds the corners of the part of a triangle that is above the ground, and returns their number.</summary>
    private int CutAtGround(List<Vertex> vertices, int firstVertex, Span<Vector3> visibleCorners)
    {
        var count = 0;
        for (var i = 0; i < 3; i++)
        {
            var (start, end) = (vertices[firstVertex + i].Position, vertices[firstVertex + (i + 1) % 3].Position);
            float startHeight = _sunRays.GetHeightAboveGround(start), endHeight = _sunRays.GetHeightAboveGround(end);
            var (isStartVisible, isEndVisible) = (startHeight >= 0, endHeight >= 0);
            if (isStartVisible) visibleCorners[count++] = start;
            if (isStartVisible != isEndVisible)
                visibleCorners[count++] = Vector3.Lerp(start, end, startHeight / (startHeight - endHeight));
        }
        return count;
    }

    private Vector2 ProjectToPixel(Vector3 point)
    {
        var shadow = _sunRays.FindShadow(point);
        return new Vector2(shadow.X, shadow.Z) * PixelsPerMetre;
    }

    /// <summary>Darkens the squares of a row from which a hill hides the sun.</summary>
    private void CastHillShadows(int rowIndex)
    {
        const float halfSquare = HillSquareSize / 2f, fullShadowHeight = 1.2f;
        const float pointHeight = 0.3f; // above the ground, so that level ground doesn't shade itself
        var y = rowIndex * HillSquareSize;
        for (var x = 0; x < PixelsPerSide; x += HillSquareSize)
        {
            var point = _ground.GetPoint(
                (x + halfSquare) / PixelsPerMetre, (y + halfSquare) / PixelsPerMetre, pointHeight);
            var hiddenHeight = _sunRays.GetHiddenHeight(point);
            if (hiddenHeight > 0) DarkenSquare(x, y, (byte)(255 * (1 - Noise.SmoothStep(0, fullShadowHeight, hiddenHeight))));
        }
    }

    private void DarkenSquare(int startX, int startY, byte maxSunlight)
    {
        for (var y = startY; y < startY + HillSquareSize; y++)
            for (var x = startX; x < startX + HillSquareSize; x++)
            {
                ref var sunlight = ref _sunlight[GetIndex(x, y)];
                sunlight = Math.Min(sunlight, maxSunlight);
            }
    }

    private static int GetIndex(int x, int y) => y * PixelsPerSide + x;

    /// <summary>Softens the edges of the shadows by mixing each pixel with its neighbours.</summary>
    private void Blur()
    {
        var source = _sunlight;
        _sunlight = (byte[])source.Clone();
        Workers.RunParallel(PixelsPerSide - 2, row =>
        {
            for (var x = 1; x < PixelsPerSide - 1; x++)
            {
                var i = GetIndex(x, row + 1);
                var sideSum = source[i - 1] + source[i + 1] + source[i - PixelsPerSide] + source[i + PixelsPerSide];
                var cornerSum = source[i - 1 - PixelsPerSide] + source[i + 1 - PixelsPerSide]
                    + source[i - 1 + PixelsPerSide] + source[i + 1 + PixelsPerSide];
                _sunlight[i] = (byte)((source[i] * 4 + sideSum * 2 + cornerSum) / 16);
            }
        });
    }
}
