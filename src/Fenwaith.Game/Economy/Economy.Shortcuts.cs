namespace Fenwaith.Game;

// Older names of members. New code uses the members behind them.

public partial class BoosterSlotPaneluUI
{
    public Label lblIsVR => RatingLabel;
    public Label lblHeader => NameLabel;
    public Label lblDescr => DescriptionLabel;
    public void OnClickEmptyBooster() => OnClickRemoveButton();
}

public partial class CommercialController
{
    public void Show() => TakeFreeCoins();
}

public partial class GameResultsManageruUI
{
    public PanelUserRankinguUI panelUserRanking => Rank;

    /// <summary>Reports the result of a clan war to the server again. The server counts each war once.</summary>
    public void SaveBrigadeStats() => BackEnd.WarReports.ReportResult();
}

public partial class LikeRateUsuUI
{
    public Node PriceForRatePanel => RewardDisplay;
    public void HideAll() => Hide();
    public void PostOpenURL(string link, double seconds) => RunAfter(seconds, () => App.OpenLink(link));
}

public partial class PanelCoinsPurchasedDynauUI
{
    public Label TextHeadline => HeadlineLabel;
    public Label TextTransaction => ReasonLabel;

    public void SetDays(int days)
    {
        ShowGoods(UiText.ThankYou, UiText.PurchaseComplete, default);
        PremiumDays.Show(days);
    }
}

public partial class PanelUserRankinguUI
{
    public Label levelNumber => LevelLabel;
    public Label vasksNumber => RemainingPointsLabel;
    public Node levelUp => LevelUpBanner;
    public Speaker countingSound => CountingSound;
}

public partial class ShopItemuUI
{
    public Product? skuDiscount => DiscountedProduct;
    public Node? normalPrice => RegularPrice;
}

public partial class ShopPanelController
{
    public void SetDiscountPlatinumAccount() => SetPremiumDiscount(isOn: true);
    public void SetNormalPlatinumAccount() => SetPremiumDiscount(isOn: false);
}

public partial class StatisticsController
{
    public Label TankValue => DamageValue;
    public LeaderBoardController leaderboard_panel => Leaderboard;
}
