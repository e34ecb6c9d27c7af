namespace Fenwaith.Game;

/// <summary>
/// Asks players who have won to rate the game or, if they have already done so, to visit the community's page. The prompt appears beside
/// the results and doesn't block anything.
/// </summary>
public sealed class LikeRateUsuUI : Component
{
    public const int CoinsForRateUs = 2000;

    private const int VictoriesToRate = 2, VictoriesToLike = 7;
    private const double SecondsToTell = 1;

    public required Animator Slide { get; init; }
    public required Label Question { get; init; }
    public required Label Reason { get; init; }
    public required Label YesLabel { get; init; }

    /// <summary>Panel that shows the reward for rating the game.</summary>
    public required Node PriceForRatePanel { get; init; }

    private Action? _onYes;

    private static bool IsRatingPaid => Preferences.GetInteger("rateustext") == 1;
    private static bool CanBeRated => Preferences.GetInteger("rateus") != 0 && Market.Instance.IsRateAppUrl;

    public void ShowQuestion()
    {
        if (GameStats.Instance.GameResult != GameResultEnum.Victory) return;
        var (settings, victories) = (UserSettings.Instance, TankManager.Instance.GetAllWinBattles());
        if (!settings.IsAppRated)
        {
            if (victories < VictoriesToRate || !CanBeRated) return;
            Show(Words.DoYouLikeIt, Words.RatingHelpsOthers, Words.RateIt, OnClickRateUs, IsRatingPaid);
        }
        else
        {
            if (victories < VictoriesToLike || settings.IsFacebookLiked || Deployment.WebAddress == "") return;
            Show(Words.MeetPlayers, Words.MeetPlayersReason, Words.Community,
                FacebookButtonController.OnClickLikeUs, isPaid: false);
        }
    }

    private void Show(Phrase question, Phrase reason, Phrase yes, Action clicked, bool isPaid)
    {
        Question.Text = question;
        Reason.Text = reason;
        YesLabel.Text = yes;
        PriceForRatePanel.IsOn = isPaid;
        _onYes = clicked;
        Slide.Set(FramePanel.STATE_NAME, 1);
    }

    public void OnClickYes()
    {
        HideAll();
        _onYes?.Invoke();
        _onYes = null;
    }

    public void HideAll() => Slide.Set(FramePanel.STATE_NAME, 0);

    public void PostOpenURL(string link, double seconds) => After(seconds, () => App.OpenLink(link));

    private void OnClickRateUs()
    {
        if (!MenuManager.OpenLink(Market.Instance.RateAppUrl)) return;
        UserSettings.Instance.IsAppRated = true;
        if (IsRatingPaid)
        {
            Rewards.Pay(CoinsForRateUs, golds: 0, SecondsToTell);
            BackEndManager.Instance?.ChangeUserAccount("Click Rate", CoinsForRateUs);
            After(SecondsToTell, static () =>
                PanelCoinsPurchasedDynauUI.Show(Words.ThankYou, Words.ForRating, new(Coins: CoinsForRateUs)));
        }
    }
}
