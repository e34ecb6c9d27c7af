namespace Fenwaith.Game;

/// <summary>The main menu's controller; none in other scenes.</summary>
public sealed class MenuManager : Component, IKnown
{
    public static MenuManager? Instance => Known<MenuManager>.One;

    public void RefreshScreen() => StillToCome.Tell(nameof(MenuManager));
    public void RefreshBottomMenu() => StillToCome.Tell(nameof(MenuManager));
    public void RefreshVRLabel() => StillToCome.Tell(nameof(MenuManager));
}
