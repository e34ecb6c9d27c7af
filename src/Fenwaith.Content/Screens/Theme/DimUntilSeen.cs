namespace Fenwaith.Content;

/// <summary>Dims a part that can't be pressed yet, because its page has only just opened.</summary>
public sealed class DimUntilSeen : Component
{
    private const float Seconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>
    /// Opacity while the part can't be pressed yet. The default is above 0.5, because the pointer ignores fainter buttons. A button that
    /// appears below the pointer is blocked for a second, and this second should begin when the page opens.
    /// </summary>
    public float UnseenOpacity { get; init; } = 0.55f;
    /// <summary>Opacity once the part can be pressed.</summary>
    public float SeenOpacity { get; init; } = 1;

    public override void Frame()
    {
        var wanted = HangarPage.AcceptsClicks ? SeenOpacity : UnseenOpacity;
        var step = MathF.Abs(SeenOpacity - UnseenOpacity) * Clock.Delta / Seconds;
        if (Fade.Opacity != wanted) Fade.Opacity += Math.Clamp(wanted - Fade.Opacity, -step, step);
    }
}
