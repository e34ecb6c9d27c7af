namespace Fenwaith.Content;

/// <summary>The shadows of all static props, as one texture for the whole map. It is computed while the map is built.</summary>
public sealed class ShadowMap
{
    private const int Pixels = 1024;
    private const float PixelsPerMetre = Pixels / Ground.Size;

    /// <summary>
    /// Side length in pixels of the squares for which hill shadows are computed. A low resolution is enough, because these shadows are
    /// large and are softened afterwards.
    /// </summary>
    private const int HillShadowPixels = 2;

    private readonly Ground _ground;
    private readonly Vector3 _toSun;
    private byte[] _light = new byte[Pixels * Pixels];

    public ShadowMap(Ground ground, IReadOnlyList<List<Vertex>> scenery, Vector3 toSun)
    {
        (_ground, _toSun) = (ground, Vector3.Normalize(toSun));
        Array.Fill(_light, (byte)255);
        Workers.Each(scenery.Count, i => CastShadows(scenery[i]));
        Workers.Each(Pixels / HillShadowPixels, CastHillShadows);
        Blur();
    }

    /// <summary>
    /// Projects triangles onto the ground in the direction of the sunlight. Thin parts cast no shadow. Parts below the ground are cut off,
    /// because rocks are wider there.
    /// </summary>
    private void CastShadows(List<Vertex> corners)
    {
        Span<Vector3> seen = stackalloc Vector3[4];
        for (var i = 0; i + 2 < corners.Count; i += 3)
        {
            if (corners[i].Thin != 0) continue;
            var count = 0;
            for (var k = 0; k < 3; k++)
            {
                var (from, to) = (corners[i + k].Position, corners[i + (k + 1) % 3].Position);
                float here = Above(from), there = Above(to);
                if (here >= 0) seen[count++] = from;
                if (here >= 0 != there >= 0)
                    seen[count++] = Vector3.Lerp(from, to, here / (here - there));
            }
            for (var k = 2; k < count; k++)
                Raster.Fill(
                    Project(seen[0]), Project(seen[k - 1]), Project(seen[k]), Pixels,
                    pixel => _light[pixel] = 0);
        }

        float Above(Vector3 point) => point.Y - _ground.Height(point.X, point.Z);
    }

    private Vector2 Project(Vector3 point)
    {
        var way = 0f;
        for (var i = 0; i < 3; i++) // approaches the ground in steps, because its height changes with the position
        {
            var at = point - _toSun * way;
            way = MathF.Max(0, way + (at.Y - _ground.Height(at.X, at.Z)) / MathF.Max(_toSun.Y, 0.1f));
        }
        var hit = point - _toSun * way;
        return new Vector2(hit.X, hit.Z) * PixelsPerMetre;
    }

    private void CastHillShadows(int row)
    {
        const float middle = HillShadowPixels / 2f;
        for (var x = 0; x < Pixels; x += HillShadowPixels)
        {
            var point = _ground.GetPoint((x + middle) / PixelsPerMetre, (row * HillShadowPixels + middle) / PixelsPerMetre,
                above: 0.3f);
            for (var way = 3f; way < 160 && point.Y + _toSun.Y * way < _ground.MaxHeight; way *= 1.22f)
            {
                var at = point + _toSun * way;
                var hidden = _ground.Height(at.X, at.Z) - at.Y;
                if (hidden <= 0) continue;
                Darken(x, row * HillShadowPixels, (byte)(255 * (1 - Noise.SmoothStep(0, 1.2f, hidden))));
                break;
            }
        }
    }

    private void Darken(int fromX, int fromY, byte light)
    {
        for (var y = fromY; y < fromY + HillShadowPixels; y++)
            for (var x = fromX; x < fromX + HillShadowPixels; x++)
                _light[y * Pixels + x] = Math.Min(_light[y * Pixels + x], light);
    }

    private void Blur()
    {
        var from = _light;
        _light = (byte[])from.Clone();
        Workers.Each(Pixels - 2, row =>
        {
            for (var i = (row + 1) * Pixels + 1; i < (row + 2) * Pixels - 1; i++)
            {
                var sideSum = from[i - 1] + from[i + 1] + from[i - Pixels] + from[i + Pixels];
                var cornerSum = from[i - 1 - Pixels] + from[i + 1 - Pixels]
                    + from[i - 1 + Pixels] + from[i + 1 + Pixels];
                _light[i] = (byte)((from[i] * 4 + sideSum * 2 + cornerSum) / 16);
            }
        });
    }

    /// <summary>Returns how much sunlight reaches a point, from 0 to 1.</summary>
    public float GetSunlight(float x, float z) =>
        _light[Math.Clamp((int)(z * PixelsPerMetre), 0, Pixels - 1) * Pixels
            + Math.Clamp((int)(x * PixelsPerMetre), 0, Pixels - 1)] / 255f;

    public Picture ToPicture()
    {
        var bytes = new byte[_light.Length * 4]; // without a graphics card, reading four equal bytes is faster than reading one
        for (var i = 0; i < _light.Length; i++) bytes.AsSpan(i * 4, 4).Fill(_light[i]);
        return new Picture("shade", Pixels, Pixels, bytes);
    }
}
