namespace Fenwaith.Game;

/// <summary>Base class for the four panels around the hangar. They slide out of view when a page needs their space.</summary>
public abstract class FramePanel : ProfilePanel
{
    /// <summary>Name of the animation parameter that slides a panel into view (1) or out of view (0).</summary>
    public const string STATE_NAME = "State";

    public required Animator Slide { get; init; }

    public bool ShowNow { get; private set; }

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel() => SetVisible(isVisible: true);
    public void HidePanel() => SetVisible(isVisible: false);

    private void SetVisible(bool isVisible)
    {
        if (ShowNow == isVisible) return;
        ShowNow = isVisible;
        Slide.Set(STATE_NAME, isVisible ? 1 : 0);
    }
}
