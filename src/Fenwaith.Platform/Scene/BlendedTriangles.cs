namespace Fenwaith.Platform;

/// <summary>Collects triangles that are blended with the scene, such as shadows, dust and light, and draws them together.</summary>
internal sealed unsafe class BlendedTriangles
{
    private const int MaxVertices = 48000;

    /// <summary>A vertex as it is sent to the graphics card. The colour is packed, see <see cref="PackColor"/>.</summary>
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
        const uint position = 0, color = 1; // attributes in the shader
        Rlgl.SetVertexAttribute(position, 3, OpenGl.Float, normalized: false, sizeof(BlendVertex), offset: 0);
        Rlgl.EnableVertexAttribute(position);
        Rlgl.SetVertexAttribute(color, 4, OpenGl.UnsignedByte, normalized: true, sizeof(BlendVertex), offset: sizeof(Vector3));
        Rlgl.EnableVertexAttribute(color);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Packs a colour into four bytes, with the given opacity instead of its own.</summary>
    public static uint PackColor(Color color, float opacity) =>
        ToByte(color.R) | ToByte(color.G) << 8 | ToByte(color.B) << 16 | ToByte(opacity) << 24;

    private static uint ToByte(float fraction) => (uint)(Math.Clamp(fraction, 0, 1) * 255);

    /// <summary>Adds a triangle, unless there are too many already.</summary>
    public void Add(Vector3 a, uint colorA, Vector3 b, uint colorB, Vector3 c, uint colorC)
    {
        if (_vertexCount + 3 > MaxVertices) return;
        _vertices[_vertexCount++] = new() { Position = a, Color = colorA };
        _vertices[_vertexCount++] = new() { Position = b, Color = colorB };
        _vertices[_vertexCount++] = new() { Position = c, Color = colorC };
    }

    public int VertexCount => _vertexCount;
    public bool IsEmpty => _vertexCount == 0;

    /// <summary>Number of draw calls in the last frame, for measurements.</summary>
    public int DrawCalls { get; private set; }

    /// <summary>Returns the vertices that were added since an earlier <see cref="VertexCount"/>, to adjust them.</summary>
    public Span<BlendVertex> GetVerticesSince(int firstIndex) => _vertices.AsSpan(firstIndex.._vertexCount);

    public void BeginFrame() => DrawCalls = 0;

    /// <summary>Draws everything that was collected, and starts a new collection.</summary>
    /// <param name="cameraOffset">How far everything is moved towards the camera, in metres, so that the ground doesn't hide it.</param>
    public void Draw(BlendMode mode, float cameraOffset)
    {
        if (IsEmpty) return;
        RenderState.BeginBlending(mode);
        _shader.Use();
        _shader.Set("uPull", cameraOffset);
        fixed (BlendVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_vertexBuffer, data, _vertexCount * sizeof(BlendVertex), 0);
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, _vertexCount);
        _vertexCount = 0;
        DrawCalls++;
    }
}
