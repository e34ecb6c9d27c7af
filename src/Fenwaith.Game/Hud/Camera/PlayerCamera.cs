namespace Fenwaith.Game;

/// <summary>
/// The camera used in battles. It follows a vehicle, turns with the mouse and makes obstacles transparent. It also stores which vehicles
/// the player is aiming at, so that other classes can mark them.
/// </summary>
public sealed partial class PlayerCamera : OptimBehaviour
{
    private const float DescentSpeed = 1.5f, InitialHeight = 10, WreckFollowSpeed = 2.5f;

    /// <summary>How much of the vehicle's lower half must stay visible over the terrain, as a fraction.</summary>
    private const float VisiblePointFraction = 0.6f;

    private readonly CameraOrbit _orbit = new();
    private readonly CameraLens _lens = new();
    private readonly TerrainSwing _terrainSwing = new();
    private readonly SlopeView _slopeView = new();
    private readonly VehicleWindow _vehicleWindow = new();
    private readonly TreeWindow _treeWindow = new();

    private FollowedBody _body = new(vehicle: null, fieldOfView: 0);
    private JoyController? joyCtrl;
    private float rotationSpeedX, rotationSpeedY;

    /// <summary>
    /// Height to which the camera sinks while the player waits for their vehicle, in metres. Null once the camera has arrived there.
    /// </summary>
    private float? _descentEndHeight;

    /// <summary>Where the camera last looked at the wreck of the player's vehicle.</summary>
    private Vector3 myLastPosition;

    public Node? Target { get; private set; }

    /// <summary>The player's vehicle or, for a spectator, the one being watched.</summary>
    public VehicleController? FollowedVehicle { get; private set; }

    /// <summary>The distance, in metres, from which the followed vehicle is shown.</summary>
    private float ViewDistance => _lens.IsSniper ? _orbit.SelectedDistance : _orbit.SelectedDistance * _body.SizeFactor;

    public override void OnCreated()
    {
        SetupOptimizations();
        if (Node.Get<Camera>() is { } camera) _lens.SetUp(camera);
        ApplyUserSettings();
    }

    public override void OnStarted()
    {
        joyCtrl = GameGuiManager.Instance?.gameHudController.cameraTouchPad;
        SetTargetDistance();
        _orbit.KeepDistance();
        if (Target == null) SetRotationByTank(Node);
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        Log.Info("ApplyUserSettings");
        rotationSpeedY = UserSettings.Instance.CameraRotationSpeed;
        rotationSpeedX = UserSettings.Instance.CameraSwitchAxisY ? -rotationSpeedY : rotationSpeedY;
        _lens.Camera?.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
    }

    public void SetTarget(Node? cameraTarget)
    {
        if (cameraTarget.OrNull() == null) return;
        FollowedVehicle = cameraTarget!.Parent?.Get<VehicleController>();
        if (FollowedVehicle is { isMine: true, IsDestroyed: true }) _orbit.Pivot = myLastPosition;
        _descentEndHeight = null;
        Target = cameraTarget;
        _body = new(FollowedVehicle, _lens.NormalFieldOfView);
        _orbit.StopSmoothing();
    }

    public void SetRotationByTank(Node vehicle) => _orbit.SetAngles(vehicle.Angles.X, vehicle.Angles.Y);

    /// <summary>Places the camera above the player's start position until their vehicle arrives.</summary>
    public void SetPositionByStartPos(Node? startPos)
    {
        if (startPos.OrNull() == null) return;
        SetTarget(startPos);
        SetRotationByTank(startPos!);
        PlaceCamera();
        Target = null;
        Node.Position += new Vector3(0, InitialHeight, 0);
        _descentEndHeight = startPos!.Position.Y;
    }

    /// <summary>Moves the camera after everything else in the frame has moved.</summary>
    public override void OnLateFrame()
    {
        if (_descentEndHeight is { } endHeight) Descend(endHeight);
        if (IsHeldByAimAssist) CancelAutoAim();
        else TurnByPlayer();
        PlaceCamera();
        ApplySwing();
    }

    private void Descend(float endHeight)
    {
        if (endHeight <= Node.Position.Y) Node.Position -= new Vector3(0, DescentSpeed * Clock.Delta, 0);
        else _descentEndHeight = null;
    }

    private void TurnByPlayer()
    {
        if (ExternalServices.MotionController is { IsConnected: true } controller)
        {
            TurnByMotionController(controller);
            return;
        }
        var turnInput = ReadTurnInput();
        if (turnInput != default) TurnCamera(turnInput.X * rotationSpeedY, turnInput.Y * rotationSpeedX);
    }

