namespace Fenwaith.Game;

/// <summary>What the player can do in a battle with the buttons of the HUD, or with keys.</summary>
public sealed class PlayerCommands : Component
{
    private GameManager? _battle;
    public bool AreEnabled => _battle is { PlayerControls.AreEnabled: true };

    /// <summary>The player's vehicle. Null while the player can't control it.</summary>
    public VehicleController? ControlledVehicle =>
        AreEnabled && _battle?.Vehicles.Own is { IsLocalBot: false } vehicle ? vehicle : null;

    public override void OnStarted() => _battle = GameManager.Instance;

    public void FireGuns() => ControlledVehicle?.Weapons.FireGuns();
    public void Fire(WeaponType weapon) => ControlledVehicle?.Weapons.Fire(weapon);

    public void StopFire(WeaponType weapon) => ControlledVehicle?.Weapons.StopFire(weapon);
    public void StopAllWeapons() => ControlledVehicle?.Weapons.StopFire();

    public void RaiseShield() => _battle?.Vehicles.Own?.EnergyShield.RaiseIfReloaded();

    public void StrafeLeft() => _battle?.Vehicles.Own?.Drive?.SetLeftStrafing();
    public void StrafeRight() => _battle?.Vehicles.Own?.Drive?.SetRightStrafing();

    /// <summary>Stops strafing in either direction. Only robots can strafe.</summary>
    public void StopStrafing() => (_battle?.Vehicles.Own?.Drive as TrackStrafeController)?.ReleaseStrafe();

    public void ToggleSniperView()
    {
        if (AreEnabled) _battle?.View.ToggleSniper();
    }

    /// <summary>Locks aim assist on the enemy nearest to the crosshair, or releases the lock.</summary>
    public void ToggleAimLock()
    {
        if (AssistedAimingController.Instance is not { } aimAssist) return;
        aimAssist.IsEnemyLocked = !aimAssist.IsEnemyLocked && _battle?.View.Camera?.Targets.LockableEnemy != null;
    }

    public void ChangeCameraDistance() => _battle?.View.Camera?.Zoom.SelectNext();
    public void WatchNextTeammate() => _battle?.View.Camera?.Spectator.WatchNextVehicle();
    public void OpenMenu() => _battle?.PlayerControls.OpenMenu();
}
