namespace Fenwaith.Game;

/// <summary>Moves the camera around the item in the showroom, either slowly by itself or when the player drags.</summary>
public class ShowroomCamera : Component
{
    /// <summary>The camera starts to move by itself after this many seconds without input.</summary>
    private const double IdleSeconds = 4;

    /// <summary>Speed at which the camera moves by itself, in radians per second.</summary>
    private const float IdleSpeed = 0.16f;

    /// <summary>How quickly the camera reaches that speed. See <see cref="Smoothing.GetFactor"/>.</summary>
    private const float IdleAcceleration = 1;

    /// <summary>How quickly the movement after a flick ends. See <see cref="Smoothing.GetFactor"/>.</summary>
    private const float FlickDamping = 4;

    // Elevation of the camera above the item, in radians
    private const float StartElevation = 0.16f, MinElevation = 0.06f, MaxElevation = 0.9f;

    /// <summary>Radians by which the camera moves if the player drags over the height of the screen.</summary>
    protected const float HorizontalDragAngle = MathF.PI, VerticalDragAngle = 1.6f;

    // Initial position of the camera. Heights and distances are in metres, angles in degrees.
    private const float VehicleHeight = 0.7f, MinDistance = 5.5f, DistancePerRadius = 1.5f, VehicleAngle = 12;
    private const float WeaponHeight = 0.85f, WeaponDistance = 7, WeaponAngle = 20;

    /// <summary>Maximum height of a vehicle, as a fraction of its distance. The camera rises for taller ones.</summary>
    private const float MaxHeightFraction = 0.3f;

    private float _distance = 10, _angle, _elevation; // position of the camera, in metres and radians
    private float _speed; // in radians per second
    private double _lastDragTime = double.NegativeInfinity;

    /// <summary>The point that the camera looks at. Turns with it, so that its children stay behind the item.</summary>
    public required Node Centre { get; init; }

    /// <summary>Resets the camera for another vehicle.</summary>
    /// <param name="radius">Distance from the vehicle's centre to its farthest point, in metres.</param>
    /// <param name="height">Height of the vehicle in metres.</param>
    public void LookAtVehicle(float radius, float height)
    {
        var distance = MinDistance + DistancePerRadius * radius;
        var excessHeight = MathF.Max(height - MaxHeightFraction * distance, 0);
        Setup(VehicleHeight + excessHeight, distance, VehicleAngle);
    }

    public void LookAtWeapon() => Setup(WeaponHeight, WeaponDistance, WeaponAngle);

    /// <summary>Resets the camera for another item. It moves by itself until the player drags.</summary>
    /// <param name="centreHeight">Height of the item's centre in metres.</param>
    /// <param name="degrees">Initial angle of the camera. At 0, it looks at the item from the front of the hall.</param>
    public void Setup(float centreHeight, float distance, float degrees)
    {
        Centre.LocalPosition = new(0, centreHeight, 0);
        _distance = distance;
        _angle = degrees * MathF.PI / 180;
        _elevation = StartElevation;
        _speed = 0;
        _lastDragTime = double.NegativeInfinity;
        PlaceCamera();
    }

    /// <param name="movement">How far the pointer has moved since the last frame, as a fraction of the screen's height.</param>
    public virtual void Drag(Vector2 movement)
    {
        _lastDragTime = Clock.Now;
        var rotation = movement.X * HorizontalDragAngle;
        // Uses the average, because single frames jitter.
        _speed = Clock.Delta > 0 ? Smoothing.Lerp(_speed, rotation / Clock.Delta, 0.5f) : 0;
        _angle += rotation;
        _elevation = Math.Clamp(_elevation - movement.Y * VerticalDragAngle, MinElevation, MaxElevation);
        PlaceCamera();
    }

    public override void OnFrame()
    {
        var hasDraggedThisFrame = Clock.Now == _lastDragTime;
        if (hasDraggedThisFrame) return;
        var isIdle = Clock.Now - _lastDragTime > IdleSeconds;
        if (isIdle) _speed = Smoothing.Lerp(_speed, IdleSpeed, Smoothing.GetFactor(IdleAcceleration, Clock.Delta));
        else _speed *= 1 - Smoothing.GetFactor(FlickDamping, Clock.Delta);
        _angle = (_angle + _speed * Clock.Delta) % MathF.Tau; // keeps the angle small, so that tiny steps aren't lost to rounding
        PlaceCamera();
    }

    private void PlaceCamera()
    {
        Centre.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, _angle);
        var (sin, cos) = MathF.SinCos(_angle);
        var directionToCamera = new Vector3(-sin * MathF.Cos(_elevation), MathF.Sin(_elevation), -cos * MathF.Cos(_elevation));
        Node.LocalPosition = Centre.LocalPosition + _distance * directionToCamera;
    }
}
