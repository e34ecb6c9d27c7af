namespace Fenwaith.Game;

// Turns the camera by aim assist or with a motion controller, and stores which vehicles the player is aiming at.
public sealed partial class PlayerCamera
{
    private const float TargetMemorySeconds = 1, QuickTurnSpeed = 150;

    private readonly MotionControllerAim _motionControllerAim = new();

    /// <summary>Whether aim assist holds the camera on a vehicle.</summary>
    public bool IsAutoAim { get; set; }
    public VehicleController? SelectedAutoAimTank { get; set; }

    /// <summary>The vehicle near the crosshair that the gun follows, or that the camera follows vertically.</summary>
    public VehicleController? SelectedAssistedAimTank { get; set; }
    public VehicleController? NearestTank { get; set; }

    /// <summary>The vehicle nearest to the line of sight, friend or enemy.</summary>
    public VehicleController? NearestTankToOTM { get; set; }

    /// <summary>The outlined vehicle, whose hit points are shown. Null once it's destroyed, so that the next one can be selected.</summary>
    public VehicleController? TankToHealtProgressbar { get => field is { IsDestroyed: false } ? field : null; set; }

    private bool IsHeldByAimAssist => IsAutoAim && FollowedVehicle is { isMine: true, IsDestroyed: false };

    public void UpdateCameraPositionByAutoAim(float degreesRight, float degreesUp)
    {
        if (Target.OrNull() != null) TurnCamera(degreesRight, degreesUp);
    }

    /// <summary>Turns the camera horizontally by the player's input, and vertically by aim assist.</summary>
    public void UpdateCameraPositionBySemiAim(float degreesUp)
    {
        if (Target.OrNull() == null) return;
        if (ExternalServices.MotionController is { IsConnected: true } controller)
            _orbit.SetLimitedAngles(controller.Pitch, controller.Yaw);
        else TurnCamera(ReadTurnInput().X * rotationSpeedX, degreesUp);
    }

    /// <summary>Releases the target of aim assist, because the player has selected another mode.</summary>
    public void RestartAutoaim()
    {
        IsAutoAim = false;
        SelectedAutoAimTank = null;
    }

    public void DisableIsAutoAim()
    {
        IsAutoAim = false;
        RunAfter(TargetMemorySeconds, () => SelectedAutoAimTank = IsAutoAim ? SelectedAutoAimTank : null);
    }

    public void ActivateSniperCameraForBlaster(Vector3 aimPoint)
    {
        _motionControllerAim.IsSniper = true;
        ActivateSniperCamera(aimPoint);
    }

    public void DeactivateSniperCameraForBlaster(Vector3 aimPoint)
    {
        _motionControllerAim.IsSniper = false;
        DeactivateSniperCamera(aimPoint);
    }

    /// <summary>Ends full aim assist when the player touches the screen outside all buttons, or moves the mouse quickly.</summary>
    private void CancelAutoAim()
    {
        if (UserSettings.Instance.AutomaticGunSight != AutoAimSwitcher.ModeFull) return;
        var hasPlayerTakenOver = Controls.IsPointerCaptured
            ? MathF.Abs(Controls.GetAxis("Mouse X")) * rotationSpeedY > QuickTurnSpeed * Clock.Delta
            : joyCtrl is { WasJustTouched: true };
        if (hasPlayerTakenOver) DisableIsAutoAim();
    }

    private void TurnByMotionController(IMotionController controller)
    {
        var ownVehicle = GameManager.Instance?.Vehicles.Own;
        if (_motionControllerAim.GetAngles(controller, ownVehicle) is var (pitch, yaw)) _orbit.SetLimitedAngles(pitch, yaw);
    }
}
