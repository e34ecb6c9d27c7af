namespace Fenwaith.Game;

/// <summary>The results page after a battle. Everything it shows is already stored in the profile.</summary>
public sealed class GameResultsManageruUI : Component
{
    private const float OfferDelaySeconds = 1;

    /// <summary>
    /// Whether the motion controller's buttons have been released since the battle. A button that is still held must not trigger anything
    /// on this page.
    /// </summary>
    private bool _areKeysReleased;

    /// <summary>Whether the player gets offers after the rewards. A bot host has no player, so it shows none.</summary>
    public required bool HasOffers { get; init; }
    public required UserSettings Profile { get; init; }
    public required GameStats Stats { get; init; }
    public required BackEndManager BackEnd { get; init; }
    public required PanelUserRankinguUI panelUserRanking { get; init; }
    public required MedalResultController Medals { get; init; }
    public required CommercialController GiftOffer { get; init; }
    public required LikeRateUsuUI RatingPrompt { get; init; }

    public override void OnStarted()
    {
        BackEnd.Battles.UploadLastBattle();
        panelUserRanking.Setup(Stats.GetMyPlayerStats().Reward.Experience);
        panelUserRanking.OnPointsCounted = Medals.ShowMedals;
        EndedSession.WarnIfCannotPlay(); // if a sign-in on another machine has ended the battle, tells the player so
        if (HasOffers) Medals.OnAllMedalsShown = () => RunAfter(OfferDelaySeconds, ShowOffers);
    }

    public override void OnFrame()
    {
        var isMenuPressed = Profile.GetBlasterKey(Profile.MenuButton);
        var isPlayPressed = Profile.GetBlasterKey(Profile.PlayButton);
        if (!isMenuPressed && !isPlayPressed) _areKeysReleased = true;
        else if (!_areKeysReleased || ShopPanelController.Instance is { IsOpen: true }) return;
        else if (isMenuPressed) OnClickMainMenuButton();
        else if (BattleLauncher.IsNextBattleOffered) OnClickPlayButton();
    }

    private void ShowOffers()
    {
        GiftOffer.ShowFreecoinsBattle();
        RatingPrompt.ShowQuestion();
    }

    /// <summary>Reports the result of a clan war to the server again. The server counts each war once.</summary>
    public void SaveBrigadeStats() => BackEnd.WarReports.ReportResult();

    public void OnClickMainMenuButton() => GameScenes.LoadMenu();

    public void OnClickPlayButton()
    {
        if (EndedSession.WarnIfCannotPlay()) return;
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadLobby();
    }
}
