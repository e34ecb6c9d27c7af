namespace Fenwaith.Game;

/// <summary>The list that the menu button opens. It replaces the right panel while it is open.</summary>
public sealed class MenuPanelController : HangarPage
{
    public static MenuPanelController? Instance => Known<MenuPanelController>.One;

    protected override MainMenuPanelsSide Sides => MainMenuPanelsSide.Right;
    protected override Swipe? Stroke => null;

    protected override void Show() { }
    protected override void Went() { }
}
