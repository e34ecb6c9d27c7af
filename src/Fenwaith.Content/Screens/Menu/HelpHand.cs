namespace Fenwaith.Content;

/// <summary>The hand that shows new players where to tap.</summary>
public static class HelpHand
{
    private const float HandSize = 64, RingSize = 56;

    // The index finger, the fist, the thumb, and the gaps between the other fingers
    private static readonly VectorIcon _handIcon = new(
        new([new(8, 2.4f), new(9.4f, 1.4f), new(10.8f, 2.4f), new(10.8f, 13), new(8, 13)], Width: 0),
        new([new(8, 10.5f), new(18, 10.5f), new(19, 11.8f), new(18.6f, 17), new(16.2f, 22), new(9, 22), new(6.4f, 17)], Width: 0),
        new([new(3, 13.2f), new(4.8f, 12.2f), new(8.8f, 15.6f), new(7.8f, 18.8f)], Width: 0),
        new([new(12, 11), new(12, 14)], Width: 0.7f, IsClosed: false, Brightness: -0.45f),
        new([new(15, 11), new(15, 14)], Width: 0.7f, IsClosed: false, Brightness: -0.45f));

    [Resource(MenuTour.HandTemplatePath)]
    internal static Node BuildHand()
    {
        var ring = new Arc();
        var finger = new Node("Finger", size: new(HandSize, HandSize))
        {
            Icons.BuildIcon(_handIcon, HandSize, Color.Black.Fade(0.45f)).Pin(PinPoint.Centre, 2, -3),
            Icons.BuildIcon(_handIcon, HandSize).Fill(),
        }.Pin(new(0.4f, 0.94f)); // the position of the fingertip in the icon
        return new Node("TapPointer", size: new(1, 1)) // the point at which the finger taps
        {
            new Node("Ring", size: new(RingSize, RingSize)) { ring },
            finger,
            new HelpHandAnimation { Finger = finger, Ring = ring },
        }.Pin(PinPoint.Right, 10, 4); // positions the hand beside the price on a button
    }

    /// <summary>A separate hand on the rank badge. It invites new players to open their statistics.</summary>
    internal static Node BuildStatisticsHint()
    {
        var animator = new Animator();
        var hint = new Node("Hint", isOn: false) { animator, BuildHand() }.Fill();
        return new Node("TapHere") { hint, new TapHereIndicator { Animator = animator } }.Fill();
    }
}

/// <summary>Animates the hand that shows new players where to tap: it taps, and a ring spreads from its finger.</summary>
internal sealed class HelpHandAnimation : Component
{
    private const float TapDistance = 9, MinCardHeight = 200;
    private const double TapSeconds = 1.1;
    private const float TouchMoment = 0.15f; // when the finger touches the button, as a fraction of each tap

    public required Node Finger { get; init; }
    public required Arc Ring { get; init; }

    public override void OnFrame()
    {
        // On a large card, moves the hand away from the edge, where it would seem to point between two cards.
        if (Node.Parent!.Area.Size.Y > MinCardHeight) Node.Pin(PinPoint.Right, insetX: 70);
        var progress = (float)(Clock.RealTime % TapSeconds / TapSeconds);
        // the finger moves down fast and up slowly
        var liftFraction = MathF.Min(1, MathF.Abs(progress - TouchMoment) * 3);
        Finger.Area.VisualOffset = new Vector2(TapDistance, -TapDistance) * liftFraction;
        Ring.Color = Color.White.Fade(1 - progress);
        Ring.Node.LocalScale = new(0.3f + progress, 0.3f + progress, 1);
    }
}
