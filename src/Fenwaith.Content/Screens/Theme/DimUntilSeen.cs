namespace Fenwaith.Content;

/// <summary>Dims something that can't be pressed yet because its page has only just opened.</summary>
public sealed class DimUntilSeen : Component
{
    private const float Seconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>
    /// Opacity while it can't be pressed yet, and afterwards. At 0.55, a button already counts as being under the pointer. If that only
    /// began later, a pointer that rests there would have to wait once more.
    /// </summary>
    public float UnseenOpacity { get; init; } = 0.55f;
    public float SeenOpacity { get; init; } = 1;

    public override void Frame()
    {
        var wanted = HangarPage.AcceptsClicks ? SeenOpacity : UnseenOpacity;
        var step = MathF.Abs(SeenOpacity - UnseenOpacity) * Clock.Delta / Seconds;
        if (Fade.Opacity != wanted) Fade.Opacity += Math.Clamp(wanted - Fade.Opacity, -step, step);
    }
}
