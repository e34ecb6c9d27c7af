namespace Fenwaith.Game;

/// <summary>
/// Runs the battle in a map's scene, from the wait for the other players to the result. Other classes also find the battle's vehicles and
/// the player's view and controls here.
/// </summary>
public sealed partial class GameManager : Component, IRegistered
{
    private readonly BattlePhase _phase = new();
    private GameNetManager? _netManager;
    private bool isSetupReady;
    private double _startTime;

    public GameManager()
    {
        Countdown = new(this);
        HostDuty = new(this);
        Damage = new(Vehicles, _phase, Stats);
        PlayerControls = new(this);
        View = new(Vehicles, gui: null, camera: null);
        Sightings = new(this);
        End = new(this, _phase);
        Restorer = new(this);
        Reconnection = new(this, _phase, End, Restorer);
        FightingVehicles = new(Vehicles, gameScore);
        Result = new(_phase, End, Vehicles, FightingVehicles);
        SurvivorRule = new(_phase, Vehicles, gameScore, FightingVehicles, Result);
        OwnVehicleFate = new(this);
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

    /// <summary>Whether the battle has started. Stays true after its end.</summary>
    public bool IsGameStarted => _phase.HasStarted;
    public bool IsGameOver => _phase.IsOver;

    /// <summary>
    /// True if the battle doesn't end when one team has no vehicles left, because it is offline or has only one participant. Never true in
    /// clan wars: a clan wins if its opponent doesn't show up.
    /// </summary>
    public bool IsOnePlayerGame { get; private set; }

    public bool IsMyTankInTeamA =>
        GameNetwork.IsOfflineGame && Vehicles.Own is { } ownVehicle ? ownVehicle.isTeamA : GameConfig.Player.IsTeamA;

    public GameScore gameScore { get; } = new();
    internal GameStats Stats { get; } = GameStats.Instance;
    public BattleVehicles Vehicles { get; } = new();
    public BattleDamage Damage { get; }
    public PlayerControls PlayerControls { get; }

    /// <summary>What the player sees. Complete once the scene's camera and HUD exist.</summary>
    public PlayerView View { get; private set; }
    public BattleEnd End { get; }
    internal BattleRestorer Restorer { get; }
    internal Reconnection Reconnection { get; }
    internal RoomResult Result { get; }
    internal StartCountdown Countdown { get; }
    internal FightingVehicles FightingVehicles { get; }
    internal SurvivorRule SurvivorRule { get; }
    internal BotHostDuty HostDuty { get; }
    internal OwnVehicleFate OwnVehicleFate { get; }

    /// <summary>When the battle starts for everyone in the room. Null in a scene without a network.</summary>
    internal BattleStartTime? StartTime => _netManager?.StartTime;

    /// <summary>Whether any players are left to fight a bot host's bots.</summary>
    internal bool HasPlayers => _netManager is { IsAnyHumanPlayerInGame: true };

    /// <summary>The vehicles as they were before the connection was lost.</summary>
    internal LastKnownStates LastKnownStates { get; } = new();

    internal SightingReports Sightings { get; }
    internal GameGuiManager? Gui { get; private set; }

    /// <summary>The camera that follows the player's vehicle. Null in scenes without a camera, such as those of many tests.</summary>
    public PlayerCamera? playerCamera { get; private set; }
    public OtmManager? otmManager { get; private set; }

    /// <summary>Muzzle flash of the map's bunker guns in the normal view.</summary>
    public Template? gunShotEffectTemplate { get; set; }

    /// <summary>Muzzle flash of the map's bunker guns in the sniper view.</summary>
    public Template? gunShotEffectSniperTemplate { get; set; }

    /// <summary>The muzzle flash of the map's bunker guns in the current view.</summary>
    internal Template? BunkerMuzzleFlash => View.IsSniperActive ? gunShotEffectSniperTemplate : gunShotEffectTemplate;

    /// <summary>Seconds until the debris of a destroyed vehicle is removed.</summary>
    public float defaultTimeToDestroyTempObject { get; set; } = 10;

    /// <summary>Whether hidden vehicles may use a single collider instead of one for each part.</summary>
    public bool IsCanTurnCullOn { get; set; }

    public override void OnCreated()
    {
        _netManager = Node.Get<GameNetManager>();
        Gui = GameGuiManager.Instance;
        otmManager = Node.Get<OtmManager>();
        playerCamera = Scenes.MainCamera?.Node.Get<PlayerCamera>();
        View = new(Vehicles, Gui, playerCamera);
        Begin(PoolManager.Instance.SetUp()); // the pooled objects were destroyed with the scene of the last battle
        GameAudioManager.Instance.Setup(playerCamera);
        GameLoader.Instance.OnSceneLoaded();
        var loadingSeconds = GameNetwork.IsOfflineGame ? 0 : Math.Max(GameLoader.Instance.GetLoadingDuration(), 0);
        Stats.BeginBattle(isInPlatoon: TeamPlay.Party == BattleParty.Platoon, loadingSeconds);
        Layers.IgnoreCollision(GameLayerUtils.GetWheelColliderLayer(), GameLayerUtils.GetIgnoreWheelColliderLayer());
        IsOnePlayerGame = GameNetwork.IsOfflineGame || CountParticipants() == 1 && !TeamPlay.IsBrigadeWar;
        Controls.ResetAxes();
        BallisticsManager.Setup();
        App.Quitting += End.OnGameClosing;
    }

    public override void OnDestroyed() => App.Quitting -= End.OnGameClosing;

    public override void OnStarted()
    {
        if (GameConfig.IsTutorial) ObjectFactory.Instance.CreateSceneNodeByPath(TutorialManager.TemplatePath);
        else if (!GameNetwork.IsOfflineGame)
        {
            Countdown.Begin(isBotHost: BotHostSettings.Current.IsActive);
            HostDuty.LeaveUnlessStarted();
        }
        ApplyUserSettings();
        isSetupReady = true;
    }

    public override void OnFrame()
    {
        if (!isSetupReady || Reconnection.IsActive) return;
        SurvivorRule.Check(IsOnePlayerGame);
        if (_phase.IsFighting && HasReachedTimeLimit) Result.Report(GameResultEnum.Draw);
        else if (_phase.IsWaiting && Countdown.Update()) StartTheGame();
        if (Controls.WentUp(Key.Escape) && !IsGameOver) PlayerControls.OpenMenu();
    }

    public override void OnPhysicsStep() => PlayerControls.StopHeldVehicle();

    /// <summary>Number of participants, including those who have left, because they count as defeated.</summary>
    private static int CountParticipants() => GameConfig.startingList?.Count ?? GameNetwork.RoomPlayerCount;

    /// <summary>Whether the battle has reached its time limit. Training has no time limit.</summary>
    private bool HasReachedTimeLimit => !GameNetwork.IsOfflineGame && GetGameTimeElapsed() > GameConfig.GameDurationInSeconds;

    /// <summary>Seconds since the start time that all clients have agreed on.</summary>
    public float GetGameTimeElapsed()
    {
        if (!IsGameStarted) return 0;
        return GameNetwork.IsOfflineGame || StartTime == null ? (float)(Clock.Now - _startTime) : StartTime.ElapsedSeconds;
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the options change.</summary>
    public void ApplyUserSettings()
    {
        playerCamera?.ApplyUserSettings();
        var isLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
        QualityManager.Instance?.RefreshObjectsAccordingToQuality(isLowQuality);
        foreach (var vehicle in Vehicles.All) vehicle.ApplyGraphicsQuality(isLowQuality);
    }

    /// <summary>Called for each vehicle once its settings have been applied.</summary>
    public void OnTankJoinedTheGame(VehicleController tankController)
    {
        Log.Info($"OnTankJoinedTheGame # '{Vehicles.All.Count + 1}'");
        Vehicles.Add(tankController);
        Stats.RefreshPlayers(Vehicles.All);
        BattleEvents.NotifyVehiclesChanged(Vehicles.All);
        HostDuty.OnVehicleJoined();
        if (!GameConfig.IsTutorial && !LastKnownStates.Has(tankController.PlayerId)) BattleEvents.NotifyVehicleJoined(tankController);
        if (IsGameStarted)
        {
            SurvivorRule.CountAgain();
            tankController.aiController?.StartBot(); // a bot that arrives during the battle, after a reconnect, starts at once
        }
        else Countdown.ProposeWhenAllArrived();
    }

    /// <summary>Starts the battle: everyone can drive and fire.</summary>
    public void StartTheGame()
    {
        BackEndManager.Instance?.Prices.FetchMedalRewards();
        BackEndManager.Instance?.Prices.FetchVehiclePrices();
        if (!_phase.IsWaiting) return;
        // Nothing is used up in training, or if the player arrives after the battle has ended.
        if (!GameConfig.IsTutorial && !Result.IsDecided) BattleRewards.ConsumeItems(Vehicles.Own);
        _phase.Start();
        _startTime = Clock.Now;
        PlayerControls.ReleaseVehicle();
        gameScore.UpdateScore(Vehicles.All);
        Vehicles.RefreshColliders();
        Vehicles.Own?.PlayerAim.Assist.CreateTriggers();
        BattleEvents.NotifyBattleStarted();
        SurvivorRule.AwaitVehicles(mayBattleBeOver: Result.IsDecided);
        if (!GameConfig.IsTutorial) AIManager.Instance?.StartBots();
        HostDuty.OnBattleStarted();
    }

    /// <summary>Called when a vehicle has just been destroyed, on this client or another one.</summary>
    /// <param name="shooterNode">The vehicle that fired the last shot. For magma, fire and mines, this is the destroyed vehicle itself, and
    /// nobody gets the kill.</param>
    internal void OnVehicleDestroyed(VehicleController vehicle, Node? shooterNode)
    {
        if (Vehicles.Find(vehicle.Node) == null) return; // the vehicle was already a wreck when it arrived on this client
        var shooter = Vehicles.Find(shooterNode);
        if (shooter == vehicle) shooter = null;
        if (vehicle.isMine) OwnVehicleFate.OnDestroyed(vehicle);
        SurvivorRule.CountAgain();
        HostDuty.LeaveWhenIdle();
        BattleEvents.NotifyVehicleDestroyed(vehicle);
        Begin(Damage.ConfirmKill(vehicle, shooter));
    }
}
