namespace Fenwaith.Game;

/// <summary>The shop, in the hangar and after battles. Going back returns to where the player was before.</summary>
public class ShopPage : HangarPage
{
    public required Checkout Checkout { get; init; }
    public required UserSettings Profile { get; init; }
    public required Wallet Wallet { get; init; }
    public required IStore Store { get; init; }

    public required IReadOnlyDictionary<ShopTab, Node> TabContents { get; init; }
    public required IReadOnlyList<ShopTile> ProductTiles { get; init; }
    public required ExchangeTile ExchangeTile { get; init; }
    public required Action<bool> HighlightGold { get; init; } // turns the highlight on or off wherever the gold is shown

    /// <summary>Button on the tab with elite vehicles that restores purchased ones from the store.</summary>
    public required Node RestoreButton { get; init; }

    protected override Swipe? BackSwipe { get; } = new(minFraction: 0.2f);

    private bool _hasPremiumDiscount;

    // Where the player was before: on a page over the hangar, in a panel beside it, both or neither.
    private HangarPage? _previousPage;
    private string? _previousPanel;

    private static SidePanels? SidePanels => MenuManager.Instance?.SidePanels; // null after a battle

    public event Action<ShopTab>? TabSelected;

    public override void OnStarted()
    {
        Checkout.ConnectToStore();
        RewardedVideos.Initialize();
    }

    public void Open(ShopTab tab)
    {
        if (!IsOpen)
        {
            _previousPage = FindOpenPage();
            _previousPanel = SidePanels?.OpenPanel?.PanelName;
            Open();
        }
        SelectTab(tab);
    }

    /// <summary>Returns the page that the shop will replace, if any. The menu that lists all pages isn't one.</summary>
    private static HangarPage? FindOpenPage()
    {
        HangarPage? openPage = null;
        foreach (var overlay in Registry<IHangarOverlay>.All)
        {
            if (overlay is MenuPanelController) continue;
            if (overlay is HangarPage { IsOpen: true } page) openPage = page;
        }
        return openPage;
    }

    /// <summary>Selects a tab. Also called when the player clicks one.</summary>
    public void SelectTab(ShopTab selectedTab)
    {
        TabSelected?.Invoke(selectedTab);
        foreach (var (tab, content) in TabContents) content.IsOn = tab == selectedTab;
        RestoreButton.IsOn = selectedTab == ShopTab.AceTank && Store.CanRestore;
        HighlightGold(selectedTab == ShopTab.Coins && Wallet.Gold > 0); // gold can be exchanged for coins on this tab
    }

    public void SetPremiumDiscount(bool isOn)
    {
        _hasPremiumDiscount = isOn;
        Refresh();
    }

    protected override void OnOpened() => AudioController.Instance?.Play(Announcement.Shopping);

    protected override void OnClosed()
    {
        HighlightGold(false);
        base.OnClosed();
    }

    public override void GoBack()
    {
        if (_previousPage != null) _previousPage.Open(); // opening another page closes the shop
        else Close();
        if (_previousPanel != null) SidePanels?.Toggle(_previousPanel); // opens it again, because the shop has closed it
    }

    protected override void ShowValues()
    {
        foreach (var tile in ProductTiles) tile.Show(_hasPremiumDiscount, Profile.OwnedVehicles, Store);
        ExchangeTile.Show(Wallet.Gold);
    }
}
