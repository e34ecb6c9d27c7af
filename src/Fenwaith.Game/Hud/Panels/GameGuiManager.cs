namespace Fenwaith.Game;

/// <summary>The screen of a battle. It shows the parts that the player needs at each stage of the battle.</summary>
public sealed partial class GameGuiManager : Component, IRegistered, IBattleListener
{
    private const float StartBannerSeconds = 4;

    private readonly ViewKeys _viewKeys = new(UserSettings.Instance.ControllerButtons);
    private GameManager? _battle;
    private VehicleController? _ownVehicle;

    /// <summary>The screen of the current battle. Null outside battles.</summary>
    public static GameGuiManager? Instance => Registry<GameGuiManager>.NewestComponent;

    public required GameHudController ControlPanel { get; init; }
    public required Node LabelLayer { get; init; }
    public required OwnVehiclePanel OwnVehiclePanel { get; init; }
    public required OwnHitDisplay OwnHits { get; init; }
    public required ScorePanel Score { get; init; }
    public required WaitingPanel WaitingPanel { get; init; }
    public required BattleBanners Banners { get; init; }
    public required FlagMessages FlagMessages { get; init; }
    public required BaseCaptureBars BaseProgressBars { get; init; }
    public required FrameRateLabel FrameRate { get; init; }

    public GunSights GunSights => ControlPanel.GunSights;

    public override void OnStarted() => _battle = GameManager.Instance;

    public void SetVehicle(VehicleController vehicle)
    {
        _ownVehicle = vehicle;
        GunSights.SetVehicle(vehicle);
        ControlPanel.ShowVehicleControls(vehicle);
        OwnVehiclePanel.SetVehicle(vehicle);
    }

    public override void OnFrame()
    {
        if (_battle is not { } battle) return;
        if (!battle.IsGameOver) Score.UpdateTimeLeft(elapsedSeconds: battle.GetGameTimeElapsed());
        if (_ownVehicle.OrNull() is not { } ownVehicle) return;
        _viewKeys.Update(battle, ownVehicle);
        GunSights.Update(ownVehicle);
        ControlPanel.WeaponButtons.Fire.ShowReloadProgress(ownVehicle);
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    void IBattleListener.OnBattleStarted()
    {
        GunSights.Show();
        ShowChatButton();
        WaitingPanel.Hide();
        if (!GameConfig.IsTutorial) AnnounceStart(StartBannerSeconds);
    }

    void IBattleListener.OnScoreChanged(GameScore score) => Score.ShowTeams(score.OwnCount, score.EnemyCount);

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (!vehicle.IsMine) return;
        if (_battle is { IsGameOver: true }) return; // the result is shown instead of the controls for spectators
        ControlPanel.Chat.HideButtonAndList();
        if (_ownVehicle != null) StartSpectating(_ownVehicle);
    }

    void IBattleListener.OnBattleEnded(GameResultEnum result) =>
        ShowResult(result, isDecidedByObjective: CtfManager.Instance?.CtfGameResult == result);

    /// <summary>Announces the start of the battle with a banner and a voice.</summary>
    public void AnnounceStart(float bannerSeconds)
    {
        Banners.Start.IsOn = true;
        RunAfter(bannerSeconds, () => Banners.Start.IsOn = false);
        BattleAnnouncer.AnnounceStart();
    }

    /// <param name="isDecidedByObjective">Whether a captured flag or base decided the battle.</param>
    public void ShowResult(GameResultEnum result, bool isDecidedByObjective)
    {
        BaseProgressBars.Hide();
        FlagMessages.HideAll();
        LabelLayer.IsOn = false; // the names over the vehicles would overlap the result
        Banners.ShowResult(result, isDecidedByObjective);
    }

    /// <summary>Shows the button for quick chat messages, if the battle has started and the chat is on.</summary>
    public void ShowChatButton()
    {
        if (_battle is { IsGameStarted: true }) ControlPanel.Chat.ShowButton();
    }

    public void StartSpectating(VehicleController vehicle)
    {
        ControlPanel.ShowSpectatorControls(vehicle);
        ControlPanel.SetWeaponButtonsVisible(areVisible: false);
        OwnVehiclePanel.Hide();
    }
}
