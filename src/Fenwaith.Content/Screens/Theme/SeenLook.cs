namespace Fenwaith.Content;

/// <summary>Shows that something can't be pressed yet because its page has only just come.</summary>
public sealed class SeenLook : Component
{
    private const float Seconds = 0.12f;

    public required Fade Fade { get; init; }

    /// <summary>
    /// Strength until it can be pressed, and from then on. A button is still clear enough to be under the pointer: one that came there
    /// only then would keep a resting hand waiting once more.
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
