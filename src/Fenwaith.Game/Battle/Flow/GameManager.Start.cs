namespace Fenwaith.Game;

// From the loaded map to the moment in which the battle starts for everybody.
public sealed partial class GameManager
{
    /// <summary>Seconds. A bot host gives up when nobody has started the battle by then.</summary>
    private const float maxTimeToWaitForOtherPlayers = 20, timeToShowStartBattle = 4, HostStartsAfter = 25, HostGivesUpAfter = 35;

    private int numberOfJoinedTanks;

    public static float StartGameCountDownDelay => AppManager.IsBetaTesting ? 3 : 10;

    /// <summary>A start that leaves everybody the time of the countdown, on the clock that all share.</summary>
    public double GetGameStartTime() => GameNetwork.GetTime() + StartGameCountDownDelay;

    private void WaitForPlayers()
    {
        _gui?.ShowWaitingForPlayers();
        _gui?.ShowPanelTeamList();
        After(maxTimeToWaitForOtherPlayers, () =>
        {
            if (!IsGameStarted && IsWaitingForPlayers) StartNetGameInFewSecs();
        });
        if (!MenuAiManager.IsActiveAI) return;
        After(StartGameCountDownDelay + HostStartsAfter, StartUnlessStarted);
        After(StartGameCountDownDelay + HostGivesUpAfter, () =>
        {
            if (!IsGameStarted) GameEndedInANA();
        });
    }

    /// <summary>Called for each vehicle once its numbers are set.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController)
    {
        var line = $"{MarkupUtils.AddRichCodeToText(PlayerName.Shown(tankController.NickName), "b")}  {TankManager.Instance.ResolveNameById(tankController.TankId)} joined";
        ChatBoardManager.Instance?.AddLocalInfoMessage(line, tankController.IsEnemy ? GameConfig.enemyColorString : GameConfig.myteamColorString, with_audio: false);
        FWDebug.Log("OnTankJoinedTheGame #", ++numberOfJoinedTanks);
        AddTankToPools(tankController);
        GameStats.Instance.RefreshPlayers(_tankControllerList);
        TellOfNewVehicles();
        AIManager.Instance?.RefreshTankList(_tankControllerList);
        if (IsGameStarted)
        {
            UpdateScoreAndResolveGameResult();
            tankController.aiController?.StartPlayer(); // a bot that is back after a lost connection
        }
        else if (IsWaitingForPlayers && GameNetwork.IsMaster && numberOfJoinedTanks >= GameNetwork.RoomPlayerCount) StartNetGameInFewSecs();
    }

    /// <summary>Proposes the start of the countdown to everybody.</summary>
    public void StartNetGameInFewSecs()
    {
        if (_net is not { IsGameStartCountDownActivated: false }) return;
        _net.CallRPC_SetGameStartTime(GetGameStartTime());
        After(StartGameCountDownDelay + 1, StartUnlessStarted);
    }

    private void CountDown()
    {
        if (_net is not { IsGameStartCountDownActivated: true }) return;
        _gui?.UpdateStartCountDown(_net.GetStartCountDown());
        if (_net.ShouldBeGameStarted()) StartTheGame();
    }

    private void StartUnlessStarted()
    {
        if (!IsGameStarted) StartTheGame();
    }

    /// <summary>Lets everybody drive and fire.</summary>
    public void StartTheGame()
    {
        BackEndManager.Instance?.GetMedals();
        BackEndManager.Instance?.GetTierPrice();
        if (IsGameStarted) return;
        UsePremiumBattle();
        UseBoosters();
        (IsGameStarted, _startTime) = (true, Clock.Now);
        ActivateMyTankMovement();
        gameScore.UpdateScore(_tankControllerList);
        _gui?.ActivateGunSight();
        _gui?.ActivateGunSightIndicator();
        if (PanelGameChat.Instance is { chatBoard.IsOn: true }) _gui?.ActivateChat();
        IsWaitingForPlayers = false;
        _gui?.HideWaitingForPlayers();
        _gui?.DeactivateWaitingForPlayersBar();
        _gui?.HidePanelTeamList();
        RefreshAllCullCollider();
        if (TeamPlay.IsBrigadeWar && GetEnemyLiveTank().Count == 0)
        {
            GameOver(GameResultEnum.Victory); // the other clan has not come
            return;
        }
        if (GameConfig.IsTutorial) return;
        _gui?.ShowStartFewSecs(timeToShowStartBattle);
        if (GameConfig.AiPlayers.Count > 0) AIManager.Instance?.StartPlayers();
    }

    public void StartTutorial() => StartTheGame();

    private static void UsePremiumBattle()
    {
        var settings = UserSettings.Instance;
        if (settings.PlatinumBattles <= 0) return;
        settings.PlatinumBattles--;
        FWDebug.Log("-----------------MINUS PLATINUM BATTLE");
        BackEndManager.Instance?.SavePlatinumBattles(settings.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
    }
}
