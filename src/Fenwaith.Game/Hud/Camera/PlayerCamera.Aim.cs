namespace Fenwaith.Game;

// Turns the camera by aim assist or with a motion controller.
public sealed partial class PlayerCamera
{
    private const float SecondsToForget = 1, QuickDegreesPerSecond = 150;
    private const float correctionBlasterAngleY = 12, SniperAngleForBlaster = 15;

    private float correctionBlasterAngleX, sniperAngleForBlaster;
    private bool IsFirstInputFromBlaster = true;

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

    private bool IsHeldByAimAssist => IsAutoAim && targetVehicle is { isMine: true, IsDestroyed: false };

    public void UpdateCameraPositionByAutoAim(float axisX, float axisY)
    {
        if (Target.OrNull() != null) Turn(axisX * RotationSpeedFactor, axisY * RotationSpeedFactor);
    }

    /// <summary>Turns the camera horizontally by the player's input, and vertically by aim assist.</summary>
    public void UpdateCameraPositionBySemiAim(float axisY)
    {
        if (Target.OrNull() == null) return;
        if (ExternalServices.MotionController is { IsConnected: true } controller)
        {
            x = MathUtils.ClampAngle(controller.Pitch, angleMin, angleMax);
            y = controller.Yaw;
        }
        else Turn(ReadTurnInput().X * rotationSpeedX * RotationSpeedFactor, axisY * RotationSpeedFactor);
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
        After(SecondsToForget, () => SelectedAutoAimTank = IsAutoAim ? SelectedAutoAimTank : null);
    }

    public void ActivateSniperCameraForBlaster(Vector3 pointTarget)
    {
        sniperAngleForBlaster = SniperAngleForBlaster;
        ActivateSniperCamera(pointTarget);
    }

    public void DeactivateSniperCameraForBlaster(Vector3 pointTarget)
    {
        sniperAngleForBlaster = 0;
        DeactivateSniperCamera(pointTarget);
    }

    /// <summary>Ends full aim assist when the player touches the screen outside all buttons, or moves the mouse quickly.</summary>
    private void CancelAutoAim()
    {
        if (UserSettings.Instance.AutomaticGunSight != AutoAimSwitcher.Full) return;
        var isTakenBack = Controls.IsPointerCaptured
            ? MathF.Abs(Controls.Axis("Mouse X")) * rotationSpeedY > QuickDegreesPerSecond * Clock.Delta
            : joyCtrl is { WasJustTouched: true };
        if (isTakenBack) DisableIsAutoAim();
    }

    private void TurnByMotion(IMotionController controller)
    {
        if (IsFirstInputFromBlaster)
        {
            if (GameManager.Instance?.GetMyTankController() is not { } own) return;
            correctionBlasterAngleX = controller.Yaw - own.Node.Angles.Y;
            IsFirstInputFromBlaster = false;
        }
        x = MathUtils.ClampAngle(controller.Pitch + correctionBlasterAngleY - sniperAngleForBlaster, angleMin, angleMax);
        y = controller.Yaw - correctionBlasterAngleX;
    }
}
