namespace Fenwaith.Game;

/// <summary>The buttons and gauges of a battle's screen, and the controls for touch screens.</summary>
public sealed partial class GameHudController : Panel, IBattleListener
{
    private VehicleController? _ownVehicle;

    public required Node menuButton { get; init; }
    public required Node fireButton { get; init; }
    public required Node fireButtonLight { get; init; }
    public required Node fireButtonRockets { get; init; }
    public required Node shieldButton { get; init; }
    public required ButtonIndicator ShiedButtonIndicator { get; init; }
    public required Node SniperButton { get; init; }
    public required AutoAimSwitcher AimAssistSwitch { get; init; }

    /// <summary>The joystick for driving. Null without touch controls.</summary>
    public DigitalJoyuUI? digitalJoy { get; init; }

    /// <summary>The area in which the player turns the camera with a finger. Null without touch controls.</summary>
    public JoyController? cameraTouchPad { get; init; }

    public required PanelGameChat Chat { get; init; }
    public required SpectatorPanel Spectator { get; init; }
    public required RocketCounter Rockets { get; init; }
    public required BoosterIcons Boosters { get; init; }
    public required GunSights GunSights { get; init; }

    /// <summary>The marker over the vehicle that the player's rockets have locked on to.</summary>
    public required Node lockImage { get; init; }

    /// <summary>The ring around the target of aim assist.</summary>
    public required AssistedAimingStaticIndicator assistedStaticAiming { get; init; }
    /// <summary>Shows where to aim to hit the moving target of aim assist.</summary>
    public required AssistedAimingActiveIndicator assistedActiveAiming { get; init; }
    /// <summary>Markers for the enemies that aim assist isn't targeting.</summary>
    public required EnemyBrackets OtherEnemies { get; init; }

    /// <summary>Fires the vehicle's weapons with keys and mouse buttons.</summary>
    public FireButton fireBtnCtr => field ??= fireButton.Get<FireButton>()!;

    /// <summary>The player's vehicle. Null while the player can't control it.</summary>
    public VehicleController? ControlledVehicle =>
        _ownVehicle.OrNull() is { } vehicle && Battle is { PlayerControls.AreEnabled: true } ? vehicle : null;

    private static GameManager? Battle => GameManager.Instance;

    public override void OnStarted() => SetupDigitalJoy();

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    void IBattleListener.OnBattleStarted() => OtherEnemies.Prepare(Battle!.Vehicles.FindLivingEnemies());
    void IBattleListener.OnVehicleDamaged(in DamageInfo damage) => Spectator.OnVehicleDamaged(damage.Vehicle);

    /// <summary>Hides the menu button, which is no longer needed, and closes windows that would cover the result.</summary>
    void IBattleListener.OnBattleEnded(GameResultEnum result)
    {
        menuButton.IsOn = false;
        Spectator.Node.IsOn = false;
        GameWindow.HidePlayerWindows();
    }

    public void Setup(VehicleController vehicle)
    {
        Spectator.Node.IsOn = false;
        Chat.HideButtons();
        menuButton.IsOn = true;
        Boosters.Node.IsOn = true;
        SetupDigitalJoy();
        // After a reconnect, the booster slots are empty although the boosters still work, so the old icons are kept.
        if (_ownVehicle == null) Boosters.Show(vehicle.TankId);
        _ownVehicle = vehicle;
    }

    /// <summary>Arranges the touch controls according to the player's settings. Without touch controls, the buttons don't move.</summary>
    public void SetupDigitalJoy()
    {
        if (digitalJoy == null) return;
        ControlSetting.Joystick.Place(digitalJoy.Node);
        ControlSetting.Fire.Place(fireButton);
        ControlSetting.LightFire.Place(fireButtonLight);
        ControlSetting.Rocket.Place(fireButtonRockets);
        ControlSetting.Shield.Place(shieldButton);
        cameraTouchPad?.Setup(isDriving: !Spectator.Node.IsOn);
    }

    public void SetJoystickVisible(bool isVisible)
    {
        if (!isVisible) digitalJoy?.Restart();
        digitalJoy?.Node.IsOn = isVisible;
    }

    public void SetWeaponButtonsVisible(bool areVisible) =>
        fireButton.IsOn = fireButtonRockets.IsOn = shieldButton.IsOn = SniperButton.IsOn = AimAssistSwitch.Node.IsOn = areVisible;

    /// <summary>Switches to the controls for spectators.</summary>
    public void ShowOnKillSPectate(VehicleController vehicle)
    {
        Spectator.Watch(vehicle);
        OtherEnemies.HideAll();
        Spectator.Node.IsOn = true;
        SetupDigitalJoy();
        Boosters.Node.IsOn = false;
        menuButton.IsOn = false; // the panel for spectators replaces the menu button
    }

    public void OnClickSniperButton()
    {
        if (Battle is { PlayerControls.AreEnabled: true } battle) battle.View.ToggleSniper();
    }

    /// <summary>Locks aim assist on the enemy nearest to the crosshair, or releases the lock.</summary>
    public void LockAiming()
    {
        if (AssistedAimingController.Instance?.StaticVisual is not { } staticVisual) return;
        staticVisual.IsLocked = !staticVisual.IsLocked && Battle?.playerCamera?.Targets.NearestEnemy != null;
    }
}
