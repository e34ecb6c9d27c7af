namespace Fenwaith.Game;

/// <summary>Lights up around the player's gold while a page says what it can be changed for.</summary>
public sealed class GoldIndicatorController : Component, IKnown
{
    private const double SecondsBefore = 0.2;

    /// <summary>Their number "State" is 1 while they are lit.</summary>
    public required IReadOnlyList<Motions> animators { get; init; }

    private Routine? _coming;

    /// <summary>On each purse of the scene.</summary>
    public static void LightAll(bool isLit)
    {
        foreach (var indicator in Known<GoldIndicatorController>.All)
            if (isLit) indicator.Activate();
            else indicator.Deactivate();
    }

    public void Activate()
    {
        _coming?.Stop();
        _coming = After(SecondsBefore, () => Set(1));
    }

    public void Deactivate()
    {
        _coming?.Stop();
        Set(0);
    }

    private void Set(int state)
    {
        foreach (var animator in animators) animator.Set(FramePanel.STATE_NAME, state);
    }
}
