namespace Fenwaith.Game;

/// <summary>
/// Moves the camera around the item in the showroom, either slowly by itself or when the player drags. After a flick, the movement
/// continues for a moment.
/// </summary>
public sealed class CameraRouteRotator : Component
{
    private const float RotationSpeed = 0.16f, Damping = 4, MinElevation = 0.06f, MaxElevation = 0.9f, ElevationPerDrag = 1.6f;

    /// <summary>The camera starts to move by itself after this many seconds without input.</summary>
    private const double timeToStartRotate = 4;

    // Initial position of the camera. Heights and distances are in metres, angles in degrees.
    private const float VehicleHeight = 0.7f, MinDistance = 5.5f, DistancePerRadius = 1.5f, VehicleAngle = 12;
    private const float WeaponHeight = 0.85f, WeaponDistance = 7, WeaponAngle = 20;

    /// <summary>
    /// Maximum height of a vehicle per metre of its distance from the camera. If a vehicle is taller, the camera is placed higher.
    /// </summary>
    private const float MaxHeightPerMetre = 0.3f;

    private float _radius = 10, _angle, _elevation, _speed;
    private double _lastDragTime = double.MinValue;

    /// <summary>Whether each drag rotates the camera by fixed angles, so that screenshots of tests can be compared.</summary>
    public bool IsTest { get; set; }

    /// <summary>Horizontal angle, in radians, by which each drag rotates the camera in a test.</summary>
    public float testDeltaHorizontal { get; set; }

    /// <summary>Vertical angle, in radians, by which each drag rotates the camera in a test.</summary>
    public float testDeltaVertical { get; set; }

    /// <summary>The point around which the camera moves.</summary>
    public required Node Centre { get; init; }

    /// <summary>Resets the camera for another vehicle.</summary>
    /// <param name="radius">Distance from the vehicle's centre to its farthest point, in metres.</param>
    public void LookAtVehicle(float radius, float height)
    {
        var distance = MinDistance + DistancePerRadius * radius;
        var excessHeight = MathF.Max(height - MaxHeightPerMetre * distance, 0);
        Setup(VehicleHeight + excessHeight, distance, VehicleAngle);
    }

    public void LookAtWeapon() => Setup(WeaponHeight, WeaponDistance, WeaponAngle);

    /// <summary>Resets the camera for another item.</summary>
    /// <param name="height">Height of the item's centre in metres.</param>
    /// <param name="angle">Initial angle of the camera in degrees. At 0, it looks at the item from the front of the hall.</param>
    public void Setup(float height, float radius, float angle)
    {
        Centre.LocalPosition = new(0, height, 0);
        _radius = radius;
        _angle = angle * MathF.PI / 180;
        _elevation = 0.16f;
        _speed = 0;
        _lastDragTime = double.MinValue;
        PlaceCamera();
    }

    /// <param name="movement">How far the pointer has moved, as a fraction of the screen's height.</param>
    public void Drag(Vector2 movement)
    {
        _lastDragTime = Clock.Now;
        if (IsTest) movement = new(testDeltaHorizontal / MathF.PI, -testDeltaVertical / ElevationPerDrag);
        _speed = Clock.Delta > 0 ? Smoothing.Lerp(_speed, movement.X * MathF.PI / Clock.Delta, 0.5f) : 0;
        _angle += movement.X * MathF.PI;
        _elevation = Math.Clamp(_elevation - movement.Y * ElevationPerDrag, MinElevation, MaxElevation);
        PlaceCamera();
    }

    public override void OnFrame()
    {
        if (Clock.Now == _lastDragTime) return; // the player is dragging
        var isIdle = Clock.Now - _lastDragTime > timeToStartRotate;
        if (isIdle) _speed = Smoothing.Lerp(_speed, RotationSpeed, Smoothing.GetFactor(1, Clock.Delta));
        else _speed *= 1 - Smoothing.GetFactor(Damping, Clock.Delta);
        _angle = (_angle + _speed * Clock.Delta) % MathF.Tau; // keeps the angle small, so that tiny steps aren't lost to rounding
        PlaceCamera();
    }

    private void PlaceCamera()
    {
        var (sin, cos) = MathF.SinCos(_angle);
        Centre.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, _angle);
        var direction = new Vector3(-sin * MathF.Cos(_elevation), MathF.Sin(_elevation), -cos * MathF.Cos(_elevation));
        Node.LocalPosition = Centre.LocalPosition + _radius * direction;
    }
}
