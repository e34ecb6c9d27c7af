namespace Fenwaith.Engine;

/// <summary>
/// Renders a thumbnail of an object on a transparent background, with the same lighting as in the game. Uses only the CPU, so it works
/// without a window.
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

    /// <param name="node">The object's node, which doesn't have to be in a scene. The camera looks along its z axis.</param>
    /// <param name="cameraPitch">Angle at which the camera looks down, in degrees.</param>
    public Picture Render(Node node, Atmosphere atmosphere, float cameraPitch)
    {
        var models = new List<Model>();
        node.GetBelow(models);
        _vertices.Clear();
        foreach (var model in models)
            AddVertices(model, atmosphere, Quaternion.CreateFromAxisAngle(Vector3.UnitX, -cameraPitch * MathF.PI / 180));
        FitToImage();
        Array.Fill(_depths, float.PositiveInfinity);
        for (var i = 0; i < _vertices.Count; i += 3) DrawTriangle(_vertices[i], _vertices[i + 1], _vertices[i + 2]);
        return new(node.Name, width, height, ToPixels());
    }

    /// <summary>Converts the vertices to camera space, and lights them as the shaders do.</summary>
    private void AddVertices(Model model, Atmosphere atmosphere, Quaternion cameraRotation)
    {
        if (model.Mesh is not { } mesh) return;
        var tint = (model.Materials.Count > 0 ? model.Materials[0].Color : Color.White).LinearColor;
        var sunDirection = Vector3.Normalize(atmosphere.SunDirection);
        foreach (var index in mesh.Indices)
        {
            ref readonly var vertex = ref mesh.Vertices[index];
            var joint = model.Joints?[vertex.Joint] ?? model.Node;
            var normal = Vector3.Transform(vertex.Normal, joint.Rotation);
            var vertexColor = new Vector3(vertex.Red * vertex.Red, vertex.Green * vertex.Green, vertex.Blue * vertex.Blue);
            var surfaceColor = Vector3.Lerp(tint, Vector3.One, vertex.OwnColorWeight / 255f) * vertexColor / (255 * 255);
            var ambientColor =
                Vector3.Lerp(atmosphere.GroundAmbientColor.LinearColor, atmosphere.SkyAmbientColor.LinearColor, normal.Y * 0.5f + 0.5f);
            var ambient = ambientColor * (atmosphere.AmbientPower * vertex.AmbientLight / 255);
            var rim = 1 - MathF.Max(-Vector3.Transform(normal, cameraRotation).Z, 0);
            ambient += atmosphere.SkyAmbientColor.LinearColor
                * (atmosphere.AmbientPower * atmosphere.RimLightPower * vertex.AmbientLight / 255 * rim * rim * rim);
            var sun = atmosphere.Sun.LinearColor
                * (atmosphere.SunPower * MathF.Max(Vector3.Dot(normal, sunDirection), 0) * vertex.SunLight / 255);
            var glow = vertex.Glow / 255f;
            var color = surfaceColor * ((ambient + sun) * (1 - glow) + new Vector3(1.2f * glow));
            _vertices.Add(new(Vector3.Transform(joint.ToWorld(vertex.Position), cameraRotation), color));
        }
    }

    /// <summary>Scales the object to fill the image.</summary>
    private void FitToImage()
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in _vertices) (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        var (centre, cameraDistance) = ((min + max) / 2, (max - min).Length() * CameraDistance);
        (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = 0; i < _vertices.Count; i++)
        {
            var position = _vertices[i].Position - centre;
            position = new(new Vector2(position.X, -position.Y) / (cameraDistance + position.Z), position.Z);
            _vertices[i] = _vertices[i] with { Position = position };
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        }
        var size = max - min;
        var zoom = MathF.Min((_sampleColumns - 4 * SamplesPerAxis) / size.X, (_sampleRows - 4 * SamplesPerAxis) / size.Y);
        var offset = (new Vector2(_sampleColumns, _sampleRows) - new Vector2(min.X + max.X, min.Y + max.Y) * zoom) / 2;
        for (var i = 0; i < _vertices.Count; i++)
        {
            var position = _vertices[i].Position;
            _vertices[i] = _vertices[i] with { Position = new(position.X * zoom + offset.X, position.Y * zoom + offset.Y, position.Z) };
        }
    }

    private void DrawTriangle(in LitVertex a, in LitVertex b, in LitVertex c)
    {
        var (ab, ac) = (b.Position - a.Position, c.Position - a.Position);
        var area = ab.X * ac.Y - ab.Y * ac.X;
        if (area >= 0) return; // the triangle is seen from behind
        var min = Vector3.Min(a.Position, Vector3.Min(b.Position, c.Position));
        var max = Vector3.Max(a.Position, Vector3.Max(b.Position, c.Position));
        for (var y = (int)min.Y; y <= (int)max.Y; y++)
            for (var x = (int)min.X; x <= (int)max.X; x++)
            {
                var (dx, dy) = (x + 0.5f - a.Position.X, y + 0.5f - a.Position.Y);
                var (u, v) = ((dx * ac.Y - dy * ac.X) / area, (dy * ab.X - dx * ab.Y) / area);
                if (u < 0 || v < 0 || u + v > 1) continue;
                var (index, depth) = (y * _sampleColumns + x, a.Position.Z + u * ab.Z + v * ac.Z);
                if (depth >= _depths[index]) continue;
                _depths[index] = depth;
                _colors[index] = a.Color + u * (b.Color - a.Color) + v * (c.Color - a.Color);
            }
    }

    private byte[] ToPixels()
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            var (sum, coveredSamples) = (Vector3.Zero, 0);
            for (var sample = 0; sample < SamplesPerAxis * SamplesPerAxis; sample++)
            {
                var (column, row) =
                    (i % width * SamplesPerAxis + sample % SamplesPerAxis, i / width * SamplesPerAxis + sample / SamplesPerAxis);
                var index = row * _sampleColumns + column;
                if (float.IsPositiveInfinity(_depths[index])) continue;
                sum += ToneMap(_colors[index]);
                coveredSamples++;
            }
            if (coveredSamples == 0) continue;
            for (var channel = 0; channel < 3; channel++)
                pixels[i * 4 + channel] = (byte)(255 * Math.Clamp(sum[channel] / coveredSamples, 0, 1));
            pixels[i * 4 + 3] = (byte)(255 * coveredSamples / (SamplesPerAxis * SamplesPerAxis));
        }
        return pixels;
    }

    /// <summary>Tone mapping: converts linear light to a screen colour, and compresses highlights instead of clipping them.</summary>
    private static Vector3 ToneMap(Vector3 light)
    {
        var screenColor = Vector3.SquareRoot(light);
        var highlight = Vector3.Max(screenColor - new Vector3(0.8f), Vector3.Zero);
        return Vector3.Min(screenColor, new(0.8f)) + highlight / (Vector3.One + 2.2f * highlight);
    }
}
