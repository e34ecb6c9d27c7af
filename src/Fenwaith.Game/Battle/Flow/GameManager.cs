namespace Fenwaith.Game;

/// <summary>
/// Runs the battle in a map's scene, from the wait for the other players to the result. Other classes also find the battle's vehicles, the
/// player's own vehicle and the camera here.
/// </summary>
public sealed partial class GameManager : Component, IRegistered
{
    private const float timeDelayToDisconnectAndLoadResults = 5;

    /// <summary>Seconds to wait for missing players before this client proposes a start time.</summary>
    private const float maxTimeToWaitForOtherPlayers = 20;

    /// <summary>Seconds to wait for the room to confirm the result before this client reports it again.</summary>
    private const float ReportIntervalSeconds = 1;

    private readonly BattleVehicles _vehicles = new();
    private readonly StartCountdown _countdown = new();
    private readonly BattleRewards _rewards = new();
    private readonly SurvivorRule _survivorRule;
    private readonly BattleDamage _damage;
    private readonly OwnVehicleControls _controls;
    private readonly SniperView _sniperView;
    private readonly BotHostDuty _botHostDuty;
    private readonly LostConnection _lostConnection;

    private GameNetManager? _netManager;
    private Phase _phase;
    private bool isSetupReady;
    private int numberOfJoinedTanks;
    private double _startTime, _lastReportTime = double.MinValue;

    public GameManager()
    {
        _survivorRule = new(this, _vehicles);
        _damage = new(this);
        _controls = new(this);
        _sniperView = new(this);
        Sightings = new(this);
        _botHostDuty = new(this);
        _lostConnection = new(this);
    }

    private enum Phase
    {
        /// <summary>The other players are still arriving, or the countdown is running.</summary>
        Waiting,
        Fighting,
        Finished,

        /// <summary>The battle has ended for this client before it started.</summary>
        Cancelled,
    }

    public static GameManager? Instance
    {
        get
        {
            if (Registry<GameManager>.NewestComponent is { } battle) return battle;
            LogOnce.Warn(
                "GameManager.instance is null! Either bad GameManager.Instance call or GameManager is not in the scene.");
            LogOnce.Warn("Not find GameManager object");
            return null;
        }
    }

    /// <summary>Whether the scene of the battle is set up. Vehicles that arrive earlier are set up afterwards.</summary>
    public static bool IsReady => Registry<GameManager>.NewestComponent is { isSetupReady: true };

    public static float StartGameCountDownDelay => StartCountdown.Seconds;

    /// <summary>Whether the battle has started. Stays true after its end.</summary>
    public bool IsGameStarted => _phase is Phase.Fighting or Phase.Finished;
    public bool IsGameOver => _phase is Phase.Finished or Phase.Cancelled;
    public bool IsWaitingForPlayers => !IsGameStarted;

    /// <summary>Whether the player has asked to leave the battle.</summary>
    public bool GameQuited { get; private set; }

    /// <summary>
    /// True if the battle doesn't end when one team has no vehicles left, because it is offline or has only one participant. Never true in
    /// clan wars: a clan wins if its opponent doesn't show up.
    /// </summary>
    public bool IsOnePlayerGame { get; private set; }
    public GameScore gameScore { get; } = new();

    /// <summary>The vehicles as they were before the connection was lost.</summary>
    internal LastKnownStates LastKnownStates { get; } = new();
    internal GameGuiManager? Gui { get; private set; }
    internal SightingReports Sightings { get; }

    /// <summary>Number of attempts to reconnect since the connection was lost.</summary>
    internal int countReconnect { get => _lostConnection.AttemptCount; set => _lostConnection.AttemptCount = value; }

