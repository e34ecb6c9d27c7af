namespace Fenwaith.Game;

/// <summary>
/// Moves a camera path, and the point that the camera looks at, to another vehicle. This is only needed in halls with several vehicles side
/// by side. The hangar shows one vehicle at a time.
/// </summary>
public sealed class MoveCameraRoute : Component
{
    public required CameraPath routeAnimator { get; init; }
    public required Node orientationCameraRoutePoint { get; init; }

    /// <summary>The vehicle for which the camera path was originally placed.</summary>
    public required Node tank { get; init; }
    public float moveTime { get; set; } = 2;

    private Vector3 _start, _lookedAt, _target, _orientationTarget;
    private float _secondsLeft;

    public bool move => _secondsLeft > 0;

    public override void Started() =>
        (_start, _lookedAt) = (routeAnimator.Node.Position, orientationCameraRoutePoint.Position);

    public void MoveCameraRouteObject(Vector3 cameraTo, Vector3 orientationTo)
    {
        _target = cameraTo;
        _orientationTarget = orientationTo;
        _secondsLeft = moveTime;
    }

    public void ReturnCameraRouteToStart() => MoveCameraRouteObject(_start, _lookedAt);

    /// <param name="tank">Position of the other vehicle.</param>
    public void MoveCameraRouteToTank(Vector3 tank) =>
        MoveCameraRouteObject(
            tank + _start - this.tank.Position, tank + _lookedAt - this.tank.Position);

    public void SetOrientationToPosition(Vector3 position) => orientationCameraRoutePoint.Position = position;

    public override void Frame()
    {
        if (!move) return;
        var share = MathF.Min(Clock.Delta / _secondsLeft, 1);
        routeAnimator.Node.Position = Vector3.Lerp(routeAnimator.Node.Position, _target, share);
        orientationCameraRoutePoint.Position = Vector3.Lerp(orientationCameraRoutePoint.Position, _orientationTarget, share);
        _secondsLeft -= Clock.Delta;
    }
}
