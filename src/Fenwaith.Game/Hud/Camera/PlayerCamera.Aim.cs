namespace Fenwaith.Game;

// Aim help turns the camera instead of the player; a motion controller turns it by hand.
public sealed partial class PlayerCamera
{
    private const float SecondsToForget = 1, QuickDegreesPerSecond = 150;
    private const float correctionBlasterAngleY = 12, SniperAngleForBlaster = 15;

    private float correctionBlasterAngleX, sniperAngleForBlaster;
    private bool IsFirstInputFromBlaster = true;

    /// <summary>Aim help holds the camera on a vehicle.</summary>
    public bool IsAutoAim { get; set; }
    public VehicleController? SelectedAutoAimTank { get; set; }

    /// <summary>Near the sight: the gun, or the height of the view, follows it.</summary>
    public VehicleController? SelectedAssistedAimTank { get; set; }
    public VehicleController? NearestTank { get; set; }

    /// <summary>The vehicle nearest to the line of sight, friend or enemy.</summary>
    public VehicleController? NearestTankToOTM { get; set; }

    /// <summary>The outlined vehicle, whose health is shown. Over its wreck the sight is free for the next one.</summary>
    public VehicleController? TankToHealtProgressbar { get => field is { IsDestroyed: false } ? field : null; set; }

    private bool IsHeldByAim => IsAutoAim && targetVehicle is { isMine: true, IsDestroyed: false };

    /// <param name="axisX">Degrees to the right; the next one upwards.</param>
    public void UpdateCameraPositionByAutoAim(float axisX, float axisY)
    {
        if (Target.OrNone() != null) Turn(axisX * RotationSpeedFactor, axisY * RotationSpeedFactor);
    }

    /// <summary>The player turns to the side, aim help up and down.</summary>
    public void UpdateCameraPositionBySemiAim(float axisY)
    {
        if (Target.OrNone() == null) return;
        if (Outside.MotionController is { IsConnected: true } controller)
        {
            x = MathUtils.ClampAngle(controller.Pitch, angleMin, angleMax);
            y = controller.Yaw;
        }
        else Turn(PlayersTurn().X * rotationSpeedX * RotationSpeedFactor, axisY * RotationSpeedFactor);
    }

    /// <summary>After the player has chosen another kind of aim help.</summary>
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

    /// <summary>A finger beside all buttons, or a quick turn of the mouse, takes the camera back from full aim help.</summary>
    private void CancelAutoAim()
    {
        if (UserSettings.Instance.AutomaticGunSight != AutoAimSwitcher.Full) return;
        var isTakenBack = Controls.IsPointerCaptured
            ? MathF.Abs(Controls.Axis("Mouse X")) * rotationSpeedY > QuickDegreesPerSecond * Clock.Delta
            : joyCtrl is { IsTouchedAnew: true };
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
