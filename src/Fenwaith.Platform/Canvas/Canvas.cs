using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws widgets at the resolution of the window.</summary>
internal sealed partial class Canvas
{
    private readonly GpuCache _gpuCache;
    private readonly QuadBatch _quads = new();
    private readonly Atlas _atlas;
    private Viewport _viewport;

    public Canvas(GpuCache memory)
    {
        _gpuCache = memory;
        _atlas = new Atlas(_quads.Draw);
        _quads.Drawing += _atlas.Prepare;
    }

    /// <summary>Whether to leave out the shadows of panels. Without a graphics card, they take as long to draw as all letters.</summary>
    public bool IsLowQuality { get; set; }

    /// <param name="isStretched">Whether the texture has to be filtered, because letters in the world don't align with the window's
    /// pixels.</param>
    public void Begin(Viewport viewport, bool isStretched = false)
    {
        _quads.IsStretched = isStretched;
        _viewport = viewport;
        Widgets.Zoom = viewport.Zoom;
        _atlas.GrowIfNeeded();
        _quads.Use(_atlas.Texture);
        if (!viewport.HasBars) return;
        var corner = new Vector2(viewport.X, viewport.Y);
        _quads.BeginClip((corner, corner + new Vector2(viewport.Width, viewport.Height)));
    }

    public void End()
    {
        if (_viewport.HasBars) _quads.EndClip();
        else _quads.Draw();
    }

    public void Draw(Component component)
    {
        switch (component)
        {
            case Clip clip: _quads.BeginClip(BoxOf(clip.Node)); break;
            case ClipEnd: _quads.EndClip(); break;
            case Fade fade: Begin(fade); break;
            case FadeEnd: _quads.EndFade(); break;
            case RoundBox plate: Draw(plate); break;
            case Image image: Draw(image); break;
            case Label label: Draw(label); break;
            case TextEntry entry: Draw(entry); break;
            case Icon sign: Draw(sign); break;
            case Arc arc: Draw(arc); break;
            case Slice slice: Draw(slice); break;
            case Emitter emitter: Draw(emitter); break;
            case ViewportText text: Draw(text); break;
            case ViewportPicture picture: Draw(picture); break;
        }
    }

    private void Begin(Fade fade)
    {
        var (from, to) = BoxOf(fade.Node);
        _quads.BeginFade((from + to) / 2, fade.Zoom, fade.Opacity);
    }

    /// <summary>Converts a logical pixel to a window pixel.</summary>
    private Vector2 ToWindow(Vector2 logical) => new(
        _viewport.X + logical.X * _viewport.Zoom,
        _viewport.Y + (Screen.Height - logical.Y) * _viewport.Zoom);

    /// <summary>Returns the number of window pixels per local unit of a widget.</summary>
    private float ScaleOf(Node node) => node.WorldScale.X * _viewport.Zoom;

    private static uint Pack(Color color) => BlendedTriangles.Pack(color, color.A);

    private static bool IsUpright(Node node) => MathF.Abs(node.Rotation.Z) < 1e-4f;

    /// <summary>Returns the upper left and the lower right corner of a widget in window pixels.</summary>
    private (Vector2 From, Vector2 To) BoxOf(Node node) => (ToWindow(node.Area.Corner(1)), ToWindow(node.Area.Corner(3)));

    /// <summary>Returns all corners of a widget in window pixels, counter-clockwise from the upper left one.</summary>
    private (Vector2 A, Vector2 B, Vector2 C, Vector2 D) CornersOf(Node node)
    {
        var area = node.Area;
        return (ToWindow(area.Corner(1)), ToWindow(area.Corner(0)), ToWindow(area.Corner(3)), ToWindow(area.Corner(2)));
    }

    private void AddPlainQuad(Vector2 a, uint colorA, Vector2 b, uint colorB, Vector2 c, uint colorC, Vector2 d, uint colorD)
    {
        _quads.Use(_atlas.Texture);
        var white = _atlas.WhitePixel;
        _quads.Add(a, white, colorA, b, white, colorB, c, white, colorC, d, white, colorD);
    }

    private void Draw(Image image)
    {
        if (image.Fill <= 0 || image.Color.A <= 0) return;
        var color = Pack(image.Color);
        var (a, b, c, d) = CornersOf(image.Node);
        if (image.Picture is not { } picture)
        {
            (c, d) = (Vector2.Lerp(b, c, image.Fill), Vector2.Lerp(a, d, image.Fill));
            AddPlainQuad(a, color, b, color, c, color, d, color);
            return;
        }
        _quads.Use(_gpuCache.Get(picture));
        if (image.FillsRadially && image.Fill < 1) DrawRadial(a, b, d, image.Fill, color);
        else if (image.BorderPixels > 0)
            DrawNineSlice(a, b, d, picture, image.BorderPixels * ScaleOf(image.Node), image.BorderPixels, color);
        else
        {
            (c, d) = (Vector2.Lerp(b, c, image.Fill), Vector2.Lerp(a, d, image.Fill));
            _quads.Add(a, default, color, b, new(0, 1), color, c, new(image.Fill, 1), color, d, new(image.Fill, 0), color);
        }
        _quads.Use(_atlas.Texture);
    }

