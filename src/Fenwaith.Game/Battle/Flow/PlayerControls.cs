namespace Fenwaith.Game;

/// <summary>Connects the player to their vehicle, and decides when their input controls it.</summary>
public sealed class PlayerControls(Component scene, BattlePhase phase, BattleVehicles vehicles, PlayerView view)
{
    /// <summary>Seconds until the controls work again after the menu. Otherwise, the tap that closes it would also fire a shot.</summary>
    private const float MenuDelaySeconds = 0.5f;

    private bool _isVehicleHeld;

    /// <summary>Whether the player's input controls the vehicle. False before the start, in the menu, and once it is destroyed.</summary>
    public bool AreEnabled { get; private set; }

    /// <summary>Connects the camera, the HUD and the controls to the player's vehicle, and holds it until the battle starts.</summary>
    public void Setup(VehicleController ownVehicle)
    {
        vehicles.Own = ownVehicle;
        view.Follow(ownVehicle);
        view.Gui?.ControlPanel.Touch?.Shooting.Setup(ownVehicle);
        view.Gui?.SetVehicle(ownVehicle);
        if (!phase.HasStarted) DisableAndHoldVehicle();
    }

    public void Enable()
    {
        if (vehicles.Own is { IsDestroyed: true }) return;
        Log.Info("activate my tank controler");
        AreEnabled = true;
        DrivingInput.Instance.SelectDevice();
        view.Gui?.ControlPanel.SetWeaponButtonsVisible(areVisible: true);
    }

    public void Disable()
    {
        Log.Info("deactivate my tank controler");
        if (AreEnabled) vehicles.Own?.Weapons.StopFire(); // otherwise the vehicle would keep firing
        AreEnabled = false;
        DrivingInput.Instance.HideTouchControls();
        view.Gui?.ControlPanel.SetWeaponButtonsVisible(areVisible: false);
    }

    public void EnableAndReleaseVehicle()
    {
        Enable();
        _isVehicleHeld = false;
    }

    /// <summary>A held vehicle stays in place, but can still settle on the ground.</summary>
    public void DisableAndHoldVehicle()
    {
        Disable();
        _isVehicleHeld = true;
    }

    public void StopPlaying()
    {
        if (view.IsSniperActive) view.DeactivateSniper();
        DisableAndHoldVehicle();
        view.StopAiming(vehicles.Own);
    }

    /// <summary>Called before each physics step. A held vehicle can only fall. If it were frozen, collisions would fling it.</summary>
    public void KeepHeldVehicleInPlace()
    {
        if (!_isVehicleHeld) return;
        if (vehicles.Own is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
    }

    public void OpenMenu()
    {
        if (phase.HasStarted) Disable(); // before the start, they are disabled anyway
        WindowManager.ShowWindowOptions();
    }

    public void OnMenuClosed() => scene.RunAfter(MenuDelaySeconds, () =>
    {
        if (phase.IsFighting && !GameWindow.IsAnyOpen) Enable();
    });
}
