namespace Fenwaith.Game;

/// <summary>The main menu's controller; none in other scenes.</summary>
public sealed class MenuManager : Component
{
    private static MenuManager? _instance;

    static MenuManager() => GameHost.Fresh += static () => _instance = null;

    public static MenuManager? Instance => _instance = _instance.OrNone() ?? Scenes.Find<MenuManager>("Manager");

    public void RefreshScreen() => StillToCome.Tell(nameof(MenuManager));
    public void RefreshBottomMenu() => StillToCome.Tell(nameof(MenuManager));
    public void RefreshVRLabel() => StillToCome.Tell(nameof(MenuManager));
}
