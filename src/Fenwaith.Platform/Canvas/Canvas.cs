namespace Fenwaith.Platform;

/// <summary>Draws widgets at the resolution of the window, and labels that are part of the world.</summary>
internal sealed class Canvas
{
    private readonly WidgetSurface _surface = new();
    private readonly RoundedBoxPainter _boxes;
    private readonly ImagePainter _images;
    private readonly PanelPainter _panels;
    private readonly ShapePainter _shapes;
    private readonly TextPainter _texts;
    private readonly TextEntryPainter _textEntries;
    private readonly WorldTextPainter _worldTexts;

    public Canvas(GpuCache gpuCache)
    {
        _boxes = new(_surface);
        _images = new(_surface, gpuCache);
        _panels = new(_surface, _boxes);
        _shapes = new(_surface);
        _texts = new(_surface);
        _textEntries = new(_surface, _texts);
        _worldTexts = new(_surface);
    }

    /// <summary>Whether to leave out the shadows of panels, which are slow without a graphics card.</summary>
    public bool IsLowQuality { get; set; }

    /// <summary>Starts to draw to a part of the window, until <see cref="End"/> is called.</summary>
    /// <param name="isStretched">
    /// Whether the texture has to be filtered, as for <see cref="DrawInWorld"/>, which doesn't align with pixels.
    /// </param>
    public void Begin(Viewport viewport, bool isStretched = false)
    {
        var quads = _surface.Quads;
        quads.IsStretched = isStretched;
        _surface.Viewport = viewport;
        _surface.Atlas.Texture.GrowIfNeeded(); // may replace the texture, so do this first
        quads.UseTexture(_surface.Atlas.Texture.Id);

        if (!viewport.HasBars) return;
        // Keep the bars beside the game's picture free.
        var corner = new Vector2(viewport.X, viewport.Y);
        quads.BeginClip((corner, corner + new Vector2(viewport.Width, viewport.Height)));
    }

    public void End()
    {
        _surface.Quads.DrawQueued();
        if (_surface.Viewport.HasBars) _surface.Quads.EndClip();
    }

    /// <summary>Draws the next widget of the stage's list, or ends the clip or fade around earlier ones.</summary>
    public void Draw(Component widget)
    {
        switch (widget)
        {
            case Clip clip: _surface.Quads.BeginClip(_surface.GetBox(clip.Node)); break;
            case ClipEnd: _surface.Quads.EndClip(); break;
            case Fade fade: BeginFade(fade); break;
            case FadeEnd: _surface.Quads.EndFade(); break;
            case RoundedPanel panel: _panels.Draw(panel, hasShadow: !IsLowQuality); break;
            case Image image: _images.Draw(image); break;
            case Label label: _texts.Draw(label); break;
            case TextEntry entry: _textEntries.Draw(entry); break;
            case Icon icon: _shapes.Draw(icon); break;
            case Arc arc: _shapes.Draw(arc); break;
            case CircleSector sector: _shapes.Draw(sector); break;
            case Emitter emitter: DrawParticles(emitter); break;
            case ViewportText text: _texts.Draw(text); break;
            case ViewportImage image: _images.Draw(image); break;
        }
    }

    public void DrawInWorld(Label label, Camera camera) => _worldTexts.Draw(label, camera);

    private void BeginFade(Fade fade)
    {
        var (topLeft, bottomRight) = _surface.GetBox(fade.Node);
        _surface.Quads.BeginFade((topLeft + bottomRight) / 2, fade.Zoom, fade.Opacity);
    }

    /// <summary>Draws the particles of an emitter that belongs to a screen layer, as soft discs.</summary>
    private void DrawParticles(Emitter emitter)
    {
        const float minRadius = 1; // smaller ones can hardly be seen
        foreach (ref readonly var particle in emitter.Particles)
        {
            var position = _surface.ToWindow(new(particle.Position.X, particle.Position.Y));
            var radius = emitter.GetRadius(particle) * _surface.Viewport.Zoom;
            if (radius < minRadius) continue;
            var corner = new Vector2(radius);
            var color = emitter.GetColor(particle);
            _boxes.Draw(new(position - corner, position + corner, radius, color, color) { Blur = radius / 2 });
        }
    }
}
