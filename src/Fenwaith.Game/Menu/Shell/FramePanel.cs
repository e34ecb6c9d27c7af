namespace Fenwaith.Game;

/// <summary>Base class for the four panels around the hangar. They slide out of view when a page needs their space.</summary>
public abstract partial class FramePanel : ProfilePanel
{
    /// <summary>Name of the animation parameter that slides a panel into view (1) or out of view (0).</summary>
    public const string StateParameter = "State";

    public required Animator Slide { get; init; }

    public bool IsShown { get; private set; }

    public void PlayAnimation()
    {
        if (IsShown) SlideOut();
        else SlideIn();
    }

    public void SlideIn() => SetVisible(isVisible: true);
    public void SlideOut() => SetVisible(isVisible: false);

    private void SetVisible(bool isVisible)
    {
        if (IsShown == isVisible) return;
        IsShown = isVisible;
        Slide.Set(StateParameter, isVisible ? 1 : 0);
    }
}