    /// <summary>Reads how far the player has moved the mouse or a finger. The mouse only counts while the pointer is captured.</summary>
    private Vector2 ReadTurnInput()
    {
        if (Controls.IsPointerCaptured) return new(Controls.GetAxis("Mouse X"), Controls.GetAxis("Mouse Y"));
        return joyCtrl?.GetAndNullPosition() ?? default;
    }

    /// <summary>Turns the camera by these angles in the normal view, and by less in the sniper view.</summary>
    private void TurnCamera(float degreesRight, float degreesUp) =>
        _orbit.Turn(degreesRight * _lens.RotationSpeedFactor, degreesUp * _lens.RotationSpeedFactor);

    private void PlaceCamera()
    {
        if (Target.OrNull() is not { } target) return;
        FollowTarget(target);
        var position = _orbit.Advance(ViewDistance);
        if (Terrain.Active is { } terrain) position = _terrainSwing.Raise(terrain, position, GetLowestVisiblePoint());
        var rotation = _orbit.Rotation;
        Node.Place(position, rotation);
        TiltToVehicle(rotation);
        if (_lens.Camera is { } camera) UpdateSeeThroughAreas(camera);
    }

    private void FollowTarget(Node target)
    {
        var newPivot = MovePivot(target) - new Vector3(0, FollowedVehicle?.ExplosionHeight ?? 0, 0);
        // A wreck may be thrown about or fall from the sky, so the camera follows it smoothly.
        _orbit.Pivot = FollowedVehicle is { IsDestroyed: true }
            ? Vector3.Lerp(_orbit.Pivot, newPivot, Smoothing.GetFactor(WreckFollowSpeed, Clock.Delta))
            : newPivot;
        if (FollowedVehicle is { IsDestroyed: true, isMine: true }) myLastPosition = _orbit.Pivot;
    }

    /// <summary>Moves the point behind which the camera is placed: above the vehicle or, in the sniper view, at the guns.</summary>
    private Vector3 MovePivot(Node target) => _lens.IsSniper ? target.Position : _body.MovePivot(target);

    private Vector3? GetLowestVisiblePoint() => FollowedVehicle is { TargetLockPoint: { } lockPoint }
        ? lockPoint.Position - new Vector3(0, _body.HalfSize.Y * VisiblePointFraction, 0)
        : null;

    /// <summary>
    /// Tilts the camera down towards the vehicle. The player's aim doesn't change, and so the crosshair moves up on the screen.
    /// </summary>
    private void TiltToVehicle(Quaternion aimRotation)
    {
        var degreesDown = 0f;
        if (!_lens.IsSniper && FollowedVehicle is { IsDestroyed: false, CameraTarget: { } cameraTarget } vehicle)
        {
            var lowestAngle = _body.GetLowestAngle(vehicle.Node, Node.Position, aimRotation);
            var levelAngle = _body.GetLevelAngle(cameraTarget, ViewDistance);
            degreesDown = SlopeView.GetDegreesDown(lowestAngle, levelAngle, _orbit.Pitch, _lens.NormalFieldOfView);
        }
        _slopeView.Update(degreesDown, _lens.NormalFieldOfView);
        Node.LocalRotation = aimRotation * Rotations.FromAngles(new(_slopeView.TiltDegrees, 0, 0));
        _lens.Update(_slopeView.FieldOfView);
        if (_lens.Camera is not { } camera) return;
        var halfScreenHeight = MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        GameGuiManager.Instance?.GunSights.Raise(MathF.Tan(float.DegreesToRadians(_slopeView.TiltDegrees)) / halfScreenHeight);
    }

    /// <summary>Makes obstacles transparent when they hide the followed vehicle, and treetops when they hide the player's target.</summary>
    private void UpdateSeeThroughAreas(Camera camera)
    {
        camera.TargetSeeThrough = FollowedVehicle is { TargetLockPoint: { } lockPoint }
            ? _vehicleWindow.Update(Node, lockPoint.Position, _orbit.Pivot, _body.HalfSize.Length())
            : default;
        var treeDistance = !_lens.IsSniper && FollowedVehicle is { isMine: true, IsDestroyed: false } ownVehicle
            ? _treeWindow.FindBlockingTree(Node, ownVehicle, NearestTankToOTM, ViewDistance)
            : null;
        camera.AimSeeThrough = _treeWindow.Update(Node, treeDistance, _lens.NormalFieldOfView);
    }
}
