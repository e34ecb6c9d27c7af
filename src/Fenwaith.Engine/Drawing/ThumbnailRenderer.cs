namespace Fenwaith.Engine;

/// <summary>Renders a small picture of an object, lit as in the game.</summary>
/// <remarks>Uses only the processor, so it needs no window.</remarks>
public sealed class ThumbnailRenderer(int width, int height)
{
    private const int Margin = 2; // free space around the object, in pixels

    /// <summary>Distance of the camera, as a multiple of the object's size. Large, to avoid distortion.</summary>
    private const float RelativeCameraDistance = 4.5f;

    private const float GlowBrightness = 1.2f; // brightness of surfaces that glow completely, as in surface.vert

    private readonly Rasterizer _rasterizer = new(width, height);

    /// <param name="node">The object's node, seen along its z axis. It doesn't have to be in a scene.</param>
    /// <param name="cameraPitch">Angle at which the camera looks down, in degrees.</param>
    public Picture Render(Node node, Atmosphere atmosphere, float cameraPitch)
    {
        var models = new List<Model>();
        node.GetBelow(models);
        var cameraRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -cameraPitch * MathF.PI / 180);
        List<LitVertex> triangles = []; // three vertices for each
        foreach (var model in models) AddTriangles(triangles, model, atmosphere, cameraRotation);

        var vertices = CollectionsMarshal.AsSpan(triangles);
        ApplyPerspective(vertices);
        FitToImage(vertices);
        for (var i = 0; i < vertices.Length; i += 3) _rasterizer.Draw(vertices[i], vertices[i + 1], vertices[i + 2]);
        return new(node.Name, width, height, _rasterizer.TakePixels());
    }

    /// <summary>Adds a model's triangles, lit as by the shaders, in world space but rotated like the camera.</summary>
    private static void AddTriangles(
        List<LitVertex> triangles, Model model, Atmosphere atmosphere, Quaternion cameraRotation)
    {
        if (model.Mesh is not { } mesh) return;
        var tint = (model.Materials.Count > 0 ? model.Materials[0].Color : Color.White).LinearColor;
        var sunDirection = Vector3.Normalize(atmosphere.SunDirection);
        foreach (var index in mesh.Indices)
        {
            ref readonly var vertex = ref mesh.Vertices[index];
            var joint = model.Joints?[vertex.Joint] ?? model.Node;
            var normal = Vector3.Transform(vertex.Normal, joint.Rotation);

            // Squared, to convert the colour to linear light, which ranges from 0 to 255² here.
            var (red, green, blue) = (vertex.Red, vertex.Green, vertex.Blue);
            var vertexColor = new Vector3(red * red, green * green, blue * blue);
            // The less of its own colour a vertex keeps, the more it is tinted with the material's.
            var vertexTint = Vector3.Lerp(tint, Vector3.One, vertex.OwnColorWeight / 255f);
            var surfaceColor = vertexTint * vertexColor / (255 * 255);

            var facing = -Vector3.Transform(normal, cameraRotation).Z;
            var light = GetLight(vertex, normal, facing, atmosphere, sunDirection);
            var position = Vector3.Transform(joint.ToWorld(vertex.Position), cameraRotation);
            triangles.Add(new(position, surfaceColor * light));
        }
    }

    /// <summary>Returns the light that a vertex gets. This has to match scene.glsl.</summary>
    /// <param name="facing">How much the surface faces the camera: 1 directly, 0 if it is seen from the side.</param>
    private static Vector3 GetLight(
        in Vertex vertex, Vector3 normal, float facing, Atmosphere atmosphere, Vector3 sunDirection)
    {
        var groundColor = atmosphere.GroundAmbientColor.LinearColor;
        var skyColor = atmosphere.SkyAmbientColor.LinearColor;
        var skyFraction = normal.Y * 0.5f + 0.5f; // 1 for a surface that faces the sky, 0 for one that faces the ground
        var ambientColor = Vector3.Lerp(groundColor, skyColor, skyFraction);
        var ambient = ambientColor * (atmosphere.AmbientPower * vertex.AmbientLight / 255);

        // Surfaces seen from the side get extra light, so that the object's outline stands out.
        var rim = 1 - MathF.Max(facing, 0);
        ambient += skyColor
            * (atmosphere.AmbientPower * atmosphere.RimLightPower * vertex.AmbientLight / 255 * rim * rim * rim);

        var sun = atmosphere.Sun.LinearColor
            * (atmosphere.SunPower * MathF.Max(Vector3.Dot(normal, sunDirection), 0) * vertex.SunLight / 255);

        // Glowing surfaces are equally bright on all sides.
        var glow = vertex.Glow / 255f;
        return (ambient + sun) * (1 - glow) + new Vector3(GlowBrightness * glow);
    }

    /// <summary>Projects the vertices, so that distant parts look smaller. z is still their depth.</summary>
    private static void ApplyPerspective(Span<LitVertex> vertices)
    {
        var (min, max) = FindBounds(vertices);
        var centre = (min + max) / 2;
        var cameraDistance = (max - min).Length() * RelativeCameraDistance;
        foreach (ref var vertex in vertices)
        {
            var offset = vertex.Position - centre;
            // y points down in images.
            var projectedOffset = new Vector2(offset.X, -offset.Y) / (cameraDistance + offset.Z);
            vertex = vertex with { Position = new(projectedOffset, offset.Z) };
        }
    }

    /// <summary>Scales and moves the vertices so that the object fills the image, except for the margins.</summary>
    private void FitToImage(Span<LitVertex> vertices)
    {
        var (min, max) = FindBounds(vertices);
        var size = max - min;
        // The image is drawn in samples, of which each pixel has several.
        var (columns, rows) = (_rasterizer.Columns, _rasterizer.Rows);
        var margins = 2 * Margin * Rasterizer.SamplesPerAxis;
        var zoom = MathF.Min((columns - margins) / size.X, (rows - margins) / size.Y);
        var doubleCentre = new Vector2(min.X + max.X, min.Y + max.Y);
        var offset = (new Vector2(columns, rows) - doubleCentre * zoom) / 2; // moves the object to the image's centre
        foreach (ref var vertex in vertices)
        {
            var (x, y) = (vertex.Position.X * zoom + offset.X, vertex.Position.Y * zoom + offset.Y);
            vertex = vertex with { Position = new(x, y, vertex.Position.Z) };
        }
    }

    private static (Vector3 Min, Vector3 Max) FindBounds(ReadOnlySpan<LitVertex> vertices)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var vertex in vertices)
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return (min, max);
    }
}
