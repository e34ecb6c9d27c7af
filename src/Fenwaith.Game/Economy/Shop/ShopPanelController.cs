namespace Fenwaith.Game;

/// <summary>The shop, which can be opened in the hangar and after a battle. Going back returns to the previous page.</summary>
public sealed class ShopPanelController : HangarPage
{
    public static ShopPanelController? Instance => Registry<ShopPanelController>.Newest;

    /// <summary>The content of each tab.</summary>
    public required IReadOnlyDictionary<ShoppingEnum, Node> Panes { get; init; }
    public required IReadOnlyList<ShopItemuUI> Items { get; init; }

    /// <summary>Highlights the selected tab.</summary>
    public required Action<ShoppingEnum> ShowTab { get; init; }

    /// <summary>The tile that exchanges all gold for coins.</summary>
    public required Node ExchangeButton { get; init; }
    public required Label ExchangeCoins { get; init; }
    public required IReadOnlyList<Label> ExchangeGolds { get; init; }

    /// <summary>Button that restores purchased vehicles from the store.</summary>
    public required Node RestoreButton { get; init; }

    protected override Swipe? BackSwipe { get; } = new(leastShare: 0.2f);

    private HangarPage? _previousPage;
    private string? _previousPanel;
    private ShopItemState _premiumState = AppConstant.ShowPlatinumDiscount ? ShopItemState.discount : ShopItemState.normal;

    /// <summary>Whether the shop is open. Animations on the page behind it are paused while it is.</summary>
    public static bool IsOpen => Instance is { ShowNow: true };

    public override void Started()
    {
        IAPManager.InitializePurchasing();
        RewardedAdsManager.Initialize();
    }

    public void Open(ShoppingEnum page)
    {
        if (!ShowNow)
        {
            _previousPage = null;
            _previousPanel = MenuManager.Instance?.CurrentPanel?.PanelName;
            foreach (var open in Registry<IHangarOverlay>.All)
                if (open is HangarPage { ShowNow: true } before and not MenuPanelController) _previousPage = before;
            ShowPanel();
        }
        Select(page);
    }

    /// <summary>Selects a tab. Also called when the player clicks one.</summary>
    public void Select(ShoppingEnum page)
    {
        ShowTab(page);
        foreach (var (own, pane) in Panes) pane.IsOn = own == page;
        RestoreButton.IsOn = page == ShoppingEnum.AceTank && ExternalServices.Store.CanRestore;
        // Players can spend gold on the tab for coins.
        GoldIndicatorController.Highlight(page == ShoppingEnum.Coins && UserManager.Instance.Golds > 0);
    }

    /// <summary>Reduces the price of premium battles.</summary>
    public void SetDiscountPlatinumAccount() => SetPremiumState(ShopItemState.discount);
    public void SetNormalPlatinumAccount() => SetPremiumState(ShopItemState.normal);

    private void SetPremiumState(ShopItemState state)
    {
        _premiumState = state;
        Refresh();
    }

    protected override void OnOpened() => AudioController.Instance?.PlayShopping();

    protected override void OnClosed()
    {
        GoldIndicatorController.Highlight(isLit: false);
        base.OnClosed();
    }

    public override void GoBack()
    {
        if (_previousPage != null) _previousPage.ShowPanel(); // this also closes the shop
        else HidePanel();
        if (_previousPanel != null) MenuManager.Instance?.PlayAnimation(_previousPanel);
    }

    protected override void Show()
    {
        foreach (var item in Items) item.Setup(_premiumState);
        ExchangeButton.IsOn = UserManager.Instance.Golds > 0;
        ExchangeCoins.Text = NumberFormatter.FormatGrouped(IAPManager.CoinsFor(UserManager.Instance.Golds));
        foreach (var golds in ExchangeGolds) golds.Text = StringUtils.ToMoney(UserManager.Instance.Golds);
    }
}
