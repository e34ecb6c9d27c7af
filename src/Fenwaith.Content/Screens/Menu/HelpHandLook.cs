namespace Fenwaith.Content;

/// <summary>Animates the hand: it taps, and a ring spreads from its finger.</summary>
public sealed class HelpHandLook : Component
{
    private const float Reach = 9, MinCardHeight = 200;
    private const double Seconds = 1.1;

    public required Node Finger { get; init; }
    public required Arc Ring { get; init; }

    public override void Frame()
    {
        if (Node.Parent!.Area.Size.Y > MinCardHeight) Node.Pin(1, 0.5f, 70); // at the edge of a card, the hand would point between two cards
        var share = (float)(Clock.SinceStart % Seconds / Seconds);
        var away = MathF.Min(1, MathF.Abs(share - 0.15f) * 3); // down fast, up slowly
        Finger.Area.Shift = new Vector2(Reach, -Reach) * away;
        Ring.Color = Color.White.Fade(1 - share);
        Ring.Node.LocalScale = new(0.3f + share, 0.3f + share, 1);
    }
}
