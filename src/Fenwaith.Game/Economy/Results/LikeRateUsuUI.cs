namespace Fenwaith.Game;

/// <summary>
/// Asks players who have won to rate the game or, if they have already done so, to visit the community's page. The prompt appears beside
/// the results and doesn't block anything.
/// </summary>
public sealed class LikeRateUsuUI : Component
{
    public const int CoinsForRateUs = 2000;

    private const int MinVictoriesToRate = 2, MinVictoriesToLike = 7;
    private const double NoticeDelaySeconds = 1;

    /// <summary>Names of the server settings that allow the question and its reward.</summary>
    private const string RatingSetting = "rateus", RewardSetting = "rateustext";

    public required Animator Slide { get; init; }
    public required Label QuestionLabel { get; init; }
    public required Label Reason { get; init; }
    public required Label YesLabel { get; init; }

    /// <summary>Panel that shows the reward for rating the game.</summary>
    public required Node PriceForRatePanel { get; init; }

    private Action? _onYes;

    private static bool IsRatingRewarded => Preferences.GetInteger(RewardSetting) == 1;

    public void ShowQuestion()
    {
        if (GameStats.Instance.GameResult != GameResultEnum.Victory) return;
        if (CanAskForRating()) Show(UiText.DoYouLikeIt, UiText.RatingHelpsOthers, UiText.RateGame, OnClickRateUs, IsRatingRewarded);
        else if (CanSuggestCommunity())
            Show(UiText.MeetPlayers, UiText.MeetPlayersDescription, UiText.Community, FacebookButtonController.OnClickLikeUs,
                isRewarded: false);
    }

    private static bool CanAskForRating() => !UserSettings.Instance.IsAppRated
        && UserSettings.Instance.OwnedVehicles.CountWins() >= MinVictoriesToRate
        && Preferences.GetInteger(RatingSetting) != 0
        && Market.Instance.IsRateAppUrl;

    private static bool CanSuggestCommunity() => UserSettings.Instance is { IsAppRated: true, IsFacebookLiked: false }
        && UserSettings.Instance.OwnedVehicles.CountWins() >= MinVictoriesToLike
        && Deployment.WebAddress != "";

    private void Show(Phrase question, Phrase reason, Phrase yesText, Action onYes, bool isRewarded)
    {
        QuestionLabel.Text = question;
        Reason.Text = reason;
        YesLabel.Text = yesText;
        PriceForRatePanel.IsOn = isRewarded;
        _onYes = onYes;
        Slide.Set(FramePanel.STATE_NAME, 1);
    }

    public void OnClickYes()
    {
        HideAll();
        _onYes?.Invoke();
        _onYes = null;
    }

    public void HideAll() => Slide.Set(FramePanel.STATE_NAME, 0);

    public void PostOpenURL(string link, double seconds) => RunAfter(seconds, () => App.OpenLink(link));

    private void OnClickRateUs()
    {
        if (!WebLinks.Open(Market.Instance.RateAppUrl)) return;
        UserSettings.Instance.IsAppRated = true;
        if (IsRatingRewarded)
        {
            Rewards.PayReward(CoinsForRateUs, golds: 0, NoticeDelaySeconds);
            BackEndManager.Instance?.Wallet.ReportPrice("Click Rate", CoinsForRateUs);
            RunAfter(NoticeDelaySeconds, static () =>
                PanelCoinsPurchasedDynauUI.Show(UiText.ThankYou, UiText.RatingReward, new(Coins: CoinsForRateUs)));
        }
    }
}
