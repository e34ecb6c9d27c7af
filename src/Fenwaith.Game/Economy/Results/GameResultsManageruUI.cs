namespace Fenwaith.Game;

/// <summary>The results page after a battle. Everything it shows is already stored in the profile.</summary>
public sealed class GameResultsManageruUI : Component
{
    /// <summary>Players with fewer battles return to the hangar after each one, where they learn how to spend their coins.</summary>
    private const int MaxBeginnerBattles = 13;
    private const float OfferDelaySeconds = 1;

    /// <summary>
    /// Whether the motion controller's buttons have been released since the battle. A button that is still held must not trigger anything
    /// on this page.
    /// </summary>
    private bool _areKeysReleased;

    /// <summary>Whether the player gets offers after the rewards. A bot host has no player, so it shows none.</summary>
    public required bool HasOffers { get; init; }
    public required UserSettings Profile { get; init; }
    public required PanelUserRankinguUI panelUserRanking { get; init; }
    public required MedalResultController Medals { get; init; }
    public required CommercialController GiftOffer { get; init; }
    public required LikeRateUsuUI RatingPrompt { get; init; }

    /// <summary>
    /// Whether the page has a button for the next battle. Beginners and players in a platoon or a clan war return to the menu instead.
    /// </summary>
    public static bool IsNextBattleOffered =>
        !TeamPlay.IsOpenTeamPlay && !TeamPlay.IsBrigadeWar && UserSettings.Instance.OwnedVehicles.CountBattles() >= MaxBeginnerBattles;

    public override void OnStarted()
    {
        BackEndManager.Instance?.Battles.UploadLastBattle();
        panelUserRanking.Setup(GameStats.Instance.GetMyPlayerStats().Reward.Experience);
        panelUserRanking.OnPointsCounted = Medals.ShowMedals;
        EndedSession.WarnIfCannotPlay(); // if a sign-in on another machine has ended the battle, tells the player so
        if (HasOffers) Medals.OnAllMedalsShown = () => RunAfter(OfferDelaySeconds, ShowOffers);
    }

    /// <summary>Provides test data if the page was opened without a battle. This data is never sent to the server.</summary>
    public static void SetupTestData()
    {
        var stats = GameStats.Instance;
        if (stats.PlayerStatsDict.Count > 0) return;
        if (AppManager.HasToSetupTestData) SampleStats.RegisterBattle(stats);
        else stats.RegisterWithoutBattle();
    }

    public override void OnFrame()
    {
        var isMenuPressed = Profile.GetBlasterKey(Profile.MenuButton);
        var isPlayPressed = Profile.GetBlasterKey(Profile.PlayButton);
        if (!isMenuPressed && !isPlayPressed) _areKeysReleased = true;
        else if (!_areKeysReleased || ShopPanelController.IsOpen) return;
        else if (isMenuPressed) OnClickMainMenuButton();
        else if (IsNextBattleOffered) OnClickPlayButton();
    }

    private void ShowOffers()
    {
        GiftOffer.ShowFreecoinsBattle();
        RatingPrompt.ShowQuestion();
    }

    /// <summary>Reports the result of a clan war to the server again. The server counts each war once.</summary>
    public void SaveBrigadeStats() => BackEndManager.Instance?.WarReports.ReportResult();

    public void OnClickMainMenuButton() => GameScenes.LoadMenu();

    public void OnClickPlayButton()
    {
        if (EndedSession.WarnIfCannotPlay()) return;
        GameNetwork.DisconnectFromServer();
        GameScenes.LoadLobby();
    }
}
