namespace Fenwaith.Game;

/// <summary>Runs the battle in a map's scene, and keeps track of all vehicles in it.</summary>
public sealed partial class GameManager : Component, IRegistered
{
    private bool isSetupReady;
    private double _startTime;
    private GameNetManager? _netManager;
    private GameGuiManager? _guiManager;

    public static GameManager? Instance
    {
        get
        {
            if (Registry<GameManager>.NewestComponent is { } battle) return battle;
            FWDebug.LogWarningOnce(
                "GameManager.instance is null! Either bad GameManager.Instance call or GameManager is not in the scene.");
            FWDebug.LogWarningOnce("Not find GameManager object");
            return null;
        }
    }

    /// <summary>Whether the scene of the battle is set up. Vehicles that arrive earlier are set up afterwards.</summary>
    public static bool IsReady => Registry<GameManager>.NewestComponent is { isSetupReady: true };

    public bool IsGameStarted { get; private set; }
    public bool IsGameOver { get; private set; }
    public bool IsWaitingForPlayers { get; private set; } = true;

    /// <summary>Whether hidden vehicles may use a single collider instead of one for each part.</summary>
    public bool IsCanTurnCullOn { get; set; }

    /// <summary>Seconds until the debris of a destroyed vehicle is removed.</summary>
    public float defaultTimeToDestroyTempObject { get; set; } = 10;
    public GameScore gameScore { get; } = new();

    public override void OnCreated()
    {
        _netManager = Node.Get<GameNetManager>();
        _guiManager = GameGuiManager.Instance;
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
        CheckForResult();
        if (!IsGameStarted && !IsGameOver) CountDown();
        else if (!IsGameOver && HasReachedTimeLimit) GameEndedInADraw();
        if (Controls.WentUp(Key.Escape) && !IsGameOver) ActivateWindowGameMenu();
    }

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
        foreach (var vehicle in _allVehicles) vehicle.ApplyGraphicsQuality(isLowQuality);
    }
}
