using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Draws widgets at the resolution of the window.</summary>
internal sealed partial class Canvas
{
    private readonly GpuCache _gpuCache;
    private readonly QuadBatch _quads = new();
    private readonly TextureAtlas _atlas;
    private Viewport _viewport;

    public Canvas(GpuCache gpuCache)
    {
        _gpuCache = gpuCache;
        _atlas = new TextureAtlas(_quads.Draw);
        _quads.BeforeDraw += _atlas.PrepareTexture;
    }

    /// <summary>Whether to leave out the shadows of panels. Without a graphics card, they take as long to draw as all letters.</summary>
    public bool IsLowQuality { get; set; }

    /// <param name="isStretched">Whether the texture has to be filtered, because letters in the world don't align with the window's
    /// pixels.</param>
    public void Begin(Viewport viewport, bool isStretched = false)
    {
        _quads.IsStretched = isStretched;
        _viewport = viewport;
        Widgets.Current.Zoom = viewport.Zoom;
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
            case Clip clip: _quads.BeginClip(GetBox(clip.Node)); break;
            case ClipEnd: _quads.EndClip(); break;
            case Fade fade: Begin(fade); break;
            case FadeEnd: _quads.EndFade(); break;
            case RoundedPanel panel: Draw(panel); break;
            case Image image: Draw(image); break;
            case Label label: Draw(label); break;
            case TextEntry entry: Draw(entry); break;
            case Icon icon: Draw(icon); break;
            case Arc arc: Draw(arc); break;
            case CircleSector slice: Draw(slice); break;
            case Emitter emitter: Draw(emitter); break;
            case ViewportText text: Draw(text); break;
            case ViewportImage texture: Draw(texture); break;
        }
    }

    private void Begin(Fade fade)
    {
        var (topLeft, bottomRight) = GetBox(fade.Node);
        _quads.BeginFade((topLeft + bottomRight) / 2, fade.Zoom, fade.Opacity);
    }

    /// <summary>Converts a logical pixel to a window pixel.</summary>
    private Vector2 ToWindow(Vector2 logicalPixel) => new(
        _viewport.X + logicalPixel.X * _viewport.Zoom,
        _viewport.Y + (Screen.Height - logicalPixel.Y) * _viewport.Zoom);

    /// <summary>Returns the number of window pixels per local unit of a widget.</summary>
    private float GetScale(Node node) => node.WorldScale.X * _viewport.Zoom;

    private static uint PackColor(Color color) => BlendedTriangles.PackColor(color, color.A);

    private static bool IsUpright(Node node) => MathF.Abs(node.Rotation.Z) < 1e-4f;

    /// <summary>Returns the upper left and the lower right corner of a widget in window pixels.</summary>
    private (Vector2 TopLeft, Vector2 BottomRight) GetBox(Node node) => (ToWindow(node.Area.Corner(1)), ToWindow(node.Area.Corner(3)));

    /// <summary>Returns all corners of a widget in window pixels, counter-clockwise from the upper left one.</summary>
    private (Vector2 A, Vector2 B, Vector2 C, Vector2 D) GetCorners(Node node)
    {
        var area = node.Area;
        return (ToWindow(area.Corner(1)), ToWindow(area.Corner(0)), ToWindow(area.Corner(3)), ToWindow(area.Corner(2)));
    }

    /// <summary>Draws a quad without a texture. Its colours are packed; see <see cref="BlendedTriangles.PackColor"/>.</summary>
    public void AddPlainQuad(Vector2 a, uint colorA, Vector2 b, uint colorB, Vector2 c, uint colorC, Vector2 d, uint colorD)
    {
        _quads.Use(_atlas.Texture);
        var whitePixel = _atlas.WhitePixel;
        _quads.Add(a, whitePixel, colorA, b, whitePixel, colorB, c, whitePixel, colorC, d, whitePixel, colorD);
    }

    private void Draw(Image image)
    {
        if (image.FillFraction <= 0 || image.Color.A <= 0) return;
        var color = PackColor(image.Color);
        var (a, b, c, d) = GetCorners(image.Node);
        if (image.Picture is not { } texture)
        {
            (c, d) = (Vector2.Lerp(b, c, image.FillFraction), Vector2.Lerp(a, d, image.FillFraction));
            AddPlainQuad(a, color, b, color, c, color, d, color);
            return;
        }
        _quads.Use(_gpuCache.Get(texture));
        if (image.FillsRadially && image.FillFraction < 1) DrawRadial(a, b, d, image.FillFraction, color);
        else if (image.BorderPixels > 0)
            DrawNineSlice(a, b, d, texture, image.BorderPixels * GetScale(image.Node), image.BorderPixels, color);
        else
        {
            (c, d) = (Vector2.Lerp(b, c, image.FillFraction), Vector2.Lerp(a, d, image.FillFraction));
            _quads.Add(a, default, color, b, new(0, 1), color, c, new(image.FillFraction, 1), color, d, new(image.FillFraction, 0), color);
        }
        _quads.Use(_atlas.Texture);
    }

    private void Draw(ViewportImage widget)
    {
        if (widget.Color.A <= 0) return;
        var corner = ViewportToWindow(widget.Node, widget.PixelOffset);
        var color = PackColor(widget.Color);
        var (widthVector, heightVector) = (new Vector2(widget.Size.X, 0) * _viewport.Zoom, new Vector2(0, -widget.Size.Y) * _viewport.Zoom);
        if (widget.Picture is not { } texture)
        {
            AddPlainQuad(
                corner + heightVector, color, corner, color, corner + widthVector, color, corner + widthVector + heightVector, color);
            return;
        }
        _quads.Use(_gpuCache.Get(texture));
        _quads.Add(
            corner + heightVector, default, color,
            corner, new(0, 1), color,
            corner + widthVector, Vector2.One, color,
            corner + widthVector + heightVector, new(1, 0), color);
        _quads.Use(_atlas.Texture);
    }

    /// <summary>
    /// Converts a node's relative position on the screen (0 to 1) to window pixels, and adds an offset in logical pixels.
    /// </summary>
    private Vector2 ViewportToWindow(Node node, Vector2 offset) =>
        ToWindow(new Vector2(node.Position.X * Screen.Width, node.Position.Y * Screen.Height) + offset);

    /// <summary>Draws an image whose borders keep their width while its centre is stretched (nine-slice scaling).</summary>
    private void DrawNineSlice(
        Vector2 upperLeft, Vector2 lowerLeft, Vector2 upperRight, Picture texture, float borderWidth, int borderPixels, uint color)
    {
        var (widthVector, heightVector) = (upperRight - upperLeft, lowerLeft - upperLeft);
        var borderX = MathF.Min(borderWidth / widthVector.Length(), 0.5f);
        var borderY = MathF.Min(borderWidth / heightVector.Length(), 0.5f);
        var (textureBorderX, textureBorderY) = ((float)borderPixels / texture.Width, (float)borderPixels / texture.Height);
        ReadOnlySpan<(float Position, float TextureCoordinate)> columns =
            [(0, 0), (borderX, textureBorderX), (1 - borderX, 1 - textureBorderX), (1, 1)];
        ReadOnlySpan<(float Position, float TextureCoordinate)> rows =
            [(0, 0), (borderY, textureBorderY), (1 - borderY, 1 - textureBorderY), (1, 1)];
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
            {
                var (x0, x1, y0, y1) = (columns[x], columns[x + 1], rows[y], rows[y + 1]);
                _quads.Add(
                    GetPoint(x0.Position, y0.Position), new(x0.TextureCoordinate, y0.TextureCoordinate), color,
                    GetPoint(x0.Position, y1.Position), new(x0.TextureCoordinate, y1.TextureCoordinate), color,
                    GetPoint(x1.Position, y1.Position), new(x1.TextureCoordinate, y1.TextureCoordinate), color,
                    GetPoint(x1.Position, y0.Position), new(x1.TextureCoordinate, y0.TextureCoordinate), color);
            }

        Vector2 GetPoint(float x, float y) => upperLeft + widthVector * x + heightVector * y;
    }

    /// <summary>Draws part of an image, clockwise from the top, like a cooldown indicator.</summary>
    private void DrawRadial(Vector2 upperLeft, Vector2 lowerLeft, Vector2 upperRight, float fraction, uint color)
    {
        const int steps = 32;
        var (widthVector, heightVector) = (upperRight - upperLeft, lowerLeft - upperLeft);
        for (var i = 0; i < fraction * steps; i++)
        {
            var (a, b) = (GetRimPoint((float)i / steps), GetRimPoint(MathF.Min((i + 1f) / steps, fraction)));
            var centre = new Vector2(0.5f);
            _quads.Add(GetPoint(centre), centre, color, GetPoint(a), a, color, GetPoint(b), b, color, GetPoint(centre), centre, color);
        }

        Vector2 GetPoint(Vector2 relativePoint) => upperLeft + widthVector * relativePoint.X + heightVector * relativePoint.Y;

        static Vector2 GetRimPoint(float turnFraction)
        {
            var (sin, cos) = MathF.SinCos(turnFraction * MathF.Tau);
            var maxComponent = MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
            return new Vector2(0.5f) + new Vector2(sin, -cos) / (2 * maxComponent);
        }
    }

    /// <summary>Draws the particles of an emitter that belongs to a screen layer, as soft discs among the widgets.</summary>
    private void Draw(Emitter emitter)
    {
        foreach (ref readonly var particle in emitter.Particles)
        {
            var age = particle.Age / particle.Lifetime;
            var position = ToWindow(new(particle.Position.X, particle.Position.Y));
            var radius = particle.Size * (emitter.SizeCurve?.Evaluate(age) ?? 1) * _viewport.Zoom;
            var color = emitter.GetColor(age);
            if (radius < 1) continue;
            DrawRoundedBox(
                position - new Vector2(radius), position + new Vector2(radius), radius, lineWidth: 0, blur: radius / 2, color, color);
        }
    }
}
