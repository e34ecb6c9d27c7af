namespace Fenwaith.Game;

/// <summary>The menu's shop.</summary>
public sealed class ShopPanelController : Component
{
    private static ShopPanelController? _instance;

    static ShopPanelController() => GameHost.Fresh += static () => _instance = null;

    public static ShopPanelController? Instance => _instance = _instance.OrNone() ?? Scenes.Find<ShopPanelController>("ShopPanel");

    public void SetIfPurchase() => StillToCome.Tell(nameof(ShopPanelController));
}
