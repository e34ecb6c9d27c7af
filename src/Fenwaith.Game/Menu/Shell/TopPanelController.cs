namespace Fenwaith.Game;

/// <summary>Coins, gold, rank and premium account at the top of the menu.</summary>
public sealed class TopPanelController : ProfilePanel, IKnown
{
    public static TopPanelController? Instance => Known<TopPanelController>.One;

    public void RefreshTopMenu() => Refresh();
    protected override void Show() => StillToCome.Tell(nameof(TopPanelController));
}
