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

    private readonly CameraOrbit _orbit = new();
    private readonly TerrainSwing _terrainSwing = new();
    private readonly SlopeView _slopeView = new();
    private readonly VehicleWindow _vehicleWindow = new();
    private readonly TreeWindow _treeWindow = new();
    private readonly CameraShake _shake = new();
    private readonly CameraSteering _steering;

    /// <summary>The player's gun sights, which have to follow the aim when the camera tilts. Null in scenes without a HUD.</summary>
    private GunSights? _gunSights;
    private CameraSubject? _subject;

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

    public Node? Target => _subject?.Target;

    /// <summary>The player's vehicle or, for a spectator, the one being watched.</summary>
    public VehicleController? FollowedVehicle => _subject?.Vehicle;

    public AimTargets Targets { get; } = new();
    public CameraLens Lens { get; } = new();
    internal SpectatorView Spectator { get; }

    /// <summary>Null before the first frame, and in scenes without a battle.</summary>
    internal GameManager? Battle { get; private set; }

    /// <summary>The distance, in metres, from which the followed vehicle is shown.</summary>
    private float ViewDistance => Lens.IsSniper ? _orbit.SelectedDistance : _orbit.SelectedDistance * (_subject?.SizeFactor ?? 1);

    private VehicleController? OwnLivingVehicle => FollowedVehicle is { isMine: true, IsDestroyed: false } ? FollowedVehicle : null;

    public override void OnCreated()
    {
        SetupOptimizations();
        if (Node.Get<Camera>() is { } camera) Lens.SetUp(camera);
        ApplyUserSettings();
    }

    public override void OnStarted()
    {
        Battle = Registry<GameManager>.NewestComponent;
        if (GameGuiManager.Instance is { ControlPanel: var controls })
        {
            _gunSights = controls.GunSights;
            _steering.TouchPad = controls.Touch?.CameraPad;
        }
        RestoreDistance();
        _orbit.KeepDistance();
        if (Target == null) LookAlong(Node);
    }

    /// <summary>Applies the player's camera and graphics settings. Called again whenever the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        Log.Info("ApplyUserSettings");
        _steering.ApplySettings(UserSettings.Instance);
        Lens.Camera?.IsLowQuality = UserSettings.Instance.IsGameGraphicsLowQuality;
    }

    public void Follow(Node? cameraTarget)
    {
        if (cameraTarget.OrNull() is not { } target) return;
        _subject = new(target, Lens.NormalFieldOfView);
        if (FollowedVehicle is { isMine: true, IsDestroyed: true }) _orbit.Pivot = _wreckPosition;
        _descentEndHeight = null;
        _orbit.StopSmoothing();
    }

    public void LookAlong(Node vehicle) => _orbit.SetAngles(vehicle.Angles.X, vehicle.Angles.Y);

    /// <summary>Places the camera above the player's start position until their vehicle arrives.</summary>
    public void ShowStartPosition(Node? startPos)
    {
        if (startPos.OrNull() is not { } start) return;
        Follow(start);
        LookAlong(start);
        PlaceCamera();
        _subject = null;
        Node.Position += new Vector3(0, InitialHeight, 0);
        _descentEndHeight = start.Position.Y;
    }

    /// <summary>Moves the camera to the distance in the player's settings at once.</summary>
    public void RestoreDistance() => _orbit.SetDistance(UserSettings.Instance.CameraDistance);

    /// <summary>Selects one of the distances from which the vehicle is shown, and stores it in the player's settings.</summary>
    public void SelectDistance(float? distance)
    {
        if (distance is not { } newDistance) return;
        _orbit.SelectDistance(newDistance);
        UserSettings.Instance.CameraDistance = newDistance;
    }

    /// <summary>Switches to the sniper view. The vehicle's camera target must already be at its guns.</summary>
    /// <param name="gunSightTarget">The point that stays at the centre of the view.</param>
    public void OpenSniperView(Vector3 gunSightTarget)
    {
        if (!Lens.IsSniper) _normalDistance = _orbit.SelectedDistance;
        ChangeView(isSniper: true, SniperDistance, gunSightTarget);
    }

    public void CloseSniperView(Vector3 gunSightTarget)
    {
        if (!Lens.IsSniper) return;
        ChangeView(isSniper: false, _normalDistance, gunSightTarget);
        if (FollowedVehicle is { IsDestroyed: true }) MoveOutOfExplosion();
    }

    private void ChangeView(bool isSniper, float distance, Vector3 aimPoint)
    {
        Lens.SetSniper(isSniper);
        _orbit.SelectDistance(distance);
        if (_subject is not { Target.IsGone: false } subject) return;
        _orbit.JumpTo(subject.MovePivot(isSniper));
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
        if (!Targets.IsAutoAimActive || OwnLivingVehicle == null) _steering.TurnByPlayer(Battle?.Vehicles.Own);
        else if (UserSettings.Instance.AimAssist == AimAssistMode.Full && _steering.HasPlayerTakenOver) EndAutoAim();
        PlaceCamera();
        _shake.Apply(Node);
    }

    private void Descend(float endHeight)
    {
        if (endHeight <= Node.Position.Y) Node.Position -= new Vector3(0, DescentSpeed * Clock.Delta, 0);
        else _descentEndHeight = null;
    }

    /// <summary>Returns the control of the camera to the player.</summary>
    public void EndAutoAim()
    {
        Targets.IsAutoAimActive = false;
        RunAfter(TargetMemorySeconds, Targets.ForgetIdleEnemy);
    }

    private void PlaceCamera()
    {
        if (_subject is not { Target.IsGone: false } subject) return;
        Follow(subject);
        var position = _orbit.Advance(ViewDistance, Clock.Delta);
        if (Terrain.Active is { } terrain) position = _terrainSwing.Raise(terrain, position, subject.LowestVisiblePoint, Clock.Delta);
        var rotation = _orbit.Rotation;
        Node.Place(position, rotation);
        TiltToVehicle(subject, rotation);
        if (Lens.Camera is { } camera) UpdateSeeThroughAreas(camera, subject);
    }

    private void Follow(CameraSubject subject)
    {
        var newPivot = subject.MovePivot(Lens.IsSniper) - new Vector3(0, subject.Vehicle?.Wreck.ExplosionHeight ?? 0, 0);
        // A wreck may be thrown about or fall from the sky, so the camera follows it smoothly.
        _orbit.Pivot = subject.Vehicle is { IsDestroyed: true }
            ? Vector3.Lerp(_orbit.Pivot, newPivot, Smoothing.GetFactor(WreckFollowSpeed, Clock.Delta))
            : newPivot;
        if (subject.Vehicle is { IsDestroyed: true, isMine: true }) _wreckPosition = _orbit.Pivot;
    }

    /// <summary>
    /// Tilts the camera down towards the vehicle. The player's aim doesn't change, and so the crosshair moves up on the screen.
    /// </summary>
    private void TiltToVehicle(CameraSubject subject, Quaternion aimRotation)
    {
        var degreesBelowCrosshair = Lens.IsSniper
            ? 0
            : subject.GetDegreesBelowCrosshair(Node.Position, aimRotation, ViewDistance, _orbit.Pitch, Lens.NormalFieldOfView);
        _slopeView.Update(degreesBelowCrosshair, Lens.NormalFieldOfView, Clock.Delta);
        Node.LocalRotation = aimRotation * Rotations.FromAngles(new(_slopeView.TiltDegrees, 0, 0));
        Lens.Update(_slopeView.FieldOfView, Clock.Delta);
        _gunSights?.Raise(Lens.GetScreenHeight(_slopeView.TiltDegrees));
    }

    /// <summary>Makes obstacles transparent when they hide the followed vehicle, and treetops when they hide the player's target.</summary>
    private void UpdateSeeThroughAreas(Camera camera, CameraSubject subject)
    {
        camera.TargetSeeThrough = subject.Vehicle is { TargetLockPoint: { } lockPoint }
            ? _vehicleWindow.Update(Node, lockPoint.Position, _orbit.Pivot, subject.Radius)
            : default;
        var treeDistance = !Lens.IsSniper && OwnLivingVehicle is { } ownVehicle
            ? _treeWindow.FindBlockingTree(Node, ownVehicle, Targets.NearestVehicle, ViewDistance)
            : null;
        camera.AimSeeThrough = _treeWindow.Update(Node, treeDistance, Lens.NormalFieldOfView);
    }
}
