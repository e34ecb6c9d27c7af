namespace Fenwaith.Content;

/// <summary>The shadows of all static props, as one texture for the whole map. It is computed while the map is built.</summary>
public sealed class ShadowMap
{
    private const int PixelsPerSide = 1024;
    private const float PixelsPerMetre = PixelsPerSide / Ground.Size;

    /// <summary>Side length in pixels of the squares for hill shadows. They are softened, so a low resolution is enough.</summary>
    private const int HillShadowPixels = 2;

    private readonly Ground _ground;
    private readonly Vector3 _directionToSun;
    private byte[] _sunlight = new byte[PixelsPerSide * PixelsPerSide];

    public ShadowMap(Ground ground, IReadOnlyList<List<Vertex>> scenery, Vector3 sunDirection)
    {
        (_ground, _directionToSun) = (ground, Vector3.Normalize(sunDirection));
        Array.Fill(_sunlight, (byte)255);
        Workers.RunParallel(scenery.Count, i => CastShadows(scenery[i]));
        Workers.RunParallel(PixelsPerSide / HillShadowPixels, CastHillShadows);
        Blur();
    }

    /// <summary>Projects triangles onto the ground. Thin parts cast no shadow, and parts below the ground are cut off.</summary>
    private void CastShadows(List<Vertex> vertices)
    {
        Span<Vector3> visiblePoints = stackalloc Vector3[4];
        for (var i = 0; i + 2 < vertices.Count; i += 3)
        {
            if (vertices[i].IsThin) continue;
            var visibleCount = 0;
            for (var k = 0; k < 3; k++)
            {
                var (start, end) = (vertices[i + k].Position, vertices[i + (k + 1) % 3].Position);
                float startHeight = GetHeightAboveGround(start), endHeight = GetHeightAboveGround(end);
                if (startHeight >= 0) visiblePoints[visibleCount++] = start;
                if (startHeight >= 0 != endHeight >= 0)
                    visiblePoints[visibleCount++] = Vector3.Lerp(start, end, startHeight / (startHeight - endHeight));
            }
            for (var k = 2; k < visibleCount; k++)
                TriangleRasterizer.FillTriangle(
                    ProjectToPixel(visiblePoints[0]), ProjectToPixel(visiblePoints[k - 1]), ProjectToPixel(visiblePoints[k]), PixelsPerSide,
                    pixel => _sunlight[pixel] = 0);
        }

        float GetHeightAboveGround(Vector3 point) => point.Y - _ground.GetHeight(point.X, point.Z);
    }

    private Vector2 ProjectToPixel(Vector3 point)
    {
        var distance = 0f;
        // approximates the point in three steps, because the height of the ground there isn't known in advance
        for (var i = 0; i < 3; i++)
        {
            var position = point - _directionToSun * distance;
            distance = MathF.Max(0, distance + (position.Y - _ground.GetHeight(position.X, position.Z)) / MathF.Max(_directionToSun.Y, 0.1f));
        }
        var groundPoint = point - _directionToSun * distance;
        return new Vector2(groundPoint.X, groundPoint.Z) * PixelsPerMetre;
    }

    private void CastHillShadows(int rowIndex)
    {
        const float halfSquare = HillShadowPixels / 2f;
        for (var x = 0; x < PixelsPerSide; x += HillShadowPixels)
        {
            var point = _ground.GetPoint((x + halfSquare) / PixelsPerMetre, (rowIndex * HillShadowPixels + halfSquare) / PixelsPerMetre,
                heightAboveGround: 0.3f);
            for (var distance = 3f; distance < 160 && point.Y + _directionToSun.Y * distance < _ground.MaxHeight; distance *= 1.22f)
            {
                var position = point + _directionToSun * distance;
                var heightAboveRay = _ground.GetHeight(position.X, position.Z) - position.Y;
                if (heightAboveRay <= 0) continue;
                DarkenSquare(x, rowIndex * HillShadowPixels, (byte)(255 * (1 - Noise.SmoothStep(0, 1.2f, heightAboveRay))));
                break;
            }
        }
    }

    private void DarkenSquare(int startX, int startY, byte sunlight)
    {
        for (var y = startY; y < startY + HillShadowPixels; y++)
            for (var x = startX; x < startX + HillShadowPixels; x++)
                _sunlight[y * PixelsPerSide + x] = Math.Min(_sunlight[y * PixelsPerSide + x], sunlight);
    }

    private void Blur()
    {
        var source = _sunlight;
        _sunlight = (byte[])source.Clone();
        Workers.RunParallel(PixelsPerSide - 2, row =>
        {
            for (var i = (row + 1) * PixelsPerSide + 1; i < (row + 2) * PixelsPerSide - 1; i++)
            {
                var sideSum = source[i - 1] + source[i + 1] + source[i - PixelsPerSide] + source[i + PixelsPerSide];
                var cornerSum = source[i - 1 - PixelsPerSide] + source[i + 1 - PixelsPerSide]
                    + source[i - 1 + PixelsPerSide] + source[i + 1 + PixelsPerSide];
                _sunlight[i] = (byte)((source[i] * 4 + sideSum * 2 + cornerSum) / 16);
            }
        });
    }

    /// <summary>Returns how much sunlight reaches a point, from 0 to 1.</summary>
    public float GetSunlight(float x, float z) =>
        _sunlight[Math.Clamp((int)(z * PixelsPerMetre), 0, PixelsPerSide - 1) * PixelsPerSide
            + Math.Clamp((int)(x * PixelsPerMetre), 0, PixelsPerSide - 1)] / 255f;

    public Picture ToPicture()
    {
        // four equal bytes for each pixel, because software rendering reads them faster than a single byte
        var bytes = new byte[_sunlight.Length * 4];
        for (var i = 0; i < _sunlight.Length; i++) bytes.AsSpan(i * 4, 4).Fill(_sunlight[i]);
        return new Picture("shade", PixelsPerSide, PixelsPerSide, bytes);
    }
}
