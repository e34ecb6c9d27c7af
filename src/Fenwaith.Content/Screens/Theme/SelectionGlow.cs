namespace Fenwaith.Content;

/// <summary>A glow behind the item that has just been selected. It starts when its node is switched on.</summary>
public static class SelectionGlow
{
    private static readonly Color _glowColor = Theme.PrimaryColor.Mix(Color.White, 0.25f);

    /// <param name="radius">A little more than the radius of the item in front of the glow.</param>
    public static Node Build(float radius) => new Node("Shine", isOn: false)
    {
        new Emitter
        {
            BurstCount = 1, MovesWithNode = true, Lifetime = 1.4f,
            StartSize = radius, SizeCurve = new((0, 0.5f), (0.35f, 1)), Variation = 0,
            StartColor = _glowColor.Fade(0.42f), EndColor = _glowColor.Fade(0),
        },
    }.Pin(PinPoint.Centre);
}
