namespace Fenwaith.Game;

// The end of the battle: somebody finds it decided, the room agrees, and everybody goes on to the results.
public sealed partial class GameManager
{
    private const float timeDelayToDisconnectAndLoadResults = 5, AsksAgainAfter = 1;

    /// <summary>Seconds. A bot host keeps the room for its last player, who may just have lost the connection.</summary>
    private const float HostQuitsAfter = 1, HostQuitsEmptyRoomAfter = 30;
    private const string BattlesBetweenAdvertisements = "reklamaCountBattle";

    private double _askedAt = double.MinValue;
    private bool _isCounted;

    public bool GameQuited { get; private set; }

    /// <summary>With one player nobody wins by being the last, except in a war to which the other clan has not come.</summary>
    public bool IsOnePlayerGame { get; private set; }

    public void MyTeamWonTheGame() => Declare(GameResultEnum.Victory);
    public void MyTeamLostTheGame() => Declare(GameResultEnum.Defeat);
    public void GameEndedInADraw() => Declare(GameResultEnum.Draw);
    public void GameEndedInANA() => GameOver(GameResultEnum.NA);

    /// <summary>Called in every frame until the room has answered; it is asked once a second.</summary>
    private void Declare(GameResultEnum result)
    {
        if (IsGameOver || Clock.Now < _askedAt + AsksAgainAfter) return;
        _askedAt = Clock.Now;
        GameOver(result);
    }

    /// <summary>Tells the room how the battle ended. It ends here too when the room's answer comes.</summary>
    private void GameOver(GameResultEnum result)
    {
        if (IsGameOver) return;
        UserSettings.Instance.LastBattleResult = result == GameResultEnum.Victory ? 1 : 0;
        foreach (var tank in _tankControllerList) tank.StopFire();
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

    /// <summary>Ends the battle on this machine.</summary>
    public void GameOverFromPropsChange(GameResultEnum result)
    {
        if (IsGameOver) return;
        Settle(result);
        StopPlaying();
        gameScore.UpdateScore(_tankControllerList);
        BattleNews.BattleEnded(result);
        if (result == GameResultEnum.NA) GoToResults();
        else After(timeDelayToDisconnectAndLoadResults, GoToResults);
    }

    /// <summary>Pays for the battle, once: nothing else can end it after this.</summary>
    private void Settle(GameResultEnum result)
    {
        if (IsGameOver) return;
        IsGameOver = true;
        if (result == GameResultEnum.NA && _net is { IsReconnecting: true }) result = GameResultEnum.NetError; // the line went first
        TeamPlay.MayWarGoOn = result == GameResultEnum.NetError;
        GameStats.Instance.GameIsOver(result, GetGameTimeElapsed(), FpsMeter.AvgFps);
        if (!MenuAiManager.IsActiveAI) CreditPlayer(result);
    }

    /// <summary>Whoever closes the window in the middle of a battle has left it, and is paid like others who leave.</summary>
    private void SettleBeforeQuitting()
    {
        if (IsGameStarted && !GameConfig.IsTutorial) Settle(GameResultEnum.NA);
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
        stats.RecordInProfile();
        BoosterManagerUUI.RefillUsed();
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

    /// <summary>Nobody is paid for a battle that he has not seen.</summary>
    private void LeaveBeforeStart()
    {
        IsGameOver = true;
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    /// <summary>
    /// A bot host goes on to others when nobody is left who needs its bots: all of them are destroyed,
    /// or all players have gone for good.
    /// </summary>
    public void LeaveWhenHostIsIdle()
    {
        if (!MenuAiManager.IsActiveAI || !IsGameStarted || IsNeededAsHost) return;
        After(AreAIsDestroyed() ? HostQuitsAfter : HostQuitsEmptyRoomAfter, () =>
        {
            if (!IsNeededAsHost) QuitAiGame();
        });
    }

    private bool IsNeededAsHost => _net is { IsAnyHumanPlayerInGame: true } && !AreAIsDestroyed();

    public void QuitAiGame()
    {
        FWDebug.Log($"AI - {(AreAIsDestroyed() ? "all bots destroyed" : "No more human players")}, quitting the game.");
        UserQuitTheGame();
    }

    /// <summary>The connection is lost for good.</summary>
    public void HandleDisconnection()
    {
        if (IsGameStarted) Settle(GameResultEnum.NetError);
        else TeamPlay.MayWarGoOn = true; // the way leads back to the menu, not to the results
        IsGameOver = true;
        GameNetwork.DisconnectFromServer(); // the menu connects in its own way
        StopPlaying();
        if (MenuAiManager.IsActiveAI) AppManager.LoadGameResultsScene(); // nobody is there to press a button
        else if (!IsGameStarted) WindowManager.ShowWindowOnDiconnect();
        else WindowManager.ShowWindowOnDiconnectGoToGameResults();
    }

    public void HandleFatalError()
    {
        AppManager.ForbidUpdates();
        HandleDisconnection();
    }

    /// <summary>Counts this battle, once, so that an advertisement comes after every so many.</summary>
    public void SetCommercialInfo()
    {
        if (_isCounted) return;
        _isCounted = true;
        var settings = UserSettings.Instance;
        var between = Preferences.Whole(BattlesBetweenAdvertisements);
        if (between < 1 || settings.CanShowComm != 0) return;
        if (++settings.ApplicationAfterBattle % between != 0 && settings.ApplicationAfterBattle <= between) return;
        settings.CanShowComm = 1;
        settings.ApplicationAfterBattle = 0;
    }
}
