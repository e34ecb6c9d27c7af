namespace Fenwaith.Content;

/// <summary>Lights up a button of the battle HUD while it is pressed, so that a player in combat notices it at a glance.</summary>
public sealed class PressLight : Component
{
    private const float FadeSeconds = 0.25f, Strength = 0.45f;

    public required Button Button { get; init; }
    public required RoundBox Plate { get; init; }

    private Color _dark;
    private float _light;

    public override void Created() => _dark = Plate.Color;

    public override void Frame()
    {
        var light = Button.IsPressed ? 1 : Math.Max(_light - Clock.Delta / FadeSeconds, 0);
        if (light == _light) return;
        _light = light;
        Plate.Color = _dark.Mix(Color.White, Strength * light);
    }
}
