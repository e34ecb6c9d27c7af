namespace Fenwaith.Engine;

/// <summary>The filter for the pointer or a finger, which press whatever is below them.</summary>
internal sealed class HandFilter : PressFilter
{
    /// <summary>Logical pixels by which a hand can move between two presses that are meant for the same place.</summary>
    private const float Tremble = 24;

    /// <summary>Position in the last frame, or null if there was none.</summary>
    private Vector2? _hand;

    /// <summary>Where another button has appeared below the hand. Presses near this point are ignored for a moment.</summary>
    private Vector2 _waitsAt;

    private Vector2 _pressedAt;
    private double _pressed = double.NegativeInfinity;

    /// <summary>Called once per frame, before presses are handled.</summary>
    public void Follow(Vector2 hand)
    {
        if (_hand is { } before)
        {
            // Only the old position shows whether another button has appeared. The one at the new position may have been there for long.
            var isNew = Look(Widgets.ButtonAt(before, out var isTurned));
            if (isNew && !isTurned && !KnowsTheWay(before))
            {
                _waitsAt = before;
                Wait();
            }
            if (!IsNear(hand, _waitsAt)) WaitNoMore();
        }
        if (_hand != hand) Look(Widgets.ButtonAt(hand, out _));
        _hand = hand;
    }

    /// <summary>Called once per frame for a finger that may be lifted. For a second it may still press the same place again.</summary>
    public void FollowLifted()
    {
        if (Clock.SinceStart >= _pressed + Seconds) Forget();
        else if (_hand is { } hand) Follow(hand);
    }

    public override bool Allows(Button button)
    {
        (_pressed, _pressedAt) = (Clock.SinceStart, _hand ?? default);
        return base.Allows(button);
    }

    public override void Forget()
    {
        base.Forget();
        (_pressed, _hand) = (double.NegativeInfinity, null);
    }

    /// <summary>
    /// Whether the player has just pressed something elsewhere, and has moved to where the next button appears before it was there.
    /// </summary>
    private bool KnowsTheWay(Vector2 hand) => Clock.SinceStart < _pressed + Seconds && !IsNear(hand, _pressedAt);

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < Tremble * Tremble;
}
