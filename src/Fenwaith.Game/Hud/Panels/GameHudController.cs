namespace Fenwaith.Game;

/// <summary>The controls of a battle's screen. Arranges them, and shows those that the player needs at the moment.</summary>
public sealed partial class GameHudController : Panel, IBattleListener
{
    private GameManager? _battle;
    private VehicleController? _ownVehicle;

    public required PlayerCommands Commands { get; init; }
    public required WeaponButtons WeaponButtons { get; init; }
    public required AutoAimSwitcher AimAssistSwitch { get; init; }
    public required Node MenuButton { get; init; }

    /// <summary>Null without a touch screen.</summary>
    public TouchInput? Touch { get; init; }

    public required PanelGameChat Chat { get; init; }
    public required SpectatorPanel Spectator { get; init; }
    public required BoosterIcons Boosters { get; init; }
    public required GunSights GunSights { get; init; }
    public required AimMarkers AimMarkers { get; init; }
    public RocketCounter Rockets => WeaponButtons.Fire.Rockets;

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        if (_battle?.playerCamera is { } camera) camera.Spectator.Watched += Spectator.Watch;
        ArrangeTouchControls();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    void IBattleListener.OnBattleStarted()
    {
        if (_battle != null) AimMarkers.OtherEnemies.Prepare(_battle.Vehicles.FindLivingEnemies());
    }

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage) => Spectator.OnVehicleDamaged(damage.Vehicle);

    /// <summary>Hides the menu button, which is no longer needed, and closes windows that would cover the result.</summary>
    void IBattleListener.OnBattleEnded(GameResultEnum result)
    {
        MenuButton.IsOn = false;
        Spectator.Node.IsOn = false;
        GameWindow.HidePlayerWindows();
    }

    public void Setup(VehicleController vehicle)
    {
        Spectator.Node.IsOn = false;
        Chat.HideButtons();
        MenuButton.IsOn = true;
        Boosters.Node.IsOn = true;
        ArrangeTouchControls();
        // After a reconnect, the booster slots are empty although the boosters still work, so the old icons are kept.
        if (_ownVehicle == null) Boosters.Show(vehicle.TankId);
        _ownVehicle = vehicle;
    }

    /// <summary>Arranges the touch controls according to the player's settings. Without a touch screen, the buttons don't move.</summary>
    public void ArrangeTouchControls()
    {
        if (Touch is not { } touch) return;
        touch.Arrange(UserSettings.Instance, isDriving: !Spectator.Node.IsOn);
        WeaponButtons.Arrange(UserSettings.Instance);
    }

    public void SetWeaponButtonsVisible(bool areVisible)
    {
        WeaponButtons.SetVisible(areVisible);
        AimAssistSwitch.Node.IsOn = areVisible;
    }

    /// <summary>Switches to the controls for spectators.</summary>
    public void ShowSpectatorControls(VehicleController vehicle)
    {
        Spectator.Watch(vehicle);
        AimMarkers.OtherEnemies.HideAll();
        Spectator.Node.IsOn = true;
        ArrangeTouchControls();
        Boosters.Node.IsOn = false;
        MenuButton.IsOn = false; // the panel for spectators replaces the menu button
    }
}
