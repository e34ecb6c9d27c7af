using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The camera used in battles. It follows a vehicle, turns with the mouse and makes obstacles transparent. In the sniper view, it's at the
/// vehicle's guns, has a narrow field of view and turns slowly.
/// </summary>
public sealed partial class PlayerCamera : OptimBehaviour, IBattleListener, IRoomListener
{
    private const float DescentSpeed = 1.5f, InitialHeight = 10, WreckFollowSpeed = 2.5f;
    private const float SniperDistance = 0.1f, ShakeChance = 0.05f;

    /// <summary>Seconds for which the target of aim assist is remembered after the player has turned the camera away.</summary>
    private const float TargetMemorySeconds = 1;

    /// <summary>
    /// When the view changes, the camera doesn't turn towards a point nearer than this many metres, such as a wall right ahead, because that
    /// would tilt it too far.
    /// </summary>
    private const float MinFacingDistance = 15;

    /// <summary>How much of the vehicle's lower half must stay visible over the terrain, as a fraction.</summary>
    private const float VisiblePointFraction = 0.6f;

    private readonly CameraOrbit _orbit = new();
    private readonly TerrainSwing _terrainSwing = new();
    private readonly SlopeView _slopeView = new();
    private readonly VehicleWindow _vehicleWindow = new();
    private readonly TreeWindow _treeWindow = new();
    private readonly CameraShake _shake = new();
    private readonly CameraSteering _steering;

    private FollowedBody _body = new(vehicle: null, fieldOfView: 0);

    /// <summary>
    /// Height to which the camera sinks while the player waits for their vehicle, in metres. Null once the camera has arrived there.
    /// </summary>
    private float? _descentEndHeight;

    /// <summary>Where the camera last looked at the wreck of the player's vehicle.</summary>
    private Vector3 _wreckPosition;

    /// <summary>The distance to which the camera returns after the sniper view, in metres.</summary>
    private float _normalDistance;

    public PlayerCamera()
    {
        _steering = new(_orbit, Lens);
        Spectator = new(this);
    }

    public Node? Target { get; private set; }

    /// <summary>The player's vehicle or, for a spectator, the one being watched.</summary>
    public VehicleController? FollowedVehicle { get; private set; }

    public AimTargets Targets { get; } = new();
    public CameraLens Lens { get; } = new();
    internal SpectatorView Spectator { get; }

    /// <summary>The distance, in metres, from which the followed vehicle is shown.</summary>
    private float ViewDistance => Lens.IsSniper ? _orbit.SelectedDistance : _orbit.SelectedDistance * _body.SizeFactor;

    private VehicleController? OwnLivingVehicle => FollowedVehicle is { isMine: true, IsDestroyed: false } ? FollowedVehicle : null;

    public override void OnCreated()
    {
        SetupOptimizations();
        if (Node.Get<Camera>() is { } camera) Lens.SetUp(camera);
        ApplyUserSettings();
    }

    public override void OnStarted()
    {
        _steering.TouchPad = GameGuiManager.Instance?.gameHudController.cameraTouchPad;
        SetTargetDistance();
        _orbit.KeepDistance();
        if (Target == null) SetRotationByTank(Node);
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        Log.Info("ApplyUserSettings");
        _steering.ApplySettings(UserSettings.Instance);
        Lens.Camera?.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
    }

    public void SetTarget(Node? cameraTarget)
    {
        if (cameraTarget.OrNull() is not { } target) return;
        FollowedVehicle = target.Parent?.Get<VehicleController>();
        if (FollowedVehicle is { isMine: true, IsDestroyed: true }) _orbit.Pivot = _wreckPosition;
        _descentEndHeight = null;
        Target = target;
        _body = new(FollowedVehicle, Lens.NormalFieldOfView);
        _orbit.StopSmoothing();
    }

    public void SetRotationByTank(Node vehicle) => _orbit.SetAngles(vehicle.Angles.X, vehicle.Angles.Y);

    /// <summary>Places the camera above the player's start position until their vehicle arrives.</summary>
    public void SetPositionByStartPos(Node? startPos)
    {
        if (startPos.OrNull() is not { } start) return;
        SetTarget(start);
        SetRotationByTank(start);
        PlaceCamera();
        Target = null;
        Node.Position += new Vector3(0, InitialHeight, 0);
        _descentEndHeight = start.Position.Y;
    }

    /// <summary>Moves the camera to the distance in the player's settings at once.</summary>
    public void SetTargetDistance() => _orbit.SetDistance(UserSettings.Instance.CameraDistance);

    /// <summary>Selects one of the distances from which the vehicle is shown, and stores it in the player's settings.</summary>
    public void SelectDistance(float? distance)
    {
        if (distance is not { } newDistance) return;
        _orbit.SelectDistance(newDistance);
        UserSettings.Instance.CameraDistance = newDistance;
    }

