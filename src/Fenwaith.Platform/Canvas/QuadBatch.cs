using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>
/// Collects quads with the same texture and draws them in one call. Positions are in window pixels, with y pointing down.
/// </summary>
internal sealed unsafe class QuadBatch
{
    private const int MaxVertices = 48000;

    private const string VertexShader = """
        #version 330
        layout(location = 0) in vec4 aVertex; // position and texture coordinates
        layout(location = 1) in vec4 aColour;
        uniform vec2 uScale; uniform vec4 uState; // offset, zoom and opacity
        out vec4 vColour; out vec2 vTextureCoordinate;
        void main()
        {
            vec2 position = aVertex.xy * uState.z + uState.xy;
            vColour = vec4(aColour.rgb, aColour.a * uState.w);
            vTextureCoordinate = aVertex.zw;
            gl_Position = vec4(position.x * uScale.x - 1.0, 1.0 - position.y * uScale.y, 0.0, 1.0);
        }
        """;

    private const string FragmentShader = """
        #version 330
        in vec4 vColour; in vec2 vTextureCoordinate; uniform sampler2D uTexture; out vec4 oColour;
        void main() { oColour = texture(uTexture, vTextureCoordinate) * vColour; }
        """;

    private struct QuadVertex
    {
        public Vector2 Position, TextureCoordinates;
        public uint Color;
    }

    private readonly QuadVertex[] _vertices = new QuadVertex[MaxVertices];
    private readonly ShaderProgram _program = new(VertexShader, FragmentShader);
    private readonly uint _array, _buffer;
    private readonly Stack<(Vector2 From, Vector2 To)> _clips = [];
    private readonly Stack<DrawState> _savedStates = [];
    private DrawState _state = new(default, Zoom: 1, Opacity: 1);
    private int _count;

    /// <summary>
    /// Raised before quads are drawn, when their textures have to be complete. The argument says whether the textures are drawn stretched.
    /// </summary>
    public event Action<bool>? Drawing;
    private uint _texture;

    public bool IsStretched { get; set; }

    /// <summary>Offset, scale and opacity of everything that is added to the batch.</summary>
    private readonly record struct DrawState(Vector2 Offset, float Zoom, float Opacity)
    {
        public Vector2 Transform(Vector2 place) => place * Zoom + Offset;
    }

    public QuadBatch()
    {
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        _buffer = Rlgl.LoadVertexBuffer(null, MaxVertices * sizeof(QuadVertex), dynamic: true);
        Rlgl.SetVertexAttribute(0, 4, 0x1406, false, sizeof(QuadVertex), 0);
        Rlgl.EnableVertexAttribute(0);
        Rlgl.SetVertexAttribute(1, 4, 0x1401, true, sizeof(QuadVertex), 16);
        Rlgl.EnableVertexAttribute(1);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Starts to fade and scale everything around a point, until <see cref="EndFade"/> is called. Can be nested.</summary>
    public void BeginFade(Vector2 middle, float zoom, float strength)
    {
        _savedStates.Push(_state);
        SetDrawState(new(_state.Transform(middle * (1 - zoom)), _state.Zoom * zoom, _state.Opacity * strength));
    }

    public void EndFade() => SetDrawState(_savedStates.Pop());

    private void SetDrawState(in DrawState look)
    {
        if (_state == look) return;
        Draw();
        _state = look;
    }

    /// <summary>Whether anything between two y positions is visible.</summary>
    public bool IsVisible(float top, float bottom) =>
        !_clips.TryPeek(out var clip)
        || (_state.Transform(new(0, bottom)).Y > clip.From.Y && _state.Transform(new(0, top)).Y < clip.To.Y);

    /// <summary>Starts to clip everything to a box, until <see cref="EndClip"/> is called. Can be nested.</summary>
    public void BeginClip((Vector2 From, Vector2 To) box)
    {
        Draw();
        box = (_state.Transform(box.From), _state.Transform(box.To));
        _clips.Push(_clips.TryPeek(out var outer)
            ? (Vector2.Max(box.From, outer.From), Vector2.Min(box.To, outer.To))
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
        var (x, y) = ((int)MathF.Round(box.From.X), (int)MathF.Round(box.From.Y));
        var size = (
            Width: Math.Max(0, (int)MathF.Round(box.To.X) - x),
            Height: Math.Max(0, (int)MathF.Round(box.To.Y) - y));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(x, Raylib.GetRenderHeight() - y - size.Height, size.Width, size.Height);
    }

    public void Use(uint texture)
    {
        if (texture == _texture) return;
        Draw();
        _texture = texture;
    }

    /// <summary>Adds a quad. Its corners have to be given in clockwise or counter-clockwise order.</summary>
    public void Add(
        Vector2 a, Vector2 pictureA, uint colorA,
        Vector2 b, Vector2 pictureB, uint colorB,
        Vector2 c, Vector2 pictureC, uint colorC,
        Vector2 d, Vector2 pictureD, uint colorD)
    {
        if (_count + 6 > MaxVertices) Draw();
        _vertices[_count++] = new() { Position = a, TextureCoordinates = pictureA, Color = colorA };
        _vertices[_count++] = new() { Position = b, TextureCoordinates = pictureB, Color = colorB };
        _vertices[_count++] = new() { Position = c, TextureCoordinates = pictureC, Color = colorC };
        _vertices[_count++] = _vertices[_count - 4];
        _vertices[_count++] = _vertices[_count - 3];
        _vertices[_count++] = new() { Position = d, TextureCoordinates = pictureD, Color = colorD };
    }

    public void Draw()
    {
        if (_count == 0) return;
        Drawing?.Invoke(IsStretched || _state.Zoom != 1);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        _program.Use();
        _program.Set("uScale", new Vector2(2f / Raylib.GetRenderWidth(), 2f / Raylib.GetRenderHeight()));
        _program.Set("uState", new Vector4(_state.Offset, _state.Zoom, _state.Opacity));
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_texture);
        fixed (QuadVertex* data = _vertices) Rlgl.UpdateVertexBuffer(_buffer, data, _count * sizeof(QuadVertex), 0);
        Rlgl.EnableVertexArray(_array);
        Rlgl.DrawVertexArray(0, _count);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        _count = 0;
    }
}
