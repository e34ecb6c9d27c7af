namespace Fenwaith.Content;

/// <summary>Dims buttons that can't be pressed yet, because their page has only just opened.</summary>
public sealed class DimUntilSeen : Component
{
    private const float FadeSeconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>
    /// Opacity while the buttons can't be pressed yet. The default is above 0.5, because the pointer ignores fainter buttons. A button that
    /// appears under the pointer is blocked for a second, which should start when the page opens, and not when the buttons become brighter.
    /// </summary>
    public float UnseenOpacity { get; init; } = 0.55f;
    /// <summary>Opacity once the buttons can be pressed.</summary>
    public float SeenOpacity { get; init; } = 1;

    public override void Frame()
    {
        var wanted = HangarPage.AcceptsClicks ? SeenOpacity : UnseenOpacity;
        var step = MathF.Abs(SeenOpacity - UnseenOpacity) * Clock.Delta / FadeSeconds;
        if (Fade.Opacity != wanted) Fade.Opacity += Math.Clamp(wanted - Fade.Opacity, -step, step);
    }
}