    private void Draw(ViewportPicture thing)
    {
        if (thing.Color.A <= 0) return;
        var corner = ViewportToWindow(thing.Node, thing.PixelOffset);
        var color = Pack(thing.Color);
        var (across, up) = (new Vector2(thing.Size.X, 0) * _viewport.Zoom, new Vector2(0, -thing.Size.Y) * _viewport.Zoom);
        if (thing.Picture is not { } picture)
        {
            AddPlainQuad(
                corner + up, color, corner, color, corner + across, color, corner + across + up, color);
            return;
        }
        _quads.Use(_gpuCache.Get(picture));
        _quads.Add(
            corner + up, default, color,
            corner, new(0, 1), color,
            corner + across, Vector2.One, color,
            corner + across + up, new(1, 0), color);
        _quads.Use(_atlas.Texture);
    }

    /// <summary>
    /// Converts a node's relative position on the screen (0 to 1) to window pixels, and adds an offset in logical pixels.
    /// </summary>
    private Vector2 ViewportToWindow(Node node, Vector2 offset) =>
        ToWindow(new Vector2(node.Position.X * Screen.Width, node.Position.Y * Screen.Height) + offset);

    /// <summary>Draws an image whose borders keep their width while its centre is stretched (nine-slice scaling).</summary>
    private void DrawNineSlice(
        Vector2 corner, Vector2 low, Vector2 right, Picture picture, float edge, int pixels, uint color)
    {
        var (across, down) = (right - corner, low - corner);
        var edgeX = MathF.Min(edge / across.Length(), 0.5f);
        var edgeY = MathF.Min(edge / down.Length(), 0.5f);
        var (shareX, shareY) = ((float)pixels / picture.Width, (float)pixels / picture.Height);
        ReadOnlySpan<(float Place, float Picture)> columns =
            [(0, 0), (edgeX, shareX), (1 - edgeX, 1 - shareX), (1, 1)];
        ReadOnlySpan<(float Place, float Picture)> rows =
            [(0, 0), (edgeY, shareY), (1 - edgeY, 1 - shareY), (1, 1)];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
            {
                var (x0, x1, y0, y1) = (columns[x], columns[x + 1], rows[y], rows[y + 1]);
                _quads.Add(
                    On(x0.Place, y0.Place), new(x0.Picture, y0.Picture), color,
                    On(x0.Place, y1.Place), new(x0.Picture, y1.Picture), color,
                    On(x1.Place, y1.Place), new(x1.Picture, y1.Picture), color,
                    On(x1.Place, y0.Place), new(x1.Picture, y0.Picture), color);
            }

        Vector2 On(float x, float y) => corner + across * x + down * y;
    }

    /// <summary>Draws part of an image, clockwise from the top, like a cooldown indicator.</summary>
    private void DrawRadial(Vector2 corner, Vector2 low, Vector2 right, float fill, uint color)
    {
        const int steps = 32;
        var (across, down) = (right - corner, low - corner);
        for (var i = 0; i < fill * steps; i++)
        {
            var (a, b) = (Rim((float)i / steps), Rim(MathF.Min((i + 1f) / steps, fill)));
            var middle = new Vector2(0.5f);
            _quads.Add(On(middle), middle, color, On(a), a, color, On(b), b, color, On(middle), middle, color);
        }

        Vector2 On(Vector2 share) => corner + across * share.X + down * share.Y;

        static Vector2 Rim(float turn)
        {
            var (sine, cosine) = MathF.SinCos(turn * MathF.Tau);
            var longest = MathF.Max(MathF.Abs(sine), MathF.Abs(cosine));
            return new Vector2(0.5f) + new Vector2(sine, -cosine) / (2 * longest);
        }
    }

    /// <summary>Draws the particles of an emitter that belongs to a screen layer, as soft discs among the widgets.</summary>
    private void Draw(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var at = ToWindow(new(particle.Position.X, particle.Position.Y));
            var radius = particle.Size * (emitter.Size?.At(age) ?? 1) * _viewport.Zoom;
            var color = emitter.ColorAt(age);
            if (radius < 1) continue;
            DrawRoundBox(
                at - new Vector2(radius), at + new Vector2(radius), radius, ring: 0, blur: radius / 2, color, color);
        }
    }
}