    /// <summary>Switches to the sniper view. The vehicle's camera target must already be at its guns.</summary>
    /// <param name="gunSightTarget">The point that stays at the centre of the view.</param>
    public void ActivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!Lens.IsSniper) _normalDistance = _orbit.SelectedDistance;
        ChangeView(isSniper: true, SniperDistance, gunSightTarget);
    }

    public void DeactivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!Lens.IsSniper) return;
        ChangeView(isSniper: false, _normalDistance, gunSightTarget);
        if (FollowedVehicle is { IsDestroyed: true }) MoveOutOfExplosion();
    }

    private void ChangeView(bool isSniper, float distance, Vector3 aimPoint)
    {
        Lens.SetSniper(isSniper);
        _orbit.SelectDistance(distance);
        if (Target.OrNull() is not { } target) return;
        _orbit.JumpTo(MovePivot(target));
        if (Vector3.DistanceSquared(aimPoint, _orbit.Pivot) > MinFacingDistance * MinFacingDistance) _orbit.TurnTowards(aimPoint);
    }

    /// <summary>Moves the camera out of its vehicle's explosion immediately. From inside, the light would fill the screen.</summary>
    private void MoveOutOfExplosion()
    {
        _orbit.SetDistance(ViewDistance);
        _orbit.StopSmoothing();
        Lens.ResetFieldOfView();
    }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Camera;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage.Vehicle is { isMine: true, IsDestroyed: false } && Dice.NextFloat(0, 1) < ShakeChance) _shake.Start();
    }

    void IBattleListener.OnVehicleDestroyed(VehicleController vehicle)
    {
        if (vehicle == FollowedVehicle) Spectator.ShowWreck(vehicle);
    }

    void IRoomListener.OnPlayerLeft(Player player) => Spectator.OnPlayerLeft();

    /// <summary>Moves the camera after everything else in the frame has moved.</summary>
    public override void OnLateFrame()
    {
        if (_descentEndHeight is { } endHeight) Descend(endHeight);
        if (!Targets.IsAutoAimActive || OwnLivingVehicle == null) _steering.TurnByPlayer(Registry<GameManager>.NewestComponent?.Vehicles.Own);
        else if (AutoAimSwitcher.Mode == AimAssistMode.Full && _steering.HasPlayerTakenOver) DisableIsAutoAim();
        PlaceCamera();
        _shake.Apply(Node);
    }

    private void Descend(float endHeight)
    {
        if (endHeight <= Node.Position.Y) Node.Position -= new Vector3(0, DescentSpeed * Clock.Delta, 0);
        else _descentEndHeight = null;
    }

    /// <summary>Returns the control of the camera to the player.</summary>
    public void DisableIsAutoAim()
    {
        Targets.IsAutoAimActive = false;
        RunAfter(TargetMemorySeconds, () => Targets.AutoAimEnemy = Targets.IsAutoAimActive ? Targets.AutoAimEnemy : null);
    }

    private void PlaceCamera()
    {
        if (Target.OrNull() is not { } target) return;
        FollowTarget(target);
        var position = _orbit.Advance(ViewDistance);
        if (Terrain.Active is { } terrain) position = _terrainSwing.Raise(terrain, position, GetLowestVisiblePoint());
        var rotation = _orbit.Rotation;
        Node.Place(position, rotation);
        TiltToVehicle(rotation);
        if (Lens.Camera is { } camera) UpdateSeeThroughAreas(camera);
    }

    private void FollowTarget(Node target)
    {
        var newPivot = MovePivot(target) - new Vector3(0, FollowedVehicle?.ExplosionHeight ?? 0, 0);
        // A wreck may be thrown about or fall from the sky, so the camera follows it smoothly.
        _orbit.Pivot = FollowedVehicle is { IsDestroyed: true }
            ? Vector3.Lerp(_orbit.Pivot, newPivot, Smoothing.GetFactor(WreckFollowSpeed, Clock.Delta))
            : newPivot;
        if (FollowedVehicle is { IsDestroyed: true, isMine: true }) _wreckPosition = _orbit.Pivot;
    }

    /// <summary>Moves the point behind which the camera is placed: above the vehicle or, in the sniper view, at the guns.</summary>
    private Vector3 MovePivot(Node target) => Lens.IsSniper ? target.Position : _body.MovePivot(target);

    private Vector3? GetLowestVisiblePoint() => FollowedVehicle is { TargetLockPoint: { } lockPoint }
        ? lockPoint.Position - new Vector3(0, _body.HalfSize.Y * VisiblePointFraction, 0)
        : null;

    /// <summary>
    /// Tilts the camera down towards the vehicle. The player's aim doesn't change, and so the crosshair moves up on the screen.
    /// </summary>
    private void TiltToVehicle(Quaternion aimRotation)
    {
        _slopeView.Update(GetDegreesBelowCrosshair(aimRotation), Lens.NormalFieldOfView);
        Node.LocalRotation = aimRotation * Rotations.FromAngles(new(_slopeView.TiltDegrees, 0, 0));
        Lens.Update(_slopeView.FieldOfView);
        GameGuiManager.Instance?.GunSights.Raise(Lens.GetScreenHeight(_slopeView.TiltDegrees));
    }

    /// <summary>Returns how many degrees the screen has to show below the crosshair, so that the vehicle is visible.</summary>
    private float GetDegreesBelowCrosshair(Quaternion aimRotation)
    {
        if (Lens.IsSniper || FollowedVehicle is not { IsDestroyed: false, CameraTarget: { } cameraTarget } vehicle) return 0;
        var lowestAngle = _body.GetLowestAngle(vehicle.Node, Node.Position, aimRotation);
        var levelAngle = _body.GetLevelAngle(cameraTarget, ViewDistance);
        return SlopeView.GetDegreesDown(lowestAngle, levelAngle, _orbit.Pitch, Lens.NormalFieldOfView);
    }

    /// <summary>Makes obstacles transparent when they hide the followed vehicle, and treetops when they hide the player's target.</summary>
    private void UpdateSeeThroughAreas(Camera camera)
    {
        camera.TargetSeeThrough = FollowedVehicle is { TargetLockPoint: { } lockPoint }
            ? _vehicleWindow.Update(Node, lockPoint.Position, _orbit.Pivot, _body.HalfSize.Length())
            : default;
        var treeDistance = !Lens.IsSniper && OwnLivingVehicle is { } ownVehicle
            ? _treeWindow.FindBlockingTree(Node, ownVehicle, Targets.NearestVehicle, ViewDistance)
            : null;
        camera.AimSeeThrough = _treeWindow.Update(Node, treeDistance, Lens.NormalFieldOfView);
    }
}
