namespace Fenwaith.Game;

/// <summary>Fires with keys and mouse buttons, and shows the reload progress on the touch buttons.</summary>
public sealed class FireButton : Component
{
    private const int LeftMouseButton = 0, RightMouseButton = 1;

    private readonly HashSet<WeaponType> _firingWeapons = [];

    public required GameHudController gameHudCtrl { get; init; }
    public required Gauge fireButtonIndicator { get; init; }
    public required Gauge fireRocketButtonIndicator { get; init; }
    public required Node LightFireButton { get; init; }
    public required Node RocketFireButton { get; init; }

    private static bool IsMouseCaptured => Controls.IsPointerCaptured;

    public override void OnStarted() => SetupFireButtons();

    /// <summary>Hides the fire buttons that the player's vehicle doesn't need. Called again once the vehicle has its weapons.</summary>
    public void SetupFireButtons()
    {
        LightFireButton.IsOn = false; // the large fire button fires all guns
        if (GameManager.Instance?.Vehicles.Own is { } ownVehicle && !ownVehicle.Weapons.HasType(WeaponType.rocket))
            RocketFireButton.IsOn = false;
    }

    /// <summary>Shows how far the weapons have reloaded. A button fires several weapons, so it shows the one that will be ready first.</summary>
    public void ShowReloadProgress(VehicleController vehicle)
    {
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: false) is { } gunProgress)
            UpdateFireButtonIndicator((int)WeaponType.light, gunProgress);
        if (ReloadProgress.GetHighest(vehicle, isRocketLauncher: true) is { } rocketProgress)
            UpdateFireButtonIndicator((int)WeaponType.rocket, rocketProgress);
    }

    public void UpdateFireButtonIndicator(int weaponType, float fill)
    {
        if (weaponType != (int)WeaponType.rocket) fireButtonIndicator.Fill = fill;
        else fireRocketButtonIndicator.Fill = gameHudCtrl.Rockets.IsEmpty ? 0 : fill;
    }

    public override void OnFrame()
    {
        if (ExternalServices.MotionController is { IsConnected: true }) ReadMotionController(UserSettings.Instance);
        else if (AppManager.UseKeyboardAndMouse) ReadKeys();
    }

    private void ReadKeys()
    {
        SetFiring(WeaponType.light, IsHeld(Key.Space) || IsHeld(Key.N) || IsHeld(LeftMouseButton));
        SetFiring(WeaponType.rocket, IsHeld(Key.M) || IsHeld(RightMouseButton));
        if (Controls.WentDown(Key.F)) gameHudCtrl.OnClickShieldActivate();
        if (Controls.WentDown(Key.R)) gameHudCtrl.LockAiming();
    }

    // A key or button may be pressed and released within one frame.
    private static bool IsHeld(Key key) => Controls.IsDown(key) || Controls.WentDown(key);
    private static bool IsHeld(int button) => IsMouseCaptured && (Controls.PointerIsDown(button) || Controls.PointerWentDown(button));

    private void ReadMotionController(UserSettings settings)
    {
        if (settings.GetBlasterKey(settings.ShieldButton)) gameHudCtrl.OnClickShieldActivate();
        var firesAllWeapons = settings.GetBlasterKey(settings.FireButton);
        SetFiring(WeaponType.light, firesAllWeapons || settings.GetBlasterKey(settings.FirePrimaryButton));
        SetFiring(WeaponType.rocket, firesAllWeapons || settings.GetBlasterKey(settings.FireRocketButton));
    }

    /// <summary>
    /// Fires while the trigger is held. This repeats every frame, because the player may have pressed it before the controls were enabled.
    /// </summary>
    private void SetFiring(WeaponType weapon, bool isFiring)
    {
        if (isFiring)
        {
            _firingWeapons.Add(weapon);
            gameHudCtrl.ControlledVehicle?.Weapons.Fire(weapon);
        }
        else if (_firingWeapons.Remove(weapon)) gameHudCtrl.ControlledVehicle?.Weapons.StopFire(weapon);
    }
}
