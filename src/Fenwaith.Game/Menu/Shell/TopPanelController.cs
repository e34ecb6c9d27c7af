namespace Fenwaith.Game;

/// <summary>Coins, gold, rank and premium account at the top of the menu.</summary>
public sealed class TopPanelController : Component, IKnown
{
    public static TopPanelController? Instance => Known<TopPanelController>.One;

    public void RefreshTopMenu() => StillToCome.Tell(nameof(TopPanelController));
}
