namespace Fenwaith.Content;

/// <summary>Dims buttons that can't be pressed yet, because their page has only just opened.</summary>
public sealed class DimUntilPressable : Component
{
    private const float FadeSeconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>Opacity while the buttons can't be pressed yet. The pointer ignores buttons below 0.5.</summary>
    public float BlockedOpacity { get; init; } = 0.55f;
    public float PressableOpacity { get; init; } = 1;

    public override void OnFrame()
    {
        var targetOpacity = ClickDelay.IsOver ? PressableOpacity : BlockedOpacity;
        var maxChange = MathF.Abs(PressableOpacity - BlockedOpacity) * Clock.Delta / FadeSeconds;
        if (Fade.Opacity != targetOpacity) Fade.Opacity += Math.Clamp(targetOpacity - Fade.Opacity, -maxChange, maxChange);
    }
}
