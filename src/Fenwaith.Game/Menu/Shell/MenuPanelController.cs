namespace Fenwaith.Game;

/// <summary>The list of pages that opens with the menu button. It replaces the right panel while it is open.</summary>
public sealed class MenuPanelController : HangarPage
{
    public static MenuPanelController? Instance => Registry<MenuPanelController>.NewestComponent;

    protected override MainMenuPanelsSide HiddenPanels => MainMenuPanelsSide.Right;
    protected override Swipe? BackSwipe => null;

    protected override void ShowValues() { }
    protected override void OnClosed() { }
}
