namespace Fenwaith.Content;

/// <summary>Animates the hand that shows new players where to tap: it taps, and a ring spreads from its finger.</summary>
public sealed class HelpHandAnimation : Component
{
    private const float TapDistance = 9, MinCardHeight = 200;
    private const double TapSeconds = 1.1;

    public required Node Finger { get; init; }
    public required Arc Ring { get; init; }

    public override void OnFrame()
    {
        // On a large card, moves the hand away from the edge, where it would seem to point between two cards.
        if (Node.Parent!.Area.Size.Y > MinCardHeight) Node.Pin(PinPoint.Right, insetX: 70);
        var progress = (float)(Clock.RealTime % TapSeconds / TapSeconds);
        var liftFraction = MathF.Min(1, MathF.Abs(progress - 0.15f) * 3); // the finger moves down fast and up slowly
        Finger.Area.VisualOffset = new Vector2(TapDistance, -TapDistance) * liftFraction;
        Ring.Color = Color.White.Fade(1 - progress);
        Ring.Node.LocalScale = new(0.3f + progress, 0.3f + progress, 1);
    }
}
