namespace Fenwaith.Content;

/// <summary>Dims something that can't be pressed yet because its page has only just opened.</summary>
public sealed class SeenLook : Component
{
    private const float Seconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>
    /// Opacity while it can't be pressed yet, and afterwards. At 0.55, a button already counts as being under the pointer. If that only
    /// began later, a pointer that rests there would have to wait once more.
    /// </summary>
    public float Unseen { get; init; } = 0.55f;
    public float Seen { get; init; } = 1;

    public override void Frame()
    {
        var wanted = HangarPage.IsSeen ? Seen : Unseen;
        var step = MathF.Abs(Seen - Unseen) * Clock.Delta / Seconds;
        if (Fade.Strength != wanted) Fade.Strength += Math.Clamp(wanted - Fade.Strength, -step, step);
    }
}
