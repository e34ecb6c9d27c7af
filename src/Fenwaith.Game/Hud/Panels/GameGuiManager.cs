namespace Fenwaith.Game;

/// <summary>The screen of a battle, on the node "GameGui". It keeps its parts up to date with what happens in the battle.</summary>
public sealed partial class GameGuiManager : Component, IRegistered, IBattleListener
{
    private const float StartBannerSeconds = 4;

    /// <summary>Delay in seconds before the announcer comments on the result, because a comment on the captured flag comes first.</summary>
    private const float ResultAnnouncementDelay = 2;

    private readonly ViewKeys _viewKeys = new();
    private GameManager? _battle;
    private VehicleController? _ownVehicle;

    /// <summary>The screen of the current battle. Null outside battles.</summary>
    public static GameGuiManager? Instance => Registry<GameGuiManager>.NewestComponent;

    public required GameHudController gameHudController { get; init; }

    /// <summary>The parent of the labels over the vehicles.</summary>
    public required Node OtmLayer { get; init; }

    /// <summary>The panel that shows the state of the player's vehicle.</summary>
    public required OwnVehiclePanel OwnVehiclePanel { get; init; }
    public required ScorePanel Score { get; init; }
    public required WaitingPanel WaitingPanel { get; init; }
    public required BattleBanners Banners { get; init; }
    public required FlagMessages FlagMessages { get; init; }
    public required BaseProgressBars BaseProgressBars { get; init; }
    public required FrameRateLabel FrameRate { get; init; }

    /// <summary>Flashes when the player's vehicle is hit.</summary>
    public required BriefFlash HitFlash { get; init; }

    /// <summary>Shows the direction from which a shot damaged the player's vehicle.</summary>
    public required HitIndicator DamageIndicator { get; init; }

    /// <summary>Shows the direction from which a shot ricocheted off the player's vehicle.</summary>
    public required HitIndicator RicochetIndicator { get; init; }

    /// <summary>Fires the gun when the player taps the screen. Null without touch controls.</summary>
    public Shooting? Shooting { get; init; }

    /// <summary>
    /// Whether to skip the announcement that an enemy was destroyed. After the last enemy, it would drown out the announcement of the
    /// victory.
    /// </summary>
    public static bool IsMuteVoiceEnemyDestroy => GameManager.Instance?.Vehicles.FindLivingEnemies() is not { Count: > 0 };

    public GunSights GunSights => gameHudController.GunSights;

    public override void OnStarted() => _battle = GameManager.Instance;

    /// <summary>Connects the screen to the player's vehicle.</summary>
    public void Setup(VehicleController vehicle)
    {
        _ownVehicle = vehicle;
        GunSights.Setup(vehicle);
        gameHudController.Setup(vehicle);
        OwnVehiclePanel.Setup(vehicle);
    }

    public override void OnFrame()
    {
        if (_battle is not { } battle) return;
        if (!battle.IsGameOver) Score.ShowTimeLeft(battle.GetGameTimeElapsed());
        if (_ownVehicle.OrNull() is not { } ownVehicle) return;
        _viewKeys.Update(battle, ownVehicle);
        GunSights.Update(ownVehicle);
        gameHudController.fireBtnCtr.ShowReloadProgress(ownVehicle);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is not { isMine: true, IsDestroyed: false }) return;
        ShowHitFlash();
        if (damage.Shooter is not { } shooter || _battle?.playerCamera is not { } camera) return;
        (damage.LostHP > 0 ? DamageIndicator : RicochetIndicator).PointTo(shooter.Node.Position, camera.Node);
    }

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (!vehicle.isMine || _battle is { IsGameOver: true }) return; // the result is shown instead of the controls for spectators
        gameHudController.Chat.HideButtons();
        ShowOnKillSPectate();
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is { isMine: true } && !IsMuteVoiceEnemyDestroy) BattleAnnouncer.Announce(Announcement.KilledEnemy);
    }

    void IBattleListener.OnScoreChanged(GameScore score) => Score.ShowTeams(score.myteamAlive, score.enemiesAlive);

    void IBattleListener.OnBattleStarted()
    {
        GunSights.Show();
        ActivateChat();
        WaitingPanel.Hide();
        if (!GameConfig.IsTutorial) ShowStartFewSecs(StartBannerSeconds);
    }

    void IBattleListener.OnBattleEnded(GameResultEnum result) =>
        ShowResults(result, CtfManager.Instance?.CtfGameResult ?? GameResultEnum.NA);

    public void ShowStartFewSecs(float secondsToHide)
    {
        Banners.Start.IsOn = true;
        RunAfter(secondsToHide, () => Banners.Start.IsOn = false);
        BattleAnnouncer.AnnounceStart();
    }

    /// <param name="ctfGameResult">The result if a captured flag or base decided the battle, otherwise NA.</param>
    public void ShowResults(GameResultEnum gameResult, GameResultEnum ctfGameResult)
    {
        BaseProgressBars.Hide();
        FlagMessages.HideAll();
        OtmLayer.IsOn = false; // the names over the vehicles would overlap the result
        var isDecidedByObjective = gameResult == ctfGameResult;
        Banners.ShowResult(gameResult, isDecidedByObjective);
        AnnounceResult(gameResult, isDecidedByFlag: isDecidedByObjective && CtfManager.Instance is { Flags.IsEmpty: false });
    }

    private void AnnounceResult(GameResultEnum result, bool isDecidedByFlag)
    {
        if (result is not (GameResultEnum.Victory or GameResultEnum.Defeat) || AudioController.Instance is not { } announcer) return;
        var isVictory = result == GameResultEnum.Victory;
        if (!isDecidedByFlag) announcer.Play(isVictory ? Announcement.Victory : Announcement.Defeat);
        else RunAfter(ResultAnnouncementDelay,
            () => announcer.Play(isVictory ? Announcement.VictoryVoiceWithFlag : Announcement.DefeatVoiceWithFlag));
    }

    /// <summary>Flashes the screen, because the player's vehicle was hit or is burning.</summary>
    public void ShowHitFlash()
    {
        if (!BotHostSettings.Current.IsActive && _ownVehicle is not { IsAI: true }) HitFlash.Play();
    }

    /// <summary>Shows the button for quick chat messages if the battle has started and the player has switched the chat on.</summary>
    public void ActivateChat()
    {
        if (_battle is { IsGameStarted: true }) gameHudController.Chat.ShowButton();
    }

    /// <summary>Switches to the controls for spectators after the player's vehicle has been destroyed.</summary>
    public void ShowOnKillSPectate()
    {
        if (_ownVehicle != null) StartSpectating(_ownVehicle);
    }

    /// <summary>Switches to the controls for spectators, who first watch this vehicle.</summary>
    public void StartSpectating(VehicleController vehicle)
    {
        gameHudController.ShowOnKillSPectate(vehicle);
        gameHudController.SetWeaponButtonsVisible(areVisible: false);
        OwnVehiclePanel.Hide();
    }

    public void ApplyUserSettings()
    {
        Log.Info("GameGui ApplyUserSettings");
        gameHudController.SetWeaponButtonsVisible(_ownVehicle is not { IsDestroyed: true });
    }
}
