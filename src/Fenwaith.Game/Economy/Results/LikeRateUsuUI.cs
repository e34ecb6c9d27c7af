namespace Fenwaith.Game;

/// <summary>
/// Asks players who have won to rate the game or, if they have already done so, to visit the community's page. The prompt appears beside
/// the results and doesn't block anything.
/// </summary>
public sealed class LikeRateUsuUI : Component
{
    public const int CoinsForRateUs = 2000;

    public required Animator Slide { get; init; }
    public required Label QuestionLabel { get; init; }
    public required Label Reason { get; init; }
    public required Label YesLabel { get; init; }

    /// <summary>Panel that shows the reward for rating the game.</summary>
    public required Node PriceForRatePanel { get; init; }

    private readonly RatingRules _rules = new(UserSettings.Instance);
    private Action? _onYes;

    public void ShowQuestion()
    {
        if (GameStats.Instance.GameResult != GameResultEnum.Victory) return;
        if (_rules.CanAskForRating())
        {
            Show(UiText.DoYouLikeIt, UiText.RatingHelpsOthers, UiText.RateGame, OnClickRateUs);
            PriceForRatePanel.IsOn = _rules.IsRatingRewarded;
        }
        else if (_rules.CanSuggestCommunity())
        {
            Show(UiText.MeetPlayers, UiText.MeetPlayersDescription, UiText.Community, FacebookButtonController.OnClickLikeUs);
            PriceForRatePanel.IsOn = false;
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
        HideAll();
        _onYes?.Invoke();
        _onYes = null;
    }

    public void HideAll() => Slide.Set(FramePanel.StateParameter, 0);

    private void OnClickRateUs()
    {
        if (!WebLinks.Open(Market.Instance.RateAppUrl) || !_rules.CompleteRating()) return;
        RunAfter(RatingRules.NoticeDelaySeconds, static () =>
            PanelCoinsPurchasedDynauUI.Show(UiText.ThankYou, UiText.RatingReward, new(Coins: CoinsForRateUs)));
    }

    public void PostOpenURL(string link, double seconds) => RunAfter(seconds, () => App.OpenLink(link));
}
