namespace Fenwaith.Engine;

/// <summary>
/// Keeps a hand from pressing what it can't have seen yet: the second half of a double click was meant for what stood there before. When
/// something else comes under a hand that stays, its presses do nothing for a moment. What is still the same can be pressed as fast as one
/// likes, and so can whatever the hand goes to.
/// </summary>
/// <remarks>
/// The pointer and each finger have a <see cref="HandFilter"/>, and what Enter would press has an <see cref="EnterFilter"/>. Two more guards
/// know nothing of hands: an <see cref="Button.IsIdle">idle</see> button takes no press from any of them, and a <see cref="LateEscape"/>
/// leaves no page.
/// </remarks>
internal abstract class PressFilter
{
    /// <summary>How long something new can't be pressed, and for how long a press explains what comes after it.</summary>
    protected const double Seconds = 1;

    /// <summary>What was there at the last look, and a sum of what it said.</summary>
    private Button? _button;
    private int _words;

    private double _waitsUntil;

    /// <summary>The last press led back. So may the next one: whoever leaves page after page needn't wait.</summary>
    private bool _hasLedBack;

    /// <summary>Asked with each press. What acts on the press itself, as the controls of a battle do, never waits.</summary>
    public virtual bool Allows(Button button)
    {
        if (button.IsIdle?.Invoke() == true) return false;
        var leadsBack = button.Key == Key.Escape && Subject(button) == button.Node;
        if (Clock.SinceStart < _waitsUntil && button.Clicked != null && !(leadsBack && _hasLedBack)) return false;
        _hasLedBack = leadsBack;
        return true;
    }

    public virtual void Forget() => (_button, _words, _waitsUntil, _hasLedBack) = (null, 0, 0, false);

    protected void Wait() => _waitsUntil = Clock.SinceStart + Seconds;
    protected void WaitNoMore() => _waitsUntil = 0;

    /// <returns>Whether it is another button than at the last look, or says something else.</returns>
    protected bool Look(Button? button)
    {
        var (before, words) = (_button, _words);
        (_button, _words) = (button, button == null ? 0 : WordsOf(Subject(button)));
        return button != null && (button != before || words != _words);
    }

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
