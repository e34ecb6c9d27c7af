namespace Fenwaith.Engine;

/// <summary>For the pointer or a finger, which presses what lies at its place.</summary>
internal sealed class HandFilter : PressFilter
{
    /// <summary>In units of the screen, how far a hand strays that wants to press the same place again.</summary>
    private const float Tremble = 24;

    /// <summary>None while the hand is nowhere.</summary>
    private Vector2? _hand;

    /// <summary>Where something else has come under it.</summary>
    private Vector2 _waitsAt;

    private Vector2 _pressedAt;
    private double _pressed = double.NegativeInfinity;

    /// <summary>Told once a frame, before anything is pressed.</summary>
    public void Follow(Vector2 hand)
    {
        if (_hand is { } before)
        {
            // Only the place where the hand was tells whether something else has come. At the new one it may find what has been there for long.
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

    /// <summary>A finger that has been lifted may come down again at the same place, but not for long.</summary>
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

    /// <summary>The player has opened a page and gone on to where its button will be, before it was there.</summary>
    private bool KnowsTheWay(Vector2 hand) => Clock.SinceStart < _pressed + Seconds && !IsNear(hand, _pressedAt);

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < Tremble * Tremble;
}