    public override void OnCreated()
    {
        _netManager = Node.Get<GameNetManager>();
        Gui = GameGuiManager.Instance;
        otmManager = Node.Get<OtmManager>();
        playerCamera = Scenes.MainCamera?.Node.Get<PlayerCamera>();
        Begin(PoolManager.Instance.SetUp()); // the pooled objects were destroyed with the scene of the last battle
        GameAudioManager.Instance.Setup(playerCamera);
        GameStats.Instance.Reset();
        GameStats.Instance.IsMyPlayerInTeamPlay = TeamPlay.IsMyPlayerInTeamPlay;
        GameLoader.Instance.OnSceneLoaded();
        var loadingSeconds = GameLoader.Instance.GetLoadingDuration();
        if (!GameNetwork.IsOfflineGame && loadingSeconds > 0) GameStats.Instance.GameLoadingDuration = loadingSeconds;
        Layers.IgnoreCollision(GameLayerUtils.GetWheelColliderLayer(), GameLayerUtils.GetIgnoreWheelColliderLayer());
        IsOnePlayerGame = GameNetwork.IsOfflineGame || CountParticipants() == 1 && !TeamPlay.IsBrigadeWar;
        Controls.ResetAxes();
        BallisticsManager.Setup();
        App.Quitting += FinishBeforeQuitting;
    }

    public override void OnDestroyed() => App.Quitting -= FinishBeforeQuitting;

    public override void OnStarted()
    {
        if (GameConfig.IsTutorial) ObjectFactory.Instance.CreateSceneNodeByPath(TutorialManager.TemplatePath);
        else if (!GameNetwork.IsOfflineGame) WaitForPlayers();
        ApplyUserSettings();
        isSetupReady = true;
    }

    public override void OnFrame()
    {
        if (!isSetupReady || _netManager is { IsReconnecting: true }) return;
        _survivorRule.Check();
        if (_phase == Phase.Waiting) CountDown();
        else if (_phase == Phase.Fighting && HasReachedTimeLimit) GameEndedInADraw();
        if (Controls.WentUp(Key.Escape) && !IsGameOver) ActivateWindowGameMenu();
    }

    public override void OnPhysicsStep() => _controls.StopHeldVehicle();

    /// <summary>Number of participants, including those who have left, because they count as defeated.</summary>
    private static int CountParticipants() => GameConfig.startingList?.Count ?? GameNetwork.RoomPlayerCount;

    /// <summary>Whether the battle has reached its time limit. Training has no time limit.</summary>
    private bool HasReachedTimeLimit => !GameNetwork.IsOfflineGame && GetGameTimeElapsed() > GameConfig.GameDurationInSeconds;

