namespace Fenwaith.Game;

internal static class HangarFrame
{
    public const MainMenuPanelsSide AllSides =
        MainMenuPanelsSide.Left | MainMenuPanelsSide.Right | MainMenuPanelsSide.Top | MainMenuPanelsSide.Bottom;

    private static IEnumerable<FramePanel> Panels => new FramePanel?[]
    {
        TopPanelController.Instance, RightPanelController.Instance, BottomPanelController.Instance, LeftPanelController.Instance,
    }.OfType<FramePanel>();

    public static void SetVisible(MainMenuPanelsSide sides, bool isVisible)
    {
        foreach (var panel in Panels)
            if (sides.HasFlag(panel.Side)) panel.SetVisible(isVisible);
    }

    public static void Refresh()
    {
        foreach (var panel in Panels) panel.Refresh();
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

    public abstract MainMenuPanelsSide Side { get; }
    public Animator Slide { get; } = new();
    public bool IsShown { get; private set; }

    public void SetVisible(bool isVisible)
    {
        if (IsShown == isVisible) return;
        IsShown = isVisible;
        Slide.Set(StateParameter, isVisible ? 1 : 0);
    }
}
