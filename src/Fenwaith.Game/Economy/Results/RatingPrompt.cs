namespace Fenwaith.Game;

/// <summary>Asks winners after a battle to rate the game or, if they already have, to visit the community.</summary>
public class RatingPrompt : Component
{
    public const int RewardCoins = 2000; // the reward for rating the game
    private const string IsPromptEnabledKey = "rateus", IsRatingRewardedKey = "rateustext"; // set by the server
    private const int MinVictoriesToRate = 2, MinVictoriesToVisit = 7;
    private const double ThanksDelaySeconds = 1;

    // Values of the animator's parameter
    private const int HiddenState = 0, ShownState = 1;

    public required UserSettings Profile { get; init; }
    public required Rewards Rewards { get; init; }
    public required Market Market { get; init; }

    public required Animator Slide { get; init; }
    public required Label QuestionLabel { get; init; }
    public required Label ReasonLabel { get; init; }
    public required Label YesLabel { get; init; }
    public required Node RewardDisplay { get; init; }

    private Action? _onYes;

    private bool CanRate => !Profile.IsAppRated
        && Profile.LifetimeTotals.CountWins() >= MinVictoriesToRate
        && Preferences.GetInteger(IsPromptEnabledKey) != 0
        && Market.IsRateAppUrl;

    private bool CanVisitCommunity => Profile is { IsAppRated: true, IsFacebookLiked: false }
        && Profile.LifetimeTotals.CountWins() >= MinVictoriesToVisit
        && Deployment.WebAddress != "";

    /// <summary>Whether the server allows a reward for rating the game.</summary>
    private static bool IsRatingRewarded => Preferences.GetInteger(IsRatingRewardedKey) == 1;

    public void ShowQuestion(GameResultEnum battleResult)
    {
        if (battleResult != GameResultEnum.Victory) return;
        if (CanRate) Show(UiText.DoYouLikeIt, UiText.RatingHelpsOthers, UiText.RateGame, RateGame, IsRatingRewarded);
        else if (CanVisitCommunity)
            Show(UiText.MeetPlayers, UiText.MeetPlayersDescription, UiText.Community, FacebookButtonController.OnClickLikeUs);
    }

    private void Show(Phrase question, Phrase reason, Phrase yesText, Action onYes, bool isRewarded = false)
    {
        QuestionLabel.Text = question;
        ReasonLabel.Text = reason;
        YesLabel.Text = yesText;
        RewardDisplay.IsOn = isRewarded;
        _onYes = onYes;
        Slide.Set(FramePanel.StateParameter, ShownState);
    }

    public void OnClickYes()
    {
        Hide();
        _onYes?.Invoke();
        _onYes = null;
    }

    public void Hide() => Slide.Set(FramePanel.StateParameter, HiddenState);

    protected void RateGame()
    {
        if (!WebLinks.Open(Market.RateAppUrl)) return;
        Profile.IsAppRated = true;
        if (!IsRatingRewarded) return;
        Rewards.Pay("Click Rate", RewardCoins, ThanksDelaySeconds);
        RunAfter(ThanksDelaySeconds, static () =>
            ReceivedGoodsWindow.Show(UiText.ThankYou, UiText.RatingReward, new(Coins: RewardCoins)));
    }
}
