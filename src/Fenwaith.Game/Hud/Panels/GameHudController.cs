namespace Fenwaith.Game;

/// <summary>The controls on the screen of a battle, for the player's vehicle or for spectators.</summary>
public sealed partial class GameHudController : Panel, IBattleListener
{
    private readonly UserSettings _settings = UserSettings.Instance;
    private GameManager? _battle;
    private bool _isSpectating, _haveBoostersBeenShown;

    public required PlayerCommands Commands { get; init; }
    public required WeaponButtons WeaponButtons { get; init; }
    public required AimAssistButton AimAssistButton { get; init; }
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
        if (_battle?.View.Camera is { } camera) camera.Spectator.Watched += Spectator.Watch;
        ArrangeTouchControls();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Buttons;

    void IBattleListener.OnBattleStarted()
    {
        if (_battle != null) AimMarkers.OtherEnemies.Prepare(_battle.Vehicles.FindLivingEnemies());
    }

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage) => Spectator.OnVehicleDamaged(damage.Vehicle);

    /// <summary>Hides all controls that would cover the result.</summary>
    void IBattleListener.OnBattleEnded(GameResultEnum result)
    {
        MenuButton.IsOn = false;
        Spectator.Node.IsOn = false;
        GameWindow.HidePlayerWindows();
    }

    /// <summary>Shows the controls for the player's vehicle. Called again for a new vehicle after a reconnect.</summary>
    public void ShowVehicleControls(VehicleController vehicle)
    {
        Chat.HideButtonAndList();
        SetSpectating(isSpectating: false);
        // After a reconnect, the booster slots are empty although the boosters still work, so the old icons are kept.
        if (_haveBoostersBeenShown) return;
        _haveBoostersBeenShown = true;
        Boosters.Show(vehicle.TankId);
    }

    /// <summary>Shows the controls for spectators, who first watch this vehicle or its wreck.</summary>
    public void ShowSpectatorControls(VehicleController vehicle)
    {
        Spectator.Watch(vehicle);
        AimMarkers.OtherEnemies.HideAll();
        SetSpectating(isSpectating: true);
    }

    private void SetSpectating(bool isSpectating)
    {
        _isSpectating = isSpectating;
        Spectator.Node.IsOn = isSpectating;
        MenuButton.IsOn = !isSpectating; // the panel for spectators replaces the menu button
        Boosters.Node.IsOn = !isSpectating;
        ArrangeTouchControls();
    }

    /// <summary>Moves the touch controls to the positions in the player's settings.</summary>
    public void ArrangeTouchControls()
    {
        if (Touch is not { } touch) return;
        touch.Arrange(_settings, isDriving: !_isSpectating);
        WeaponButtons.Arrange(_settings);
    }

    public void SetWeaponButtonsVisible(bool areVisible)
    {
        WeaponButtons.SetVisible(areVisible);
        AimAssistButton.Node.IsOn = areVisible;
    }
}
