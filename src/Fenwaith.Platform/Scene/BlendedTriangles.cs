namespace Fenwaith.Platform;

/// <summary>A vertex as it is sent to the graphics card.</summary>
internal struct BlendVertex(Vector3 position, uint color)
{
    public Vector3 Position = position;
    public uint Color = color;
}

/// <summary>Collects triangles that are blended with the scene, such as shadows, dust and light, and draws them together.</summary>
internal sealed unsafe class BlendedTriangles
{
    private const int MaxVertices = 48000;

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
        OpenGl.DescribeAttribute(0, 3, OpenGl.Float, sizeof(BlendVertex), offset: 0); // the position
        OpenGl.DescribeAttribute(1, 4, OpenGl.UnsignedByte, sizeof(BlendVertex), offset: sizeof(Vector3)); // the colour
        Rlgl.DisableVertexArray();
    }

    public int DrawCalls { get; private set; }

    public int VertexCount => _vertexCount;
    public bool IsEmpty => _vertexCount == 0;

    /// <summary>Packs a colour into four bytes, with the given opacity instead of its own.</summary>
    public static uint PackColor(Color color, float opacity) =>
        ToByte(color.R) | ToByte(color.G) << 8 | ToByte(color.B) << 16 | ToByte(opacity) << 24;

    public void BeginFrame() => DrawCalls = 0;

    public void Add(in BlendVertex a, in BlendVertex b, in BlendVertex c)
    {
        if (_vertexCount + 3 > MaxVertices) return;
        _vertices[_vertexCount++] = a;
        _vertices[_vertexCount++] = b;
        _vertices[_vertexCount++] = c;
    }

    /// <summary>Returns the vertices that were added since an earlier <see cref="VertexCount"/>, to adjust them.</summary>
    public Span<BlendVertex> GetVerticesSince(int previousCount) => _vertices.AsSpan(previousCount.._vertexCount);

    /// <summary>Draws everything that was collected, and starts a new collection.</summary>
    /// <param name="cameraOffset">How far everything is moved towards the camera, in metres, so that the ground doesn't hide it.</param>
    public void Draw(BlendMode mode, float cameraOffset)
    {
        if (IsEmpty) return;
        RenderState.BeginBlending(mode);
        _shader.Use();
        _shader.Set("uCameraOffset", cameraOffset);
        fixed (BlendVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_vertexBuffer, data, _vertexCount * sizeof(BlendVertex), 0);
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, _vertexCount);
        _vertexCount = 0;
        DrawCalls++;
    }

    private static uint ToByte(float fraction) => (uint)(Math.Clamp(fraction, 0, 1) * 255);
}
