using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>Collects shadows, soft spots of dust and light, and sparks, and draws them in one call.</summary>
internal sealed unsafe class BlendedTriangles
{
    private const int MaxVertices = 48000;

    public struct BlendVertex
    {
        public Vector3 Position;
        public uint Color;
    }

    private readonly ShaderProgram _shader;
    private readonly BlendVertex[] _vertices = new BlendVertex[MaxVertices];
    private readonly uint _vertexArray, _vertexBuffer;
    private int _vertexCount;

    public BlendedTriangles(ShaderProgram shader)
    {
        _shader = shader;
        _vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_vertexArray);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, MaxVertices * sizeof(BlendVertex), dynamic: true);
        Rlgl.SetVertexAttribute(0, 3, OpenGl.Float, false, sizeof(BlendVertex), 0);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.SetVertexAttribute(1, 4, OpenGl.UnsignedByte, true, sizeof(BlendVertex), 12);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Packs a colour into four bytes, with the given opacity instead of its own.</summary>
    public static uint PackColor(Color color, float opacity) =>
        ToByte(color.R) | ToByte(color.G) << 8 | ToByte(color.B) << 16 | ToByte(opacity) << 24;

    private static uint ToByte(float fraction) => (uint)(Math.Clamp(fraction, 0, 1) * 255);

    public void Add(Vector3 a, uint colorA, Vector3 b, uint colorB, Vector3 c, uint colorC)
    {
        if (_vertexCount + 3 > MaxVertices) return;
        _vertices[_vertexCount++] = new() { Position = a, Color = colorA };
        _vertices[_vertexCount++] = new() { Position = b, Color = colorB };
        _vertices[_vertexCount++] = new() { Position = c, Color = colorC };
    }

    /// <summary>Adds a soft round spot, which is strongest in the centre and fades to nothing at the edge.</summary>
    /// <param name="firstAxis">Half of one axis of the spot.</param>
    /// <param name="secondAxis">Half of the other axis of the spot.</param>
    /// <param name="halfwayFactor">Strength about halfway to the edge, as a fraction of the strength in the centre.</param>
    public void AddSpot(
        Vector3 centre, Vector3 firstAxis, Vector3 secondAxis, Color color, float opacity, int sideCount, float halfwayFactor)
    {
        var (centreColor, halfwayColor, edgeColor) =
            (PackColor(color, opacity), PackColor(color, opacity * halfwayFactor), PackColor(color, 0));
        var previousPoint = firstAxis;
        for (var i = 1; i <= sideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sideCount);
            var nextPoint = firstAxis * cos + secondAxis * sin;
            var (a, b) = (centre + previousPoint * 0.45f, centre + nextPoint * 0.45f);
            Add(centre, centreColor, a, halfwayColor, b, halfwayColor);
            Add(a, halfwayColor, centre + previousPoint, edgeColor, b, halfwayColor);
            Add(b, halfwayColor, centre + previousPoint, edgeColor, centre + nextPoint, edgeColor);
            previousPoint = nextPoint;
        }
    }

    /// <summary>
    /// Adds a spot that fades evenly to its edge. It has fewer triangles, because smoke trails consist of hundreds of spots.
    /// </summary>
    public void AddDisc(Vector3 centre, Vector3 firstAxis, Vector3 secondAxis, Color color, float opacity, int sideCount)
    {
        var (centreColor, edgeColor, previousPoint) = (PackColor(color, opacity), PackColor(color, 0), centre + firstAxis);
        for (var i = 1; i <= sideCount; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sideCount);
            var nextPoint = centre + firstAxis * cos + secondAxis * sin;
            Add(centre, centreColor, previousPoint, edgeColor, nextPoint, edgeColor);
            previousPoint = nextPoint;
        }
    }

    /// <summary>Adds a soft spot that follows the slopes of the ground, so that the ground doesn't hide any part of it.</summary>
    /// <param name="floorHeight">The height of the floor if there is no terrain.</param>
    public void AddGroundSpot(
        Vector3 centre, float floorHeight, float radius, Color color, float opacity, int sideCount, float halfwayFactor)
    {
        var previousCount = _vertexCount;
        AddSpot(centre, Vector3.UnitX * radius, Vector3.UnitZ * radius, color, opacity, sideCount, halfwayFactor);
        foreach (ref var vertex in GetVerticesFrom(previousCount))
            vertex.Position = GroundLevel.Project(new(vertex.Position.X, vertex.Position.Z), floorHeight);
    }

    public int VertexCount => _vertexCount;
    public bool IsEmpty => _vertexCount == 0;

    /// <summary>Number of draw calls in the last frame, for measurements.</summary>
    public int DrawCalls { get; private set; }

    /// <summary>Returns all vertices except the first ones, so that spots can be adjusted after they were added.</summary>
    /// <param name="skippedCount">Number of vertices to skip.</param>
    public Span<BlendVertex> GetVerticesFrom(int skippedCount) => _vertices.AsSpan(skippedCount.._vertexCount);

    public void BeginFrame() => DrawCalls = 0;

    /// <summary>Draws everything that was collected, and starts a new collection.</summary>
    /// <param name="cameraOffset">How far everything is moved towards the camera, in metres, so that the ground doesn't hide it.</param>
    public void Draw(BlendMode mode, float cameraOffset)
    {
        if (IsEmpty) return;
        OpenGl.BeginBlending(mode);
        _shader.Use();
        _shader.Set("uPull", cameraOffset);
        fixed (BlendVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_vertexBuffer, data, _vertexCount * sizeof(BlendVertex), 0);
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, _vertexCount);
        _vertexCount = 0;
        DrawCalls++;
    }
}
