namespace Fenwaith.Game;

/// <summary>What the player's camera follows: a vehicle's camera target or, at first, its start position.</summary>
internal sealed class CameraSubject
{
    private const float VisiblePointFraction = 0.6f; // how much of the vehicle's lower half must be visible

    private readonly FollowedBody? _body;

    public CameraSubject(Node target, float fieldOfView)
    {
        Target = target;
        Vehicle = target.Parent?.Get<VehicleController>();
        if (Vehicle != null) _body = new(Vehicle, target, fieldOfView);
    }

    public Node Target { get; }
    public VehicleController? Vehicle { get; }

    /// <summary>The vehicle, if the player can still drive it.</summary>
    public VehicleController? OwnLivingVehicle => Vehicle is { IsMine: true, IsDestroyed: false } ? Vehicle : null;

    public float SizeFactor => _body?.SizeFactor ?? 1;
    public float Radius => _body?.Radius ?? 0;

    /// <summary>The lowest point of the vehicle that must stay visible over the terrain.</summary>
    public Vector3? LowestVisiblePoint => Vehicle is { TargetLockPoint: { } lockPoint } && _body != null
        ? lockPoint.Position - new Vector3(0, _body.HalfHeight * VisiblePointFraction, 0)
        : null;

    /// <summary>Moves the camera's pivot, which is above the vehicle or, in the sniper view, at the guns.</summary>
    public Vector3 MovePivot(bool isSniper) => isSniper || _body == null ? Target.Position : _body.MovePivot();

    /// <summary>Returns how many degrees the screen has to show below the crosshair to include the vehicle.</summary>
    /// <param name="pitch">The angle at which the player looks up or down. Negative is up.</param>
    public float GetDegreesBelowCrosshair(
        Vector3 cameraPosition, Quaternion aimRotation, float viewDistance, float pitch, float fieldOfView)
    {
        if (_body == null || Vehicle is not { IsDestroyed: false }) return 0;
        var lowestAngle = _body.GetDegreesDownToVehicle(cameraPosition, aimRotation);
        return SlopeView.GetDegreesDown(lowestAngle, _body.GetDegreesDownToRear(viewDistance), pitch, fieldOfView);
    }
}
