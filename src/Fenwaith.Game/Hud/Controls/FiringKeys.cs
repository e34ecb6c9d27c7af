namespace Fenwaith.Game;

/// <summary>Fires weapons, raises the shield and locks aim assist with keys, mouse or motion controller.</summary>
internal sealed class FiringKeys(ControllerButtons controllerButtons)
{
    private const int LeftMouseButton = 0, RightMouseButton = 1;

    private readonly HashSet<WeaponType> _firingWeapons = [];

    public void Update(PlayerCommands commands)
    {
        if (ExternalServices.MotionController is { IsConnected: true }) ReadMotionController(commands);
        else if (!SystemUtils.IsMobilePlatform) ReadKeys(commands);
    }

    private void ReadKeys(PlayerCommands commands)
    {
        SetFiring(commands.ControlledVehicle, WeaponType.light, IsHeld(Key.Space) || IsHeld(Key.N) || IsHeld(LeftMouseButton));
        SetFiring(commands.ControlledVehicle, WeaponType.rocket, IsHeld(Key.M) || IsHeld(RightMouseButton));
        if (Controls.WentDown(Key.F)) commands.RaiseShield();
        if (Controls.WentDown(Key.R)) commands.ToggleAimLock();
    }

    // A key or button may be pressed and released within one frame.
    private static bool IsHeld(Key key) => Controls.IsDown(key) || Controls.WentDown(key);
    private static bool IsHeld(int button) =>
        Controls.IsPointerCaptured && (Controls.PointerIsDown(button) || Controls.PointerWentDown(button));

    private void ReadMotionController(PlayerCommands commands)
    {
        if (controllerButtons.IsDown(ControllerAction.Shield)) commands.RaiseShield();
        var firesAllWeapons = controllerButtons.IsDown(ControllerAction.Fire);
        var firesCannon = firesAllWeapons || controllerButtons.IsDown(ControllerAction.FireCannon);
        SetFiring(commands.ControlledVehicle, WeaponType.light, firesCannon);
        var firesRocket = firesAllWeapons || controllerButtons.IsDown(ControllerAction.FireRocket);
        SetFiring(commands.ControlledVehicle, WeaponType.rocket, firesRocket);
    }

    /// <summary>Fires while the trigger is held. Repeated, because the controls may have been disabled at first.</summary>
    private void SetFiring(VehicleController? vehicle, WeaponType weapon, bool isFiring)
    {
        if (isFiring)
        {
            _firingWeapons.Add(weapon);
            vehicle?.Weapons.Fire(weapon);
        }
        else if (_firingWeapons.Remove(weapon)) vehicle?.Weapons.StopFire(weapon);
    }
}
