namespace Fenwaith.Game;

/// <summary>The selected vehicle's upgrades at the bottom of the menu.</summary>
public sealed class BottomPanelController : Component
{
    private static BottomPanelController? _instance;

    static BottomPanelController() => GameHost.Fresh += static () => _instance = null;

    public static BottomPanelController? Instance => _instance = _instance.OrNone() ?? Scenes.Find<BottomPanelController>("BottomPanel");

    public void RefreshMenu() => StillToCome.Tell(nameof(BottomPanelController));
}
