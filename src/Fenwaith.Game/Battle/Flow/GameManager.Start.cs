using Fenwaith.Net;

namespace Fenwaith.Game;

// Everything that happens between loading the map and the start of the battle.
public sealed partial class GameManager
{
    /// <summary>Seconds to wait for missing players before this client proposes a start time.</summary>
    private const float maxTimeToWaitForOtherPlayers = 20;

    /// <summary>
    /// If the battle hasn't started this many seconds after the countdown should have ended, a bot host starts it in any case.
    /// </summary>
    private const float HostStartDelay = 25;

    /// <summary>If the battle hasn't started this many seconds after the countdown should have ended, a bot host leaves.</summary>
    private const float HostGiveUpDelay = 35;

    private int numberOfJoinedTanks;

    /// <summary>
    /// Time at which this client proposes a start time if no other client has done so by then. Ignored while the connection is lost.
    /// </summary>
    private double _startProposalTime = double.PositiveInfinity;

    /// <summary>
    /// Latest time at which this client starts the battle, even if the clock shared by all clients hasn't reached the start time. Ignored
    /// while the connection is lost.
    /// </summary>
    private double _forcedStartTime = double.PositiveInfinity;

    public static float StartGameCountDownDelay => AppManager.IsBetaTesting ? 3 : RoomKeys.CountdownSeconds;

    /// <summary>A start time that leaves everyone the full countdown, on the clock that all clients in the room share.</summary>
    public double GetGameStartTime() => GameNetwork.GetTime() + StartGameCountDownDelay;

    private void WaitForPlayers()
    {
        _guiManager?.ShowWaitingForPlayers();
        _guiManager?.ShowPanelTeamList();
        _startProposalTime = Clock.Now + maxTimeToWaitForOtherPlayers;
        if (!MenuAiManager.IsActiveAI) return;
        _forcedStartTime = Clock.Now + StartGameCountDownDelay + HostStartDelay;
        RunAfter(StartGameCountDownDelay + HostGiveUpDelay, () =>
        {
            if (!IsGameStarted) GameEndedInANA();
        });
    }

    /// <summary>Called for each vehicle once its settings have been applied.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController)
    {
        FWDebug.Log("OnTankJoinedTheGame #", ++numberOfJoinedTanks);
        AddTankToPools(tankController);
        GameStats.Instance.RefreshPlayers(_allVehicles);
        BattleEvents.NotifyVehiclesChanged(_allVehicles);
        if (MenuAiManager.IsActiveAI && playerCamera is { Target: null }) WatchBots();
        if (!GameConfig.IsTutorial && !_lastKnownStates.ContainsKey(tankController.PlayerId))
            BattleEvents.NotifyVehicleJoined(tankController);
        if (IsGameStarted)
        {
            UpdateScoreAndResolveGameResult();
            tankController.aiController?.StartPlayer(); // a bot that arrives during the battle, after a reconnect, starts at once
        }
        else ProposeStartWhenAllArrived();
    }

    /// <summary>Proposes a start time once all vehicles have arrived. Only the room's master client does this.</summary>
    public void ProposeStartWhenAllArrived()
    {
        if (!IsWaitingForPlayers || !GameNetwork.IsMaster) return;
        if (numberOfJoinedTanks >= GameNetwork.RoomPlayerCount) StartNetGameInFewSecs();
    }

    /// <summary>Proposes the start time, which begins the countdown for everyone.</summary>
    public void StartNetGameInFewSecs()
    {
        if (_netManager is not { IsGameStartCountDownActivated: false }) return;
        GameNetManager.ProposeStartTime(GetGameStartTime());
        _startProposalTime = Clock.Now + RetrySeconds; // the server may reject the time as too early
    }

    private void CountDown()
    {
        if (_netManager is { IsGameStartCountDownActivated: true })
        {
            var secondsLeft = _netManager.GetStartCountDown();
            _forcedStartTime = Math.Min(_forcedStartTime, Clock.Now + secondsLeft + 1);
            _guiManager?.UpdateStartCountDown(secondsLeft);
        }
        else if (Clock.Now >= _startProposalTime) StartNetGameInFewSecs();
        var isTimeToStart = _netManager is { } netManager && netManager.ShouldBeGameStarted() && !IsAwaitingOwnVehicle;
        if (isTimeToStart || Clock.Now >= _forcedStartTime) StartTheGame();
    }

    /// <summary>
    /// Whether the player's own vehicle has yet to arrive on this client. The battle can't start here without it, because the start sets up
    /// the vehicle's crosshair and uses up its boosters.
    /// </summary>
    private bool IsAwaitingOwnVehicle => GameConfig.Player.ID != 0 && GetMyTankController() == null;

    /// <summary>Starts the battle: everyone can drive and fire.</summary>
    public void StartTheGame()
    {
        BackEndManager.Instance?.GetMedals();
        BackEndManager.Instance?.GetTierPrice();
        if (IsGameStarted || IsGameOver) return;
        // Boosters and premium battles aren't used up in training, or if the player arrives after the battle has ended.
        if (!GameConfig.IsTutorial && !RoomPropsManager.HasResult)
        {
            UsePremiumBattle();
            if (GetMyTankController() is { } ownVehicle) new BoosterManagerUUI(ownVehicle.TankId).ConsumeAll();
        }
        IsGameStarted = true;
        _startTime = Clock.Now;
        ActivateMyTankMovement();
        IsWaitingForPlayers = false;
        gameScore.UpdateScore(_allVehicles);
        RefreshAllCullCollider();
        GetMyTankController()?.SetAssistedColliders();
        BattleEvents.NotifyBattleStarted();
        _vehicleArrivalDeadline = Clock.Now + MaxArrivalSeconds;
        _mayBattleBeOver |= RoomPropsManager.HasResult;
        UpdateScoreAndResolveGameResult(); // don't wait for missing players, who may never arrive
        if (!GameConfig.IsTutorial) AIManager.Instance?.StartPlayers();
        if (!MenuAiManager.IsActiveAI) return;
        WatchBots();
        LeaveWhenHostIsIdle();
    }

    /// <summary>Starts a battle without a server immediately, with the vehicles that are placed in the scene.</summary>
    public void StartOfflineGame()
    {
        FWDebug.Log("Starting Offline Game");
        AppManager.AppState = AppStateEnum.InGame;
        var nodes = SceneNodeUtils.GetAllTanksInTheScene();
        if (nodes.Count == 0) FWDebug.LogWarning("Cannot find any tank in the scene.");
        foreach (var node in nodes)
        {
            if (node.Get<VehicleController>() is { } vehicle)
            {
                vehicle.SetupDefaultSettings();
                OnTankJoinedTheGame(vehicle);
            }
            else FWDebug.LogWarning($"Tank {node.Name} is missing TankController");
        }
        if (FindMyTankController() is { } ownVehicle) SetupMyTank(ownVehicle);
        else FWDebug.LogWarning("Cannot find MY tank in the scene.");
        StartTheGame();
    }

    private static void UsePremiumBattle()
    {
        var settings = UserSettings.Instance;
        if (settings.PlatinumBattles <= 0) return;
        settings.PlatinumBattles--;
        FWDebug.Log("-----------------MINUS PLATINUM BATTLE");
        BackEndManager.Instance?.SavePlatinumBattles(settings.PlatinumBattles.ToString(CultureInfo.InvariantCulture));
    }
}
