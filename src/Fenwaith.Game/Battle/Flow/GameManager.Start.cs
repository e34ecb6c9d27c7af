namespace Fenwaith.Game;

// From the loaded map to the moment in which the battle starts for everybody.
public sealed partial class GameManager
{
    /// <summary>Seconds. A bot host gives up when nobody has started the battle by then.</summary>
    private const float maxTimeToWaitForOtherPlayers = 20, HostStartsAfter = 25, HostGivesUpAfter = 35;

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
        FWDebug.Log("OnTankJoinedTheGame #", ++numberOfJoinedTanks);
        AddTankToPools(tankController);
        GameStats.Instance.RefreshPlayers(_tankControllerList);
        BattleNews.VehiclesChanged(_tankControllerList);
        BattleNews.VehicleJoined(tankController);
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
        IsWaitingForPlayers = false;
        gameScore.UpdateScore(_tankControllerList);
        RefreshAllCullCollider();
        BattleNews.BattleStarted();
        if (TeamPlay.IsBrigadeWar && GetEnemyLiveTank().Count == 0)
        {
            GameOver(GameResultEnum.Victory); // the other clan has not come
            return;
        }
        if (!GameConfig.IsTutorial && GameConfig.AiPlayers.Count > 0) AIManager.Instance?.StartPlayers();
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
