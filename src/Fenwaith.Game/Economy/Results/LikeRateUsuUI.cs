namespace Fenwaith.Game;

/// <summary>
/// Asks players who have won to rate the game or, if they have already done so, to visit the community's page. The prompt appears beside
/// the results and doesn't block anything.
/// </summary>
public sealed partial class LikeRateUsuUI : Component
{
    public const int CoinsForRateUs = 2000;
    private const int MinVictoriesToRate = 2, MinVictoriesToVisit = 7;
    private const double ThanksDelaySeconds = 1;

    public required Animator Slide { get; init; }
    public required Label QuestionLabel { get; init; }
    public required Label Reason { get; init; }
    public required Label YesLabel { get; init; }

    /// <summary>Shows the reward for rating the game.</summary>
    public required Node RewardDisplay { get; init; }

    private readonly UserSettings _profile = UserSettings.Instance;
    private Action? _onYes;

    /// <summary>Whether the server allows a reward for rating the game.</summary>
    private static bool IsRatingRewarded => Preferences.GetInteger("rateustext") == 1;

    private bool CanRate => !_profile.IsAppRated
        && _profile.LifetimeTotals.CountWins() >= MinVictoriesToRate
        && Preferences.GetInteger("rateus") != 0 // the server can turn the question off
        && Market.Instance.IsRateAppUrl;

    private bool CanVisitCommunity => _profile is { IsAppRated: true, IsFacebookLiked: false }
        && _profile.LifetimeTotals.CountWins() >= MinVictoriesToVisit
        && Deployment.WebAddress != "";

    public void ShowQuestion(GameResultEnum battleResult)
    {
        if (battleResult != GameResultEnum.Victory) return;
        if (CanRate)
        {
            Show(UiText.DoYouLikeIt, UiText.RatingHelpsOthers, UiText.RateGame, OnClickRateUs);
            RewardDisplay.IsOn = IsRatingRewarded;
        }
        else if (CanVisitCommunity)
        {
            Show(UiText.MeetPlayers, UiText.MeetPlayersDescription, UiText.Community, FacebookButtonController.OnClickLikeUs);
            RewardDisplay.IsOn = false;
        }
    }

    private void Show(Phrase question, Phrase reason, Phrase yesText, Action onYes)
    {
        QuestionLabel.Text = question;
        Reason.Text = reason;
        YesLabel.Text = yesText;
        _onYes = onYes;
        Slide.Set(FramePanel.StateParameter, 1);
    }

    public void OnClickYes()
    {
        Hide();
        _onYes?.Invoke();
        _onYes = null;
    }

    public void Hide() => Slide.Set(FramePanel.StateParameter, 0);

    private void OnClickRateUs()
    {
        if (!WebLinks.Open(Market.Instance.RateAppUrl)) return;
        _profile.IsAppRated = true;
        if (!IsRatingRewarded) return;
        Rewards.PayReward(CoinsForRateUs, golds: 0, ThanksDelaySeconds);
        BackEndManager.Instance?.Wallet.ReportPrice("Click Rate", CoinsForRateUs);
        RunAfter(ThanksDelaySeconds, static () =>
            PanelCoinsPurchasedDynauUI.Show(UiText.ThankYou, UiText.RatingReward, new(Coins: CoinsForRateUs)));
    }
}
