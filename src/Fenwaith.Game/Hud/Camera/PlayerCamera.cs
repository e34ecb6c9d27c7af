namespace Fenwaith.Game;

/// <summary>
/// The camera used in battles. It follows a vehicle, turns with the mouse and makes obstacles transparent. It also stores which vehicles
/// the player is aiming at, so that other classes can mark them.
/// </summary>
public sealed partial class PlayerCamera : OptimBehaviour
{
    private const float angleMin = -50, angleMax = 60; // in degrees; negative angles look up
    private const float DescentSpeed = 1.5f, InitialHeight = 10, OffsetShrinkSpeed = 12;

    private Camera? _camera;
    private JoyController? joyCtrl;
    private VehicleController? targetVehicle;
    private float rotationSpeedX, rotationSpeedY, x, y, startPosY;
    private bool isMovingDownToStartPos;

    /// <summary>The point behind which the camera is placed, usually above the followed vehicle.</summary>
    private Vector3 targetPosition;

    /// <summary>Where the camera last looked at the wreck of the player's vehicle.</summary>
    private Vector3 myLastPosition;

    /// <summary>Offset that shrinks to 0, so that the camera moves smoothly when its target jumps.</summary>
    private Vector3 _smoothingOffset;

    public Node? Target { get; private set; }

    /// <summary>The player's vehicle or, for a spectator, the one being watched.</summary>
    public VehicleController? FollowedVehicle => targetVehicle;

    public override void OnCreated()
    {
        SetupOptimizations();
        _camera = Node.Get<Camera>();
        if (_camera != null) _normalFieldOfView = _wideFieldOfView = _camera.FieldOfView;
        _camera?.GlowFadeDistance = GlowFadeDistance;
        ApplyUserSettings();
    }

    public override void OnStarted()
    {
        joyCtrl = GameGuiManager.Instance?.gameHudController.cameraTouchPad;
        SetTargetDistance();
        optimalDistance = targetDistance;
        if (Target == null) SetRotationByTank(Node);
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        FWDebug.Log("ApplyUserSettings");
        rotationSpeedY = UserSettings.Instance.CameraRotationSpeed;
        rotationSpeedX = UserSettings.Instance.CameraSwitchAxisY ? -rotationSpeedY : rotationSpeedY;
        if (_camera != null) _camera.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
    }

    public void SetTarget(Node? cameraTarget)
    {
        if (cameraTarget.OrNull() == null) return;
        targetVehicle = cameraTarget!.Parent?.Get<VehicleController>();
        if (targetVehicle is { isMine: true, IsDestroyed: true }) targetPosition = myLastPosition;
        isMovingDownToStartPos = false;
        Target = cameraTarget;
        MeasureVehicle(targetVehicle);
        _smoothingOffset = default;
    }

    public void SetRotationByTank(Node vehicle) => (x, y) = (vehicle.Angles.X, vehicle.Angles.Y);

    /// <summary>Places the camera above the player's start position until their vehicle arrives.</summary>
    public void SetPositionByStartPos(Node? startPos)
    {
        if (startPos.OrNull() == null) return;
        SetTarget(startPos);
        SetRotationByTank(startPos!);
        PlaceCamera();
        Target = null;
        Node.Position += new Vector3(0, InitialHeight, 0);
        startPosY = startPos!.Position.Y;
        isMovingDownToStartPos = true;
    }

    /// <summary>Moves the camera after everything else in the frame has moved.</summary>
    public override void OnLateFrame()
    {
        if (isMovingDownToStartPos)
        {
            isMovingDownToStartPos = startPosY <= Node.Position.Y;
            if (isMovingDownToStartPos) Node.Position -= new Vector3(0, DescentSpeed * Clock.Delta, 0);
        }
        if (IsHeldByAimAssist) CancelAutoAim();
        else TurnByPlayer();
        PlaceCamera();
        ApplySwing();
    }

    private void TurnByPlayer()
    {
        if (ExternalServices.MotionController is { IsConnected: true } controller)
        {
            TurnByMotionController(controller);
            return;
        }
        var turnInput = ReadTurnInput();
        if (turnInput == default) return;
        TurnCamera(turnInput.X * rotationSpeedY * RotationSpeedFactor, turnInput.Y * rotationSpeedX * RotationSpeedFactor);
    }

    /// <summary>Reads how far the player has moved the mouse or a finger. The mouse only counts while the pointer is captured.</summary>
    private Vector2 ReadTurnInput()
    {
        if (Controls.IsPointerCaptured) return new(Controls.GetAxis("Mouse X"), Controls.GetAxis("Mouse Y"));
        return joyCtrl?.GetAndNullPosition() ?? default;
    }

    private void TurnCamera(float degreesRight, float degreesUp)
    {
        y = (y + degreesRight + 360) % 360;
        x = MathUtils.ClampAngle((x - degreesUp + 360) % 360, angleMin, angleMax);
    }

    /// <summary>Places the camera behind <see cref="targetPosition"/>.</summary>
    private void PlaceCamera()
    {
        if (Target.OrNull() is not { } target) return;
        var newPosition = GetPivotAbove(target) - new Vector3(0, targetVehicle?.ExplosionHeight ?? 0, 0);
        // A wreck may be thrown about or fall from the sky, so the camera follows it smoothly.
        targetPosition = targetVehicle is { IsDestroyed: true }
            ? Vector3.Lerp(targetPosition, newPosition, MathUtils.GetLerpFactor(WreckFollowSpeed, Clock.Delta))
            : newPosition;
        if (targetVehicle is { IsDestroyed: true, isMine: true }) myLastPosition = targetPosition;
        _smoothingOffset *= 1 - MathUtils.GetLerpFactor(OffsetShrinkSpeed, Clock.Delta);
        targetDistance = MathUtils.Lerp(
            targetDistance, ViewDistance, MathUtils.GetLerpFactor(DistanceChangeSpeed, Clock.Delta), targetLerpPrecision);
        var rotation = Rotations.FromAngles(new(x, y, 0));
        var backward = Vector3.Transform(-Vector3.UnitZ, rotation);
        Node.Place(RaiseOverTerrain(targetPosition + RaiseOffset + _smoothingOffset + backward * targetDistance), rotation);
        TiltToVehicle(rotation);
        UpdateSeeThroughAreas();
    }
}