    /// <summary>Seconds since the start time that all clients have agreed on.</summary>
    public float GetGameTimeElapsed()
    {
        if (!IsGameStarted) return 0;
        return GameNetwork.IsOfflineGame || _netManager == null ? (float)(Clock.Now - _startTime) : _netManager.GetGameTimeElapsed();
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the options change.</summary>
    public void ApplyUserSettings()
    {
        playerCamera?.ApplyUserSettings();
        var isLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
        QualityManager.Instance?.RefreshObjectsAccordingToQuality(isLowQuality);
        foreach (var vehicle in _vehicles.All) vehicle.ApplyGraphicsQuality(isLowQuality);
    }

    /// <summary>A start time that leaves everyone the full countdown, on the clock that all clients in the room share.</summary>
    public double GetGameStartTime() => StartCountdown.EarliestStartTime;

    private void WaitForPlayers()
    {
        Gui?.WaitingPanel.Show();
        Gui?.WaitingPanel.ShowTeams();
        _countdown.Begin(maxTimeToWaitForOtherPlayers);
        if (MenuAiManager.IsActiveAI) _botHostDuty.LeaveUnlessStarted();
    }

    /// <summary>Called for each vehicle once its settings have been applied.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController)
    {
        Log.Info($"OnTankJoinedTheGame # '{++numberOfJoinedTanks}'");
        AddTankToPools(tankController);
        GameStats.Instance.RefreshPlayers(_vehicles.All);
        BattleEvents.NotifyVehiclesChanged(_vehicles.All);
        if (MenuAiManager.IsActiveAI && playerCamera is { Target: null }) WatchBots();
        if (!GameConfig.IsTutorial && !LastKnownStates.Has(tankController.PlayerId)) BattleEvents.NotifyVehicleJoined(tankController);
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
    public void StartNetGameInFewSecs() => _countdown.Propose(_netManager);

    private void CountDown()
    {
        _countdown.Update(_netManager, Gui);
        var isTimeToStart = _netManager?.ShouldBeGameStarted() == true && !IsAwaitingOwnVehicle;
        if (isTimeToStart || _countdown.IsOverdue) StartTheGame();
    }

    /// <summary>
    /// Whether the player's own vehicle has yet to arrive on this client. The battle can't start here without it, because the start sets up
    /// the vehicle's crosshair and uses up its boosters.
    /// </summary>
    private bool IsAwaitingOwnVehicle => GameConfig.Player.ID != 0 && GetMyTankController() == null;

    /// <summary>Starts the battle: everyone can drive and fire.</summary>
    public void StartTheGame()
    {
        BackEndManager.Instance?.Prices.FetchMedalRewards();
        BackEndManager.Instance?.Prices.FetchVehiclePrices();
        if (_phase != Phase.Waiting) return;
        // Nothing is used up in training, or if the player arrives after the battle has ended.
        if (!GameConfig.IsTutorial && !RoomPropsManager.HasResult) BattleRewards.ConsumeItems(GetMyTankController());
        _phase = Phase.Fighting;
        _startTime = Clock.Now;
        ActivateMyTankMovement();
        gameScore.UpdateScore(_vehicles.All);
        RefreshAllCullCollider();
        GetMyTankController()?.PlayerAim.CreateAimingTriggers();
        BattleEvents.NotifyBattleStarted();
        _survivorRule.AwaitVehicles(mayBattleBeOver: RoomPropsManager.HasResult);
        if (!GameConfig.IsTutorial) AIManager.Instance?.StartPlayers();
        if (!MenuAiManager.IsActiveAI) return;
        WatchBots();
        LeaveWhenHostIsIdle();
    }

    /// <summary>Starts a battle without a server immediately, with the vehicles that are placed in the scene.</summary>
    public void StartOfflineGame()
    {
        Log.Info("Starting Offline Game");
        AppManager.AppState = AppStateEnum.InGame;
        List<Node> nodes = [];
        Scenes.FindTagged("Tank", nodes);
        if (nodes.Count == 0) Log.Warn("Cannot find any tank in the scene.");
        foreach (var node in nodes)
        {
            if (node.Get<VehicleController>() is { } vehicle)
            {
                vehicle.SetupDefaultSettings();
                OnTankJoinedTheGame(vehicle);
            }
            else Log.Warn($"Tank {node.Name} is missing TankController");
        }
        if (FindMyTankController() is { } ownVehicle) SetupMyTank(ownVehicle);
        else Log.Warn("Cannot find MY tank in the scene.");
        StartTheGame();
    }

    /// <summary>
    /// Makes the next frame count the vehicles again. Called when a vehicle is destroyed or joins the running battle, and when a player
    /// leaves.
    /// </summary>
    public void UpdateScoreAndResolveGameResult() => _survivorRule.CountAgain();

    internal (int OwnCount, int EnemyCount) CountFightingVehicles() => _survivorRule.CountFightingVehicles();

    public void MyTeamWonTheGame() => ReportResult(GameResultEnum.Victory);
    public void MyTeamLostTheGame() => ReportResult(GameResultEnum.Defeat);
    public void GameEndedInADraw() => ReportResult(GameResultEnum.Draw);
    public void GameEndedInANA() => GameOver(GameResultEnum.NA);

    /// <summary>Reports the result of the battle, at most once a second. Called every frame until the room confirms the result.</summary>
    private void ReportResult(GameResultEnum result)
    {
        if (IsGameOver || Clock.Now < _lastReportTime + ReportIntervalSeconds) return;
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
        foreach (var vehicle in _vehicles.All) vehicle.Weapons.StopFire();
        SetCommercialInfo();
        if (result == GameResultEnum.NA) GameOverFromPropsChange(result);
        else RoomPropsManager.SetGameResultProperties(GetRoomResult(result));
    }

    /// <summary>Converts a victory, defeat or draw of the player into the result that the room stores.</summary>
    private RoomGameResultEnum GetRoomResult(GameResultEnum result)
    {
        if (result == GameResultEnum.Draw) return RoomGameResultEnum.Draw;
        var isTeamA = GetMyTankController()?.isTeamA ?? GameConfig.Player.IsTeamA;
        var hasTeamAWon = isTeamA == (result == GameResultEnum.Victory);
        return hasTeamAWon ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB;
    }

    /// <summary>Ends the battle on this client.</summary>
    public void GameOverFromPropsChange(GameResultEnum result)
    {
        if (IsGameOver) return;
        FinishBattle(result);
        StopPlaying();
        gameScore.UpdateScore(_vehicles.All);
        BattleEvents.NotifyBattleEnded(result);
        if (result == GameResultEnum.NA) GoToResults();
        else RunAfter(timeDelayToDisconnectAndLoadResults, GoToResults);
    }

    /// <summary>Ends the battle and credits the player's rewards. Does nothing if called again.</summary>
    private void FinishBattle(GameResultEnum result)
    {
        if (IsGameOver) return;
        MarkAsOver();
        // Leaving the battle while the game is reconnecting counts as a lost connection, not as quitting.
        if (result == GameResultEnum.NA && _netManager is { IsReconnecting: true }) result = GameResultEnum.NetError;
        TeamPlay.CanRejoinWar = result == GameResultEnum.NetError;
        GameStats.Instance.GameIsOver(result, GetGameTimeElapsed(), FpsMeter.AvgFps);
        if (!MenuAiManager.IsActiveAI) BattleRewards.CreditPlayer(result);
    }

    private void MarkAsOver() => _phase = IsGameStarted ? Phase.Finished : Phase.Cancelled;

    /// <summary>Called when the player closes the window. During a battle, that counts as leaving it, with the same rewards.</summary>
    private void FinishBeforeQuitting()
    {
        if (IsGameStarted && !GameConfig.IsTutorial) FinishBattle(GameResultEnum.NA);
    }

    private void StopPlaying()
    {
        if (IsActiveSniper) DeactivateSniper();
        DeactivateMyTankMovement();
        DeactivateTankGui(GetMyTankController());
    }

    private static void GoToResults()
    {
        GameNetwork.DisconnectFromServer();
        AppManager.LoadGameResultsScene();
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
        MarkAsOver();
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    /// <summary>
    /// Makes a bot host leave when its bots are no longer needed, because all of them are destroyed or all players have left for good.
    /// </summary>
    public void LeaveWhenHostIsIdle()
    {
        if (MenuAiManager.IsActiveAI) _botHostDuty.LeaveWhenIdle(_netManager);
    }

    public void QuitAiGame() => _botHostDuty.Quit();

    /// <summary>Counts this battle towards the next advertisement.</summary>
    public void SetCommercialInfo() => _rewards.CountForAds();

    public void NetIsLostTryToReconnect()
    {
        if (_netManager != null) _lostConnection.TryToReconnect(_netManager);
    }

    /// <summary>Removes all vehicles after saving their state. The room sends them again once the client has rejoined it.</summary>
    public void RemoveAllJoinedTanks()
    {
        LastKnownStates.Save(_vehicles.All);
        numberOfJoinedTanks = 0;
        ClearTankPools();
        BattleEvents.NotifyVehiclesChanged(_vehicles.All);
    }

    /// <summary>Called after rejoining the room. The vehicles in the room then arrive one by one.</summary>
    internal void AwaitVehicles()
    {
        _survivorRule.AwaitVehicles(mayBattleBeOver: true);
        _countdown.AwaitVehicles();
    }

    /// <summary>Ends the battle because the room can't be rejoined.</summary>
    internal void EndWithoutRoom() => _lostConnection.EndWithoutRoom();

    /// <summary>Called when the player gives up waiting for the connection.</summary>
    public void LeaveLostBattle()
    {
        EndWithoutRoom();
        if (IsGameStarted) GoToResults();
    }

    /// <summary>Ends the battle for this client, because the connection is lost for good.</summary>
    public void HandleDisconnection()
    {
        if (IsGameStarted) FinishBattle(GameResultEnum.NetError);
        else TeamPlay.CanRejoinWar = true; // the player returns to the menu, and may rejoin a clan war from there
        MarkAsOver();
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
}
