namespace Fenwaith.Engine;

/// <summary>For Enter and Space, which press the button that the keys have led to, or the filled one.</summary>
internal sealed class EnterFilter : PressFilter
{
    private double _expects = double.NegativeInfinity;

    /// <summary>Told once a frame what Enter would press.</summary>
    public void Follow(Button? button)
    {
        if (!Look(button)) return;
        if (Clock.SinceStart < _expects + Seconds) WaitNoMore();
        else Wait();
    }

    /// <summary>The player has done something else, and what comes now is the answer.</summary>
    public void Expect() => _expects = Clock.SinceStart;

    /// <summary>The keys have led the player there.</summary>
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
