namespace Fenwaith.Game;

/// <summary>Coins, gold, rank and premium account at the top of the menu.</summary>
public sealed class TopPanelController : Component
{
    private static TopPanelController? _instance;

    static TopPanelController() => GameHost.Fresh += static () => _instance = null;

    public static TopPanelController? Instance => _instance = _instance.OrNone() ?? Scenes.Find<TopPanelController>("TopPanel");

    public void RefreshTopMenu() => StillToCome.Tell(nameof(TopPanelController));
}
