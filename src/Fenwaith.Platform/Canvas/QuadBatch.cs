using System.Runtime.CompilerServices;

namespace Fenwaith.Platform;

/// <summary>A corner of a quad, as the graphics card gets it.</summary>
/// <param name="Color">Packed colour, see <see cref="BlendedTriangles.PackColor"/>.</param>
internal readonly record struct QuadVertex(Vector2 Position, Vector2 TextureCoordinates, uint Color);

/// <summary>Collects quads with the same texture, in window pixels, and draws them in one call.</summary>
internal sealed class QuadBatch
{
    private const int MaxVertices = 48000;
    private const int VerticesPerQuad = 6; // two triangles

    private readonly QuadVertex[] _vertices = new QuadVertex[MaxVertices];
    private readonly QuadRenderer _renderer = new(MaxVertices);
    private readonly ClipStack _clips = new();
    private readonly Stack<DrawState> _savedStates = [];
    private DrawState _drawState = DrawState.Initial;
    private int _vertexCount;
    private uint _texture;

    /// <summary>Raised before drawing, to update textures. The argument is whether to filter them.</summary>
    public event Action<bool>? Drawing;

    /// <summary>Whether positions are between the window's pixels, so that textures have to be filtered.</summary>
    public bool IsStretched { get; set; }

    /// <summary>Fades and scales everything around a point, until <see cref="EndFade"/>. Can be nested.</summary>
    public void BeginFade(Vector2 centre, float zoom, float opacity)
    {
        _savedStates.Push(_drawState);
        SetDrawState(_drawState.Fade(centre, zoom, opacity));
    }

    public void EndFade() => SetDrawState(_savedStates.Pop());

    /// <summary>Whether anything between these heights can be visible inside the current clips.</summary>
    public bool IsInClipRange(float top, float bottom) =>
        _clips.ShowsRange(_drawState.Transform(new(0, top)).Y, _drawState.Transform(new(0, bottom)).Y);

    /// <summary>Starts to clip everything to a box, until <see cref="EndClip"/> is called. Can be nested.</summary>
    public void BeginClip((Vector2 TopLeft, Vector2 BottomRight) box)
    {
        DrawQueued();
        _clips.Push(_drawState.Transform(box.TopLeft), _drawState.Transform(box.BottomRight));
    }

    public void EndClip()
    {
        DrawQueued();
        _clips.Pop();
    }

    public void UseTexture(uint texture)
    {
        if (texture == _texture) return;
        DrawQueued();
        _texture = texture;
    }

    /// <summary>Adds a quad. Its corners have to be given in clockwise or counter-clockwise order.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)] // the corners then stay in registers
    public void Add(in QuadVertex a, in QuadVertex b, in QuadVertex c, in QuadVertex d)
    {
        if (_vertexCount + VerticesPerQuad > MaxVertices) DrawQueued();
        var vertices = _vertices.AsSpan(_vertexCount, VerticesPerQuad);
        vertices[0] = a;
        vertices[1] = b;
        vertices[2] = c;
        vertices[3] = a;
        vertices[4] = c;
        vertices[5] = d;
        _vertexCount += VerticesPerQuad;
    }

    public void DrawQueued()
    {
        if (_vertexCount == 0) return;
        var isFilteringNeeded = IsStretched || _drawState.Zoom != 1;
        Drawing?.Invoke(isFilteringNeeded);
        _renderer.Draw(_vertices.AsSpan(0, _vertexCount), _texture, _drawState);
        _vertexCount = 0;
    }

    private void SetDrawState(in DrawState state)
    {
        if (_drawState == state) return;
        DrawQueued();
        _drawState = state;
    }
}
