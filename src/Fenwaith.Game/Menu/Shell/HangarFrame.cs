namespace Fenwaith.Game;

/// <summary>The four panels around the hangar, as a whole.</summary>
internal static class HangarFrame
{
    public const MainMenuPanelsSide AllSides =
        MainMenuPanelsSide.Left | MainMenuPanelsSide.Right | MainMenuPanelsSide.Top | MainMenuPanelsSide.Bottom;

    public static void SetVisible(MainMenuPanelsSide sides, bool isVisible)
    {
        if (sides.HasFlag(MainMenuPanelsSide.Top)) SetVisible(TopPanelController.Instance, isVisible);
        if (sides.HasFlag(MainMenuPanelsSide.Bottom)) SetVisible(BottomPanelController.Instance, isVisible);
        if (sides.HasFlag(MainMenuPanelsSide.Right)) SetVisible(RightPanelController.Instance, isVisible);
        if (sides.HasFlag(MainMenuPanelsSide.Left)) SetVisible(LeftPanelController.Instance, isVisible);
    }

    private static void SetVisible(FramePanel? panel, bool isVisible)
    {
        if (isVisible) panel?.SlideIn();
        else panel?.SlideOut();
    }

    public static void Refresh()
    {
        TopPanelController.Instance?.Refresh();
        RightPanelController.Instance?.Refresh();
        BottomPanelController.Instance?.Refresh();
        LeftPanelController.Instance?.Refresh();
    }
}

/// <summary>The panels at the four edges of the hangar screen. The values can be combined.</summary>
[Flags]
public enum MainMenuPanelsSide { None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8 }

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
