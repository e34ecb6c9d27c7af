namespace Fenwaith.Game;

/// <summary>Lets the player's input control their vehicle, or holds the vehicle in place.</summary>
internal sealed class OwnVehicleControls(GameManager battle)
{
    private bool _isHeldInPlace;

    /// <summary>Whether the player's input controls the vehicle.</summary>
    public bool AreEnabled { get; private set; }

    public void Enable()
    {
        if (battle.GetMyTankController() is { IsDestroyed: true }) return;
        Log.Info("activate my tank controler");
        AreEnabled = true;
        JoyManager.Instance.ActivateJoy();
        battle.Gui?.gameHudController.SetWeaponButtonsVisible(areVisible: true);
    }

    public void Disable()
    {
        Log.Info("deactivate my tank controler");
        if (AreEnabled) battle.GetMyTankController()?.Weapons.StopFire(); // otherwise the vehicle would keep firing
        AreEnabled = false;
        JoyManager.Instance.DeActivateJoy();
        battle.Gui?.gameHudController.SetWeaponButtonsVisible(areVisible: false);
    }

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
        if (!_isHeldInPlace || battle.GetMyTankController() is not { IsDestroyed: false, rigidbody: { } body }) return;
        body.Velocity = new(0, MathF.Min(body.Velocity.Y, 0), 0);
    }
}
