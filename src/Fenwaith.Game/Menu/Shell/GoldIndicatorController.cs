namespace Fenwaith.Game;

/// <summary>Highlights the player's gold balance while the shop offers to exchange gold for coins.</summary>
public sealed class GoldIndicatorController : Component, IRegistered
{
    private const double HighlightDelaySeconds = 0.2;

    private Routine? _pendingHighlight;

    /// <summary>Animations that highlight the gold while their parameter "State" is 1.</summary>
    public required IReadOnlyList<Animator> animators { get; init; }

    public static void SetHighlighted(bool isHighlighted)
    {
        foreach (var indicator in Registry<GoldIndicatorController>.All)
            if (isHighlighted) indicator.Activate();
            else indicator.Deactivate();
    }

    public void Activate()
    {
        _pendingHighlight?.Stop();
        _pendingHighlight = RunAfter(HighlightDelaySeconds, () => SetState(1));
    }

    public void Deactivate()
    {
        _pendingHighlight?.Stop();
        SetState(0);
    }

    private void SetState(int state)
    {
        foreach (var animator in animators) animator.Set(FramePanel.StateParameter, state);
    }
}
