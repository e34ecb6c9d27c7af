namespace Fenwaith.Game;

// The end of the battle: a client reports the result, the room confirms it, and all clients continue to the results screen.
public sealed partial class GameManager
{
    private const float timeDelayToDisconnectAndLoadResults = 5, RetrySeconds = 1;

    /// <summary>Seconds until a bot host leaves the battle after all its bots have been destroyed.</summary>
    private const float HostQuitDelay = 1;

    /// <summary>
    /// Seconds until a bot host leaves a battle without players. It waits for a while because the last player may only have lost the
    /// connection.
    /// </summary>
    private const float EmptyRoomQuitDelay = 30;

    /// <summary>Name of the setting that contains the number of battles between two advertisements.</summary>
    private const string AdIntervalSetting = "reklamaCountBattle";

    private double _lastReportTime = double.MinValue;
    private bool _isCountedForAds;

    public bool GameQuited { get; private set; }

    /// <summary>
    /// True if the battle doesn't end when one team has no vehicles left, because it is offline or has only one participant. Never true in
    /// clan wars: a clan wins if its opponent doesn't show up.
    /// </summary>
    public bool IsOnePlayerGame { get; private set; }

    public void MyTeamWonTheGame() => ReportResult(GameResultEnum.Victory);
    public void MyTeamLostTheGame() => ReportResult(GameResultEnum.Defeat);
    public void GameEndedInADraw() => ReportResult(GameResultEnum.Draw);
    public void GameEndedInANA() => GameOver(GameResultEnum.NA);

    /// <summary>Reports the result of the battle, at most once a second. Called every frame until the room confirms the result.</summary>
    private void ReportResult(GameResultEnum result)
    {
        if (IsGameOver || Clock.Now < _lastReportTime + RetrySeconds) return;
        _lastReportTime = Clock.Now;
        GameOver(result);
    }

    /// <summary>
    /// Reports the result of the battle to the room. The battle ends on this client once the room confirms it, or immediately if only this
    /// player is leaving.
    /// </summary>
    private void GameOver(GameResultEnum result)
    {
        if (IsGameOver) return;
        UserSettings.Instance.LastBattleResult = result == GameResultEnum.Victory ? 1 : 0;
        foreach (var vehicle in _allVehicles) vehicle.StopFire();
        SetCommercialInfo();
        if (result is GameResultEnum.NA or GameResultEnum.NetError or GameResultEnum.Retreat)
        {
            GameOverFromPropsChange(result);
            return;
        }
        var isTeamA = GetMyTankController()?.isTeamA ?? GameConfig.Player.IsTeamA;
        var roomResult = result switch
        {
            GameResultEnum.Draw => RoomGameResultEnum.Draw,
            GameResultEnum.Victory => isTeamA ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB,
            GameResultEnum.Defeat => isTeamA ? RoomGameResultEnum.VictoryB : RoomGameResultEnum.VictoryA,
            _ => RoomGameResultEnum.InGame,
        };
        if (roomResult == RoomGameResultEnum.InGame) FWDebug.LogError($"GameManager.GameOver(): GameResult is InGame - {result}");
        else RoomPropsManager.SetGameResultProperties(roomResult);
    }

    /// <summary>Ends the battle on this client.</summary>
    public void GameOverFromPropsChange(GameResultEnum result)
    {
        if (IsGameOver) return;
        FinishBattle(result);
        StopPlaying();
        gameScore.UpdateScore(_allVehicles);
        BattleEvents.NotifyBattleEnded(result);
        if (result == GameResultEnum.NA) GoToResults();
        else RunAfter(timeDelayToDisconnectAndLoadResults, GoToResults);
    }

    /// <summary>Ends the battle and credits the player's rewards. Does nothing if called again.</summary>
    private void FinishBattle(GameResultEnum result)
    {
        if (IsGameOver) return;
        IsGameOver = true;
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        if (result == GameResultEnum.NA && _netManager is { IsReconnecting: true }) result = GameResultEnum.NetError;
        TeamPlay.CanRejoinWar = result == GameResultEnum.NetError;
        GameStats.Instance.GameIsOver(result, GetGameTimeElapsed(), FpsMeter.AvgFps);
        if (!MenuAiManager.IsActiveAI) CreditPlayer(result);
    }

