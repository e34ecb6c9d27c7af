namespace Fenwaith.Game;

/// <summary>Connects the player to their vehicle, and decides when their input controls it.</summary>
public sealed class PlayerControls(GameManager battle)
{
    /// <summary>
    /// Seconds until the controls are enabled again after the menu has been closed. Otherwise, the tap that closes the menu would also fire
    /// a shot.
    /// </summary>
    private const float MenuDelaySeconds = 0.5f;

    private bool _isHeldInPlace;

    /// <summary>Whether the player's input controls the vehicle.</summary>
    public bool AreEnabled { get; private set; }

    /// <summary>Connects the camera, the HUD and the controls to the player's vehicle.</summary>
    public void Setup(VehicleController ownVehicle)
    {
        battle.Vehicles.Own = ownVehicle;
        battle.View.Follow(ownVehicle);
        battle.Gui?.Shooting?.Setup(ownVehicle);
        battle.Gui?.Setup(ownVehicle);
        if (!battle.IsGameStarted) HoldVehicle();
    }

    public void Enable()
    {
        if (battle.Vehicles.Own is { IsDestroyed: true }) return;
        Log.Info("activate my tank controler");
        AreEnabled = true;
        JoyManager.Instance.ActivateJoy();
        battle.Gui?.ControlPanel.SetWeaponButtonsVisible(areVisible: true);
    }

    public void Disable()
    {
        Log.Info("deactivate my tank controler");
        if (AreEnabled) battle.Vehicles.Own?.Weapons.StopFire(); // otherwise the vehicle would keep firing
        AreEnabled = false;
        JoyManager.Instance.DeActivateJoy();
        battle.Gui?.ControlPanel.SetWeaponButtonsVisible(areVisible: false);
    }

    /// <summary>Enables the controls, and lets go of a vehicle that was held in place.</summary>
    public void ReleaseVehicle()
    {
        Enable();
        _isHeldInPlace = false;
    }

    /// <summary>Disables the controls and holds the vehicle in place. It can still settle on the ground.</summary>
    public void HoldVehicle()
    {
        Disable();
        _isHeldInPlace = true;
    }

    /// <summary>
    /// Cancels all motion of a held vehicle except falling. The body isn't frozen, because a collision would then fling it into the air.
    /// </summary>
    public void StopHeldVehicle()
    {
        if (!_isHeldInPlace || battle.Vehicles.Own is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
    }

    public void OpenMenu()
    {
        if (battle.IsGameStarted) Disable();
        WindowManager.ShowWindowOptions();
    }

    public void OnMenuClosed() => battle.RunAfter(MenuDelaySeconds, () =>
    {
        if (battle is { IsGameStarted: true, IsGameOver: false } && !WindowManager.IsActiveWindowGameMenuOrOptions) Enable();
    });
}
