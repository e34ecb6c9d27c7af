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
