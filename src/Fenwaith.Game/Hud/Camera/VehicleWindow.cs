namespace Fenwaith.Game;

/// <summary>A transparent window in obstacles that hide the followed vehicle. It's larger in walls.</summary>
public sealed class VehicleWindow
{
    private const float RadiusFactor = 1.15f; // radius of the window, relative to half the vehicle's diagonal
    private const float RaiseFraction = 0.4f; // how far the window is above the vehicle, towards the crosshair
    private const float WallScale = 5; // how many times larger the window is when a wall hides the vehicle
    private const float GrowSpeed = 9, ShrinkSpeed = 3, ScalePrecision = 0.02f;
    private const float MaxPostRadius = 1.5f; // largest radius of a post, in metres. Wider obstacles are walls
    private const float WallCheckBehindCamera = 1; // in metres, because the camera may be inside a wall

    private float _scale = 1;

    public SeeThroughArea Update(Node camera, Vector3 vehiclePosition, Vector3 pivot, float vehicleRadius)
    {
        var (targetScale, speed) = IsBehindWall(camera, vehiclePosition) ? (WallScale, GrowSpeed) : (1, ShrinkSpeed);
        _scale = Smoothing.Lerp(_scale, targetScale, Smoothing.GetFactor(speed, Clock.Delta), ScalePrecision);
        return new(Vector3.Lerp(vehiclePosition, pivot, RaiseFraction), vehicleRadius * RadiusFactor * _scale, 1);
    }

    /// <summary>Whether something wider than a post hides the vehicle, even if the camera is inside it.</summary>
    private static bool IsBehindWall(Node camera, Vector3 vehiclePosition)
    {
        var toCamera = camera.Position - vehiclePosition;
        var length = toCamera.Length() + WallCheckBehindCamera;
        var sideOffset = camera.Right * MaxPostRadius;
        return ViewObstacles.IsBlocked(vehiclePosition, toCamera, length)
            && (ViewObstacles.IsBlocked(vehiclePosition + sideOffset, toCamera, length)
                || ViewObstacles.IsBlocked(vehiclePosition - sideOffset, toCamera, length));
    }
}