    /// <summary>Called when the player closes the window. During a battle, that counts as leaving it, with the same rewards.</summary>
    private void FinishBeforeQuitting()
    {
        if (IsGameStarted && !GameConfig.IsTutorial) FinishBattle(GameResultEnum.NA);
    }

    private static void GoToResults()
    {
        GameNetwork.DisconnectFromServer();
        AppManager.LoadGameResultsScene();
    }

    private void CreditPlayer(GameResultEnum result)
    {
        var stats = GameStats.Instance;
        stats.IsMyPlayerStatsValid = true;
        if (result is not (GameResultEnum.NA or GameResultEnum.NetError)) stats.SetMyMedals();
        UserManager.Instance.AddGameResults(stats.GetMyPlayerStats());
        stats.SaveToProfile();
        BoosterManagerUUI.RefillUsedBoosters();
        StartManager.ChooseQuality();
    }

    private void StopPlaying()
    {
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankMovement();
        DeactivateTankGui(GetMyTankController());
    }

    public void UserQuitTheGame()
    {
        if (GameQuited) return;
        GameQuited = true;
        if (IsGameOver) return;
        if (IsGameStarted || MenuAiManager.IsActiveAI) GameOverFromPropsChange(GameResultEnum.NA);
        else LeaveBeforeStart();
    }

    /// <summary>Leaves before the battle has started, without rewards.</summary>
    private void LeaveBeforeStart()
    {
        IsGameOver = true;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    /// <summary>
    /// Makes a bot host leave when its bots are no longer needed, because all of them are destroyed or all players have left for good.
    /// </summary>
    public void LeaveWhenHostIsIdle()
    {
        if (!MenuAiManager.IsActiveAI || !IsGameStarted || IsNeededAsHost) return;
        RunAfter(AreAIsDestroyed() ? HostQuitDelay : EmptyRoomQuitDelay, () =>
        {
            if (!IsNeededAsHost) QuitAiGame();
        });
    }

    private bool IsNeededAsHost => _netManager is { IsAnyHumanPlayerInGame: true } && !AreAIsDestroyed();

    public void QuitAiGame()
    {
        FWDebug.Log($"AI - {(AreAIsDestroyed() ? "all bots destroyed" : "No more human players")}, quitting the game.");
        UserQuitTheGame();
    }

    /// <summary>Ends the battle for this client, because the connection is lost for good.</summary>
    public void HandleDisconnection()
    {
        if (IsGameStarted) FinishBattle(GameResultEnum.NetError);
        else TeamPlay.CanRejoinWar = true; // the player returns to the menu, and may rejoin a clan war from there
        IsGameOver = true;
        GameNetwork.DisconnectFromServer(); // the menu opens a connection of its own
        StopPlaying();
        if (MenuAiManager.IsActiveAI) AppManager.LoadGameResultsScene(); // a bot host has nobody to press a button
        else if (!IsGameStarted) WindowManager.ShowWindowOnDiconnect();
        else WindowManager.ShowWindowOnDiconnectGoToGameResults();
    }

    public void HandleFatalError()
    {
        AppManager.ForbidUpdates();
        HandleDisconnection();
    }

    /// <summary>Counts this battle towards the next advertisement, which is shown after a set number of battles.</summary>
    public void SetCommercialInfo()
    {
        if (_isCountedForAds) return;
        _isCountedForAds = true;
        var settings = UserSettings.Instance;
        var battlesPerAd = Preferences.GetInteger(AdIntervalSetting);
        if (battlesPerAd < 1 || settings.CanShowComm != 0) return;
        if (++settings.ApplicationAfterBattle % battlesPerAd != 0 && settings.ApplicationAfterBattle <= battlesPerAd) return;
        settings.CanShowComm = 1;
        settings.ApplicationAfterBattle = 0;
    }
}
