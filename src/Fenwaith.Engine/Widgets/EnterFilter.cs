namespace Fenwaith.Engine;

/// <summary>The filter for Enter and Space. They press the button with the keyboard focus or, without one, the main button.</summary>
internal sealed class EnterFilter : PressFilter
{
    private double _expects = double.NegativeInfinity;

    /// <summary>Called once per frame with the button that Enter would press.</summary>
    public void Follow(Button? button)
    {
        if (!Look(button)) return;
        if (Clock.SinceStart < _expects + Seconds) WaitNoMore();
        else Wait();
    }

    /// <summary>The player has done something else. If a new button appears now, it's the result, and can be pressed at once.</summary>
    public void Expect() => _expects = Clock.SinceStart;

    /// <summary>The player has moved the keyboard focus to a button, which can therefore be pressed at once.</summary>
    public void Choose(Button? button)
    {
        WaitNoMore();
        Look(button);
    }

    public override void Forget()
    {
        base.Forget();
        _expects = double.NegativeInfinity;
    }
}
