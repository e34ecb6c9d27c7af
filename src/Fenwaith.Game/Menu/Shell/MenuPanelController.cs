namespace Fenwaith.Game;

/// <summary>The list behind the menu button. It takes the place of the right panel.</summary>
public sealed class MenuPanelController : Component, IOverHangar
{
    public static MenuPanelController? Instance => Known<MenuPanelController>.One;

    public required Motions Slide { get; init; }

    public bool ShowNow { get; private set; }

    public void PlayAnimation()
    {
        if (ShowNow) HidePanel();
        else ShowPanel();
    }

    public void ShowPanel()
    {
        if (ShowNow) return;
        MenuManager.Instance?.MakeRoomFor(this);
        Move(isIn: true);
    }

    public void HidePanel()
    {
        if (ShowNow) Move(isIn: false);
    }

    private void Move(bool isIn)
    {
        ShowNow = isIn;
        Slide.Play(isIn ? "MenuPanelAnim" : "MenuPanelAnim 0");
        MenuManager.Instance?.ShowSides(MainMenuPanelsSide.Right, isOn: !isIn);
    }
}
