namespace Fenwaith.Game;

/// <summary>The list behind the menu button. It takes the place of the right panel.</summary>
public sealed class MenuPanelController : HangarPage
{
    public static MenuPanelController? Instance => Known<MenuPanelController>.One;

    protected override MainMenuPanelsSide Sides => MainMenuPanelsSide.Right;
    protected override Swipe? Stroke => null;

    protected override void Show() { }
    protected override void Went() { }
}
