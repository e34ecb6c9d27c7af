namespace Fenwaith.Game;

/// <summary>Places the camera behind the followed vehicle, or at its guns, and keeps the vehicle in sight.</summary>
internal sealed class CameraRig(CameraLens lens)
{
    private const float WreckFollowSpeed = 2.5f;

    private readonly TerrainSwing _terrainSwing = new();
    private readonly SlopeView _slopeView = new();

    // Make obstacles transparent that hide the followed vehicle, and treetops that hide the player's target
    private readonly VehicleWindow _vehicleWindow = new();
    private readonly TreeWindow _treeWindow = new();

    private Vector3 _wreckPosition; // where the camera last looked at the wreck of the player's vehicle

    public CameraOrbit Orbit { get; } = new();

    /// <summary>What the camera follows. Null while it stays where it is.</summary>
    public CameraSubject? Subject { get; private set; }

    /// <summary>The gun sights, which stay on the aim when the camera tilts. Null in scenes without a HUD.</summary>
    public GunSights? GunSights { get; set; }

    /// <summary>The distance from the camera to its subject, in metres. It's longer for large vehicles.</summary>
    public float ViewDistance => lens.IsSniper ? Orbit.SelectedDistance : Orbit.SelectedDistance * (Subject?.SizeFactor ?? 1);

    public void Follow(Node target)
    {
        Subject = new(target, lens.NormalFieldOfView);
        // Otherwise, the camera would fly to the wreck slowly from the vehicle that it has followed in the meantime.
        if (Subject.Vehicle is { IsMine: true, IsDestroyed: true }) Orbit.Pivot = _wreckPosition;
        Orbit.StopSmoothing();
    }

    public void StopFollowing() => Subject = null;

    /// <summary>Moves the camera for one frame, if it follows something.</summary>
    /// <param name="aimedVehicle">The vehicle nearest to the line of sight, which treetops shouldn't hide.</param>
    public void Place(Node cameraNode, VehicleController? aimedVehicle)
    {
        if (Subject is not { Target.IsGone: false } subject) return;
        UpdatePivot(subject);
        var position = Orbit.Advance(ViewDistance, Clock.Delta);
        if (Terrain.Active is { } terrain) position = MoveOverTerrain(terrain, position, subject);
        cameraNode.Place(position, Orbit.Rotation);
        TiltToVehicle(cameraNode, subject);
        if (lens.Camera is { } camera) UpdateSeeThroughAreas(camera, subject, aimedVehicle);
    }

    private void UpdatePivot(CameraSubject subject)
    {
        // If the vehicle exploded in the air without leaving a wreck, the camera looks at the ground below.
        var heightAboveGround = subject.Vehicle?.Wreck.ExplosionHeight ?? 0;
        var newPivot = subject.MovePivot(lens.IsSniper) - new Vector3(0, heightAboveGround, 0);
        // A wreck may be thrown about or fall from the sky, so the camera follows it smoothly.
        Orbit.Pivot = subject.Vehicle is { IsDestroyed: true }
            ? Vector3.Lerp(Orbit.Pivot, newPivot, Smoothing.GetFactor(WreckFollowSpeed, Clock.Delta))
            : newPivot;
        if (subject.Vehicle is { IsDestroyed: true, IsMine: true }) _wreckPosition = Orbit.Pivot;
    }

    private Vector3 MoveOverTerrain(Terrain terrain, Vector3 position, CameraSubject subject)
    {
        if (subject.LowestVisiblePoint is { } point) position = _terrainSwing.SwingOver(terrain, position, point, Clock.Delta);
        return TerrainSwing.KeepOutside(terrain, position);
    }

    /// <summary>Tilts the camera down to the vehicle, and moves the crosshair up, so that the aim doesn't change.</summary>
    private void TiltToVehicle(Node cameraNode, CameraSubject subject)
    {
        var aimRotation = Orbit.Rotation;
        var degreesBelowCrosshair = lens.IsSniper
            ? 0
            : subject.GetDegreesBelowCrosshair(cameraNode.Position, aimRotation, ViewDistance, Orbit.Pitch, lens.NormalFieldOfView);
        _slopeView.Update(degreesBelowCrosshair, lens.NormalFieldOfView, Clock.Delta);
        cameraNode.LocalRotation = aimRotation * Rotations.FromAngles(new(_slopeView.TiltDegrees, 0, 0));
        lens.Update(_slopeView.FieldOfView, Clock.Delta);
        GunSights?.Raise(lens.GetHeightOnScreen(_slopeView.TiltDegrees));
    }

    private void UpdateSeeThroughAreas(Camera camera, CameraSubject subject, VehicleController? aimedVehicle)
    {
        camera.TargetSeeThrough = subject.Vehicle is { TargetLockPoint: { } lockPoint }
            ? _vehicleWindow.Update(camera.Node, lockPoint.Position, Orbit.Pivot, subject.Radius)
            : default;
        var ownVehicle = lens.IsSniper ? null : subject.OwnLivingVehicle;
        camera.AimSeeThrough = _treeWindow.Update(camera.Node, ownVehicle, aimedVehicle, ViewDistance, lens.NormalFieldOfView);
    }
}
