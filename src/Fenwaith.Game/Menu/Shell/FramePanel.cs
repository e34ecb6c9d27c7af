namespace Fenwaith.Game;

/// <summary>One of the four panels around the hangar. They slide out while something else needs their space.</summary>
public abstract class FramePanel : ProfilePanel
{
    /// <summary>Animation parameter that moves a panel: 1 slides it in, 0 out.</summary>
    public const string STATE_NAME = "State";

    public required Animator Slide { get; init; }

    public bool ShowNow { get; private set; }

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel() => Move(isIn: true);
    public void HidePanel() => Move(isIn: false);

    private void Move(bool isIn)
    {
        if (ShowNow == isIn) return;
        ShowNow = isIn;
        Slide.Set(STATE_NAME, isIn ? 1 : 0);
    }
}
