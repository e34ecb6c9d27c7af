namespace Fenwaith.Game;

/// <summary>The main menu's controller; none in other scenes.</summary>
public sealed class MenuManager : ProfilePanel, IKnown
{
    public static MenuManager? Instance => Known<MenuManager>.One;

    public void RefreshScreen() => Refresh();
    public void RefreshBottomMenu() => Refresh();
    public void RefreshVRLabel() => Refresh();
    protected override void Show() => StillToCome.Tell(nameof(MenuManager));
}
