namespace Fenwaith.Engine;

/// <summary>
/// Keeps the presses of one hand from what is new under it: the second half of a double click was meant for what stood there before.
/// What stays as it is can be pressed as fast as one likes, and so can whatever the hand has moved to.
/// </summary>
internal sealed class PressFilter
{
    private const double Seconds = 1;

    /// <summary>In units of the screen, how far a hand strays that wants to press the same place again.</summary>
    private const float Tremble = 24;

    private Button? _button;
    private int _words;

    /// <summary>The last press led back. So may the next one: whoever leaves page after page needn't wait.</summary>
    private bool _isLeaving;

    /// <summary>None while the hand is nowhere.</summary>
    private Vector2? _at;
    private Vector2 _restsAt, _pressedAt;
    private double _until, _pressed = double.NegativeInfinity, _asked = double.NegativeInfinity;

    /// <summary>Asked with each press. What acts on the press itself, as the controls of a battle do, never waits.</summary>
    public bool Allows(Button button)
    {
        (_pressed, _pressedAt) = (Clock.SinceStart, _at ?? default);
        if (button.IsIdle?.Invoke() == true) return false;
        var isBack = button.Key == Key.Escape && Subject(button) == button.Node;
        if (button.Clicked != null && Clock.SinceStart < _until && !(isBack && _isLeaving)) return false;
        _isLeaving = isBack;
        return true;
    }

    /// <summary>Told once a frame where the hand is, before anything is pressed.</summary>
    public void Follow(Vector2 at)
    {
        // Whether something is new shows where the hand was: elsewhere it may only have moved to what was there already.
        var isNew = Look(Widgets.ButtonAt(_at ?? at, out var isTurned));
        if (_at is { } before && isNew && !isTurned && !IsAnswerFor(before)) (_until, _restsAt) = (Clock.SinceStart + Seconds, before);
        if (!IsNear(at, _restsAt)) _until = 0;
        if (_at != null && _at != at) Look(Widgets.ButtonAt(at, out _));
        _at = at;
    }

    /// <summary>A finger that has been lifted may come down again at the same place, but not for long.</summary>
    public void FollowLifted()
    {
        if (Clock.SinceStart >= _pressed + Seconds) Forget();
        else if (_at is { } at) Follow(at);
    }

    /// <summary>The same for a key, whose place is the button that it would press.</summary>
    public void Follow(Button? button)
    {
        if (Look(button)) _until = Clock.SinceStart < _asked + Seconds ? 0 : Clock.SinceStart + Seconds;
    }

    /// <summary>The player has done something else, and what comes now is the answer.</summary>
    public void Expect() => _asked = Clock.SinceStart;

    /// <summary>The player has chosen it himself.</summary>
    public void Choose(Button? button)
    {
        _until = 0;
        Look(button);
    }

    public void Forget()
    {
        (_pressed, _asked, _at) = (double.NegativeInfinity, double.NegativeInfinity, null);
        Choose(null);
    }

    /// <summary>A page that he has opened comes to a hand that has gone on to where it will be: he knows the way.</summary>
    private bool IsAnswerFor(Vector2 hand) => Clock.SinceStart < _pressed + Seconds && !IsNear(hand, _pressedAt);

    /// <returns>Whether it is another button than at the last look, or says something else.</returns>
    private bool Look(Button? button)
    {
        var (before, words) = (_button, _words);
        (_button, _words) = (button, button == null ? 0 : WordsOf(Subject(button)));
        return button != null && (button != before || words != _words);
    }

    private static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < Tremble * Tremble;

    /// <summary>What a button acts on: the row of a list, which may get another content, or the question that a window asks.</summary>
    private static Node Subject(Button button)
    {
        for (var node = button.Node; node.Parent is { } parent; node = parent)
            if (parent.Get<RowList>() != null || node.Get<ScreenLayer>() is { KeepsKeys: true }) return node;
        return button.Node;
    }

    /// <summary>Numbers count down by themselves and are the same offer as before.</summary>
    private static int WordsOf(Node node, int sum = 0)
    {
        if (node.Get<Label>() is { } label)
            foreach (var letter in label.Text)
                if (char.IsLetter(letter)) sum = sum * 31 + letter;
        for (var i = 0; i < node.ChildCount; i++) sum = WordsOf(node.Child(i), sum);
        return sum;
    }
}
