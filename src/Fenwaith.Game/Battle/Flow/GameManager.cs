namespace Fenwaith.Game;

/// <summary>Runs the battle of a map's scene and knows all vehicles in it.</summary>
public sealed partial class GameManager : Component
{
    private static GameManager? _instance;

    static GameManager() => GameHost.Fresh += static () => _instance = null;

    private bool isSetupReady;
    private double _startTime;

    public static GameManager? Instance
    {
        get
        {
            if (_instance.OrNone() is { } known) return known;
            FWDebug.LogWarning("GameManager.instance is null! Either bad GameManager.Instance call or GameManager is not in the scene.");
            if (Scenes.Find("GameManager") is not { } node) FWDebug.LogWarning("Not find GameManager object");
            else return _instance = node.Get<GameManager>();
            return null;
        }
    }

    /// <summary>The battle's scene is set up. Vehicles wait for it.</summary>
    public static bool IsReady => _instance.OrNone() is { isSetupReady: true };

    public bool IsGameStarted { get; private set; }
    public bool IsGameOver { get; private set; }
    public bool IsWaitingForPlayers { get; private set; } = true;

    /// <summary>Far vehicles may be hidden.</summary>
    public bool IsCanTurnCullOn { get; set; }

    /// <summary>Seconds that what flies off a destroyed vehicle stays.</summary>
    public float defaultTimeToDestroyTempObject { get; set; } = 10;
    public GameScore gameScore { get; } = new();

    public override void Created()
    {
        _instance = this;
        playerCamera = Scenes.MainCamera?.Node.Get<PlayerCamera>();
        Layers.LetPass(GameLayerUtils.GetWheelColliderLayer(), GameLayerUtils.GetIgnoreWheelColliderLayer());
    }

    public override void Started() => isSetupReady = true;

    /// <summary>Called again when the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        playerCamera?.ApplyUserSettings();
        var isLow = UserSettings.Instance.IsGameGraphicsLowQuality;
        foreach (var tank in _tankControllerList) tank.ApplyGraphicsQuality(isLow);
    }

    public float GetGameTimeElapsed() => IsGameStarted ? (float)(Clock.Now - _startTime) : 0;

    /// <summary>Lets everybody drive and fire.</summary>
    public void StartTheGame()
    {
        if (IsGameStarted) return;
        (IsGameStarted, IsWaitingForPlayers, _startTime) = (true, false, Clock.Now);
        ActivateMyTankMovement();
        gameScore.UpdateScore(_tankControllerList);
    }

    public void UpdateScoreAndResolveGameResult() => gameScore.UpdateScore(_tankControllerList);
}
