namespace Fenwaith.Game;

/// <summary>The shop, which can be opened in the hangar and after a battle. Going back returns to the previous page.</summary>
public sealed class ShopPanelController : HangarPage
{
    public static ShopPanelController? Instance => Registry<ShopPanelController>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required Wallet Wallet { get; init; }
    public required IStore Store { get; init; }

    /// <summary>The content of each tab.</summary>
    public required IReadOnlyDictionary<ShoppingEnum, Node> TabContents { get; init; }
    public required IReadOnlyList<ShopItemuUI> ShopItems { get; init; }

    /// <summary>Highlights the selected tab.</summary>
    public required Action<ShoppingEnum> HighlightTab { get; init; }

    /// <summary>Highlights the player's gold, wherever it is displayed.</summary>
    public required Action<bool> HighlightGold { get; init; }

    public required ExchangeTile ExchangeButton { get; init; }

    /// <summary>Button that restores purchased vehicles from the store.</summary>
    public required Node RestoreButton { get; init; }

    protected override Swipe? BackSwipe { get; } = new(minFraction: 0.2f);

    private MenuPlace? _previousPlace;
    private ShopItemState _premiumState = AppConstant.ShowPlatinumDiscount ? ShopItemState.discount : ShopItemState.normal;

    public override void OnStarted()
    {
        IAPManager.InitializePurchasing();
        RewardedAdsManager.Initialize();
    }

    public void Open(ShoppingEnum page)
    {
        if (!IsOpen)
        {
            _previousPlace = MenuPlace.FindCurrent();
            Open();
        }
        SelectTab(page);
    }

    /// <summary>Selects a tab. Also called when the player clicks one.</summary>
    public void SelectTab(ShoppingEnum page)
    {
        HighlightTab(page);
        foreach (var (tab, content) in TabContents) content.IsOn = tab == page;
        RestoreButton.IsOn = page == ShoppingEnum.AceTank && Store.CanRestore;
        HighlightGold(page == ShoppingEnum.Coins && Wallet.Gold > 0); // gold can be exchanged for coins on this tab
    }

    /// <summary>Reduces the price of premium battles.</summary>
    public void SetDiscountPlatinumAccount() => SetPremiumState(ShopItemState.discount);
    public void SetNormalPlatinumAccount() => SetPremiumState(ShopItemState.normal);

    private void SetPremiumState(ShopItemState state)
    {
        _premiumState = state;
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
        if (_previousPlace?.Page is { } previousPage) previousPage.Open(); // opening the previous page closes the shop
        else Close();
        if (_previousPlace?.PanelName is { } previousPanel) MenuManager.Instance?.PlayAnimation(previousPanel);
    }

    protected override void ShowValues()
    {
        foreach (var item in ShopItems) item.Setup(_premiumState, Profile.OwnedVehicles, Store);
        ExchangeButton.Show(Wallet.Gold);
    }
}
