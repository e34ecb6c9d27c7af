namespace Fenwaith.Game;

/// <summary>Highlights the player's gold while the shop shows what it can be exchanged for.</summary>
public sealed class GoldIndicatorController : Component, IKnown
{
    private const double SecondsBefore = 0.2;

    /// <summary>Animations that highlight the gold while their parameter "State" is 1.</summary>
    public required IReadOnlyList<Motions> animators { get; init; }

    private Routine? _coming;

    /// <summary>Turns the highlight on or off wherever the player's gold is shown.</summary>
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
