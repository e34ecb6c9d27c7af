namespace Fenwaith.Game;

/// <summary>Moves a camera path from one vehicle to another, in halls with several vehicles side by side.</summary>
public sealed class MoveCameraRoute : Component
{
    public required CameraPath routeAnimator { get; init; }
    public required Node orientationCameraRoutePoint { get; init; }

    /// <summary>The vehicle for which the camera path was originally placed.</summary>
    public required Node tank { get; init; }
    public float moveTime { get; set; } = 2;

    private Vector3 _startPosition, _startOrientationPoint, _target, _orientationTarget;
    private float _remainingSeconds;

    public bool move => _remainingSeconds > 0;

    public override void OnStarted() =>
        (_startPosition, _startOrientationPoint) = (routeAnimator.Node.Position, orientationCameraRoutePoint.Position);

    public void MoveCameraRouteObject(Vector3 cameraTarget, Vector3 orientationTarget)
    {
        _target = cameraTarget;
        _orientationTarget = orientationTarget;
        _remainingSeconds = moveTime;
    }

    public void ReturnCameraRouteToStart() => MoveCameraRouteObject(_startPosition, _startOrientationPoint);

    public void MoveCameraRouteToTank(Vector3 tankPosition) =>
        MoveCameraRouteObject(
            tankPosition + _startPosition - this.tank.Position, tankPosition + _startOrientationPoint - this.tank.Position);

    public void SetOrientationToPosition(Vector3 position) => orientationCameraRoutePoint.Position = position;

    public override void OnFrame()
    {
        if (!move) return;
        var fraction = MathF.Min(Clock.Delta / _remainingSeconds, 1);
        routeAnimator.Node.Position = Vector3.Lerp(routeAnimator.Node.Position, _target, fraction);
        orientationCameraRoutePoint.Position = Vector3.Lerp(orientationCameraRoutePoint.Position, _orientationTarget, fraction);
        _remainingSeconds -= Clock.Delta;
    }
}
