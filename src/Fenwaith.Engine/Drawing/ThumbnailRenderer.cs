namespace Fenwaith.Engine;

/// <summary>
/// Renders a thumbnail of an object with a transparent background, in the same light as the game. Runs on the processor, so it needs
/// neither a window nor a camera.
/// </summary>
public sealed class ThumbnailRenderer(int width, int height)
{
    // Anti-aliasing: each pixel is the average of this many samples across and down.
    private const int SamplesPerAxis = 4;

    // Distance of the camera, as a multiple of the object's size. A distant camera with a narrow view avoids strong perspective.
    private const float CameraDistance = 4.5f;

    private readonly int _sampleColumns = width * SamplesPerAxis, _sampleRows = height * SamplesPerAxis;
    private readonly float[] _depths = new float[width * height * SamplesPerAxis * SamplesPerAxis];
    private readonly Vector3[] _colors = new Vector3[width * height * SamplesPerAxis * SamplesPerAxis];
    private readonly List<LitVertex> _vertices = [];

    private readonly record struct LitVertex(Vector3 Position, Vector3 Color);

    /// <param name="thing">The object's node, which doesn't have to be in a scene. The camera looks along its z axis.</param>
    /// <param name="above">Angle at which the camera looks down, in degrees.</param>
    public Picture Render(Node thing, Atmosphere light, float above)
    {
        var models = new List<Model>();
        thing.GetBelow(models);
        _vertices.Clear();
        foreach (var model in models)
            AddVertices(model, light, Quaternion.CreateFromAxisAngle(Vector3.UnitX, -above * MathF.PI / 180));
        FitToImage();
        Array.Fill(_depths, float.PositiveInfinity);
        for (var i = 0; i < _vertices.Count; i += 3) DrawTriangle(_vertices[i], _vertices[i + 1], _vertices[i + 2]);
        return new(thing.Name, width, height, ToPixels());
    }

    /// <summary>Converts the vertices to camera space, and lights them as the shaders do.</summary>
    private void AddVertices(Model model, Atmosphere light, Quaternion turn)
    {
        if (model.Mesh is not { } mesh) return;
        var tint = (model.Materials.Count > 0 ? model.Materials[0].Color : Color.White).Linear;
        var toSun = Vector3.Normalize(light.ToSun);
        foreach (var index in mesh.Indices)
        {
            ref readonly var corner = ref mesh.Vertices[index];
            var joint = model.Joints?[corner.Joint] ?? model.Node;
            var normal = Vector3.Transform(corner.Normal, joint.Rotation);
            var painted = new Vector3(corner.Red * corner.Red, corner.Green * corner.Green, corner.Blue * corner.Blue);
            var paint = Vector3.Lerp(tint, Vector3.One, corner.Untinted / 255f) * painted / (255 * 255);
            var around =
                Vector3.Lerp(light.AmbientDown.Linear, light.AmbientUp.Linear, normal.Y * 0.5f + 0.5f);
            var ambient = around * (light.AmbientPower * corner.Ambient / 255);
            var edge = 1 - MathF.Max(-Vector3.Transform(normal, turn).Z, 0);
            ambient += light.AmbientUp.Linear
                * (light.AmbientPower * light.RimLight * corner.Ambient / 255 * edge * edge * edge);
            var sun = light.Sun.Linear
                * (light.SunPower * MathF.Max(Vector3.Dot(normal, toSun), 0) * corner.Sun / 255);
            var glow = corner.Glow / 255f;
            var color = paint * ((ambient + sun) * (1 - glow) + new Vector3(1.2f * glow));
            _vertices.Add(new(Vector3.Transform(joint.ToWorld(corner.Position), turn), color));
        }
    }

    /// <summary>Scales the object to fill the image.</summary>
    private void FitToImage()
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var spot in _vertices) (low, high) = (Vector3.Min(low, spot.Position), Vector3.Max(high, spot.Position));
        var (middle, reach) = ((low + high) / 2, (high - low).Length() * CameraDistance);
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = 0; i < _vertices.Count; i++)
        {
            var place = _vertices[i].Position - middle;
            place = new(new Vector2(place.X, -place.Y) / (reach + place.Z), place.Z);
            _vertices[i] = _vertices[i] with { Position = place };
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        }
        var size = high - low;
        var zoom = MathF.Min((_sampleColumns - 4 * SamplesPerAxis) / size.X, (_sampleRows - 4 * SamplesPerAxis) / size.Y);
        var shift = (new Vector2(_sampleColumns, _sampleRows) - new Vector2(low.X + high.X, low.Y + high.Y) * zoom) / 2;
        for (var i = 0; i < _vertices.Count; i++)
        {
            var place = _vertices[i].Position;
            _vertices[i] = _vertices[i] with { Position = new(place.X * zoom + shift.X, place.Y * zoom + shift.Y, place.Z) };
        }
    }

    private void DrawTriangle(in LitVertex a, in LitVertex b, in LitVertex c)
    {
        var (ab, ac) = (b.Position - a.Position, c.Position - a.Position);
        var size = ab.X * ac.Y - ab.Y * ac.X;
        if (size >= 0) return; // the triangle is seen from behind
        var low = Vector3.Min(a.Position, Vector3.Min(b.Position, c.Position));
        var high = Vector3.Max(a.Position, Vector3.Max(b.Position, c.Position));
        for (var y = (int)low.Y; y <= (int)high.Y; y++)
            for (var x = (int)low.X; x <= (int)high.X; x++)
            {
                var (dx, dy) = (x + 0.5f - a.Position.X, y + 0.5f - a.Position.Y);
                var (u, v) = ((dx * ac.Y - dy * ac.X) / size, (dy * ab.X - dx * ab.Y) / size);
                if (u < 0 || v < 0 || u + v > 1) continue;
                var (at, depth) = (y * _sampleColumns + x, a.Position.Z + u * ab.Z + v * ac.Z);
                if (depth >= _depths[at]) continue;
                _depths[at] = depth;
                _colors[at] = a.Color + u * (b.Color - a.Color) + v * (c.Color - a.Color);
            }
    }

    private byte[] ToPixels()
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            var (sum, seen) = (Vector3.Zero, 0);
            for (var point = 0; point < SamplesPerAxis * SamplesPerAxis; point++)
            {
                var (column, row) =
                    (i % width * SamplesPerAxis + point % SamplesPerAxis, i / width * SamplesPerAxis + point / SamplesPerAxis);
                var at = row * _sampleColumns + column;
                if (float.IsPositiveInfinity(_depths[at])) continue;
                sum += ToneMap(_colors[at]);
                seen++;
            }
            if (seen == 0) continue;
            for (var c = 0; c < 3; c++)
                pixels[i * 4 + c] = (byte)(255 * Math.Clamp(sum[c] / seen, 0, 1));
            pixels[i * 4 + 3] = (byte)(255 * seen / (SamplesPerAxis * SamplesPerAxis));
        }
        return pixels;
    }

    /// <summary>Tone mapping: converts linear light to a screen colour, and compresses highlights instead of clipping them.</summary>
    private static Vector3 ToneMap(Vector3 light)
    {
        var root = Vector3.SquareRoot(light);
        var over = Vector3.Max(root - new Vector3(0.8f), Vector3.Zero);
        return Vector3.Min(root, new(0.8f)) + over / (Vector3.One + 2.2f * over);
    }
}
