using System.Runtime.CompilerServices;

namespace Fenwaith.Platform;

/// <summary>A corner of a quad, as the graphics card gets it.</summary>
/// <param name="Position">Position in window pixels.</param>
/// <param name="Color">Packed colour, see <see cref="BlendedTriangles.PackColor"/>.</param>
internal readonly record struct QuadVertex(Vector2 Position, Vector2 TextureCoordinates, uint Color);

/// <summary>Collects quads with the same texture, and draws them in one call. Positions are in window pixels, with y down.</summary>
internal sealed unsafe class QuadBatch
{
    private const int MaxVertices = 48000, VerticesPerQuad = 6;

    private readonly QuadVertex[] _vertices = new QuadVertex[MaxVertices];
    private readonly ShaderProgram _shaderProgram = new("quad.vert", "transparent.frag", "TEXTURED");
    private readonly uint _vertexArray, _vertexBuffer;
    private readonly Stack<(Vector2 TopLeft, Vector2 BottomRight)> _clips = [];
    private readonly Stack<DrawState> _savedStates = [];
    private DrawState _drawState = new(default, Zoom: 1, Opacity: 1);
    private int _vertexCount;
    private uint _texture;

    /// <summary>Raised before quads are drawn, to update their texture. The argument says whether it is stretched.</summary>
    public event Action<bool>? TextureNeeded;

    /// <summary>Whether everything is drawn at positions between the window's pixels, so that textures have to be filtered.</summary>
    public bool IsStretched { get; set; }

    /// <summary>Offset, scale and opacity of everything that is added to the batch.</summary>
    private readonly record struct DrawState(Vector2 Offset, float Zoom, float Opacity)
    {
        public Vector2 Transform(Vector2 position) => position * Zoom + Offset;
    }

    public QuadBatch()
    {
        _vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_vertexArray);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, MaxVertices * sizeof(QuadVertex), dynamic: true);
        // Position and texture coordinates: 4 numbers with 4 bytes each. The colour follows them.
        Rlgl.SetVertexAttribute(0, 4, OpenGl.Float, false, sizeof(QuadVertex), 0);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.SetVertexAttribute(1, 4, OpenGl.UnsignedByte, true, sizeof(QuadVertex), 16);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Starts to fade and scale everything around a point, until <see cref="EndFade"/> is called. Can be nested.</summary>
    public void BeginFade(Vector2 centre, float zoom, float opacity)
    {
        _savedStates.Push(_drawState);
        var offset = _drawState.Transform(centre * (1 - zoom)); // keeps the centre where it is
        SetDrawState(new(offset, _drawState.Zoom * zoom, _drawState.Opacity * opacity));
    }

    public void EndFade() => SetDrawState(_savedStates.Pop());

    private void SetDrawState(in DrawState state)
    {
        if (_drawState == state) return;
        Draw();
        _drawState = state;
    }

    /// <summary>Whether anything between two y positions is visible.</summary>
    public bool IsInClipRange(float top, float bottom) =>
        !_clips.TryPeek(out var clip)
        || (_drawState.Transform(new(0, bottom)).Y > clip.TopLeft.Y && _drawState.Transform(new(0, top)).Y < clip.BottomRight.Y);

    /// <summary>Starts to clip everything to a box, until <see cref="EndClip"/> is called. Can be nested.</summary>
    public void BeginClip((Vector2 TopLeft, Vector2 BottomRight) box)
    {
        Draw();
        box = (_drawState.Transform(box.TopLeft), _drawState.Transform(box.BottomRight));
        _clips.Push(_clips.TryPeek(out var outerClip)
            ? (Vector2.Max(box.TopLeft, outerClip.TopLeft), Vector2.Min(box.BottomRight, outerClip.BottomRight))
            : box);
        ApplyClip();
    }

    public void EndClip()
    {
        Draw();
        _clips.Pop();
        ApplyClip();
    }

    private void ApplyClip()
    {
        if (!_clips.TryPeek(out var box))
        {
            Rlgl.DisableScissorTest();
            return;
        }
        var (x, y) = ((int)MathF.Round(box.TopLeft.X), (int)MathF.Round(box.TopLeft.Y));
        var size = (
            Width: Math.Max(0, (int)MathF.Round(box.BottomRight.X) - x),
            Height: Math.Max(0, (int)MathF.Round(box.BottomRight.Y) - y));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(x, Raylib.GetRenderHeight() - y - size.Height, size.Width, size.Height); // OpenGL counts from the lower edge
    }

    public void UseTexture(uint texture)
    {
        if (texture == _texture) return;
        Draw();
        _texture = texture;
    }

    /// <summary>Adds a quad. Its corners have to be given in clockwise or counter-clockwise order.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)] // the corners then stay in registers
    public void Add(in QuadVertex a, in QuadVertex b, in QuadVertex c, in QuadVertex d)
    {
        if (_vertexCount + VerticesPerQuad > MaxVertices) Draw();
        var vertices = _vertices.AsSpan(_vertexCount, VerticesPerQuad); // two triangles
        vertices[0] = a;
        vertices[1] = b;
        vertices[2] = c;
        vertices[3] = a;
        vertices[4] = c;
        vertices[5] = d;
        _vertexCount += VerticesPerQuad;
    }

    /// <summary>Draws all collected quads, and begins a new batch.</summary>
    public void Draw()
    {
        if (_vertexCount == 0) return;
        TextureNeeded?.Invoke(IsStretched || _drawState.Zoom != 1);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        _shaderProgram.Use();
        _shaderProgram.Set("uScale", new Vector2(2f / Raylib.GetRenderWidth(), 2f / Raylib.GetRenderHeight()));
        _shaderProgram.Set("uState", new Vector4(_drawState.Offset, _drawState.Zoom, _drawState.Opacity));
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_texture);
        fixed (QuadVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_vertexBuffer, data, _vertexCount * sizeof(QuadVertex), 0);
        Rlgl.EnableVertexArray(_vertexArray);
        Rlgl.DrawVertexArray(0, _vertexCount);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        _vertexCount = 0;
    }
}
