namespace Fenwaith.Content;

/// <summary>Lights up a button of the battle HUD while it is pressed, so that a player in combat notices it at a glance.</summary>
public sealed class PressHighlight : Component
{
    private const float FadeSeconds = 0.25f, MaxBrightness = 0.45f;

    public required Button Button { get; init; }
    public required RoundedPanel Background { get; init; }

    private Color _normalColor;
    private float _highlight;

    public override void OnCreated() => _normalColor = Background.Color;

    public override void OnFrame()
    {
        var highlight = Button.IsPressed ? 1 : Math.Max(_highlight - Clock.Delta / FadeSeconds, 0);
        if (highlight == _highlight) return;
        _highlight = highlight;
        Background.Color = _normalColor.Mix(Color.White, MaxBrightness * highlight);
    }
}
