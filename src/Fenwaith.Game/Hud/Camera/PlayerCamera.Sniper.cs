namespace Fenwaith.Game;

// In the sniper view, the camera is at the vehicle's guns. It has a narrow field of view and turns slowly.
public sealed partial class PlayerCamera
{
    private const float ZoomSpeed = 10, FieldOfViewPrecision = 0.1f;
    private const float SniperDistance = 0.1f, MaxSniperFieldOfView = 16, DegreesPerZoomLevel = 0.15f;

    /// <summary>
    /// The camera doesn't turn towards a point nearer than this many metres, such as a wall right ahead, because that would tilt it too
    /// far.
    /// </summary>
    private const float MinFacingDistance = 15;

    /// <summary>
    /// Distance from the camera, in metres, at which glowing effects reach full strength. Closer ones are fainter, because a shell that
    /// passes the camera would otherwise light up the whole screen.
    /// </summary>
    private const float GlowFadeDistance = 4;

    /// <summary>
    /// Distance from the camera, in metres, at which glowing effects reach full strength in the sniper view. Closer ones are fainter,
    /// because a hit on the vehicle below the scope would otherwise light up the whole screen.
    /// </summary>
    private const float GlowFadeDistanceInScope = 8;

    /// <summary>
    /// The effects of firing are drawn smaller if the upper half of the screen is less than this many metres high at the position of the
    /// effect. Otherwise a rapid-fire gun would light up much of the screen more than three times a second, which can trigger seizures.
    /// </summary>
    private const float MinViewHeightForShots = 4.5f;

    /// <summary>
    /// The effects of a hit are drawn smaller if the upper half of the screen is less than this many metres high at the position of the
    /// hit.
    /// </summary>
    private const float MinViewHeightForHits = 10;

    private float sniperFieldOfView = MaxSniperFieldOfView;
    private float savedOptimalDistance, _normalFieldOfView, _wideFieldOfView;
    private bool _isSniper;

    /// <summary>
    /// Factor that slows down the camera's rotation in the sniper view. It's proportional to the field of view, so the image moves as fast
    /// as in the normal view.
    /// </summary>
    private float RotationSpeedFactor => _isSniper ? sniperFieldOfView / _normalFieldOfView : 1;

    /// <summary>Sets the zoom of the vehicle's scope. The higher the zoom level, the narrower the field of view.</summary>
    public void SetSniperFieldOfView(float zoomLevel) => sniperFieldOfView = GetSniperFieldOfView(zoomLevel);

    /// <summary>Applies an optics booster, unless the vehicle's own scope is better.</summary>
    public void NarrowSniperFieldOfView(float degrees) => sniperFieldOfView = Math.Min(sniperFieldOfView, degrees);

    /// <summary>Returns the field of view, in degrees, of a scope with this zoom level.</summary>
    public static float GetSniperFieldOfView(float zoomLevel) => MaxSniperFieldOfView - DegreesPerZoomLevel * zoomLevel;

    /// <summary>Switches to the sniper view. The vehicle's camera target must already be at its guns.</summary>
    /// <param name="gunSightTarget">The point that stays at the centre of the view.</param>
    public void ActivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!_isSniper) savedOptimalDistance = optimalDistance;
        _isSniper = true;
        ChangeView(SniperDistance, gunSightTarget);
    }

    public void DeactivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!_isSniper) return;
        _isSniper = false;
        ChangeView(savedOptimalDistance, gunSightTarget);
        if (targetVehicle is { IsDestroyed: true }) MoveOutOfExplosion();
    }

    /// <summary>Moves the camera out of its vehicle's explosion immediately. From inside, the light would fill the screen.</summary>
    private void MoveOutOfExplosion()
    {
        targetDistance = ViewDistance;
        _smoothingOffset = default;
        _camera?.FieldOfView = _normalFieldOfView;
    }

    /// <summary>Returns the scale at which the effects of a shot at this position are drawn.</summary>
    public static float GetShotEffectScale(Vector3 position, bool isHit = false)
    {
        if (Registry<GameManager>.NewestComponent?.playerCamera is not { _camera: { } camera }) return 1;
        var halfScreenHeight = Vector3.Distance(position, camera.Node.Position) * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        return Math.Min(halfScreenHeight / (isHit ? MinViewHeightForHits : MinViewHeightForShots), 1);
    }

    private void ChangeView(float distance, Vector3 aimPoint)
    {
        ChangeOptimalDistance(distance);
        _camera?.GlowFadeDistance = _isSniper ? GlowFadeDistanceInScope : GlowFadeDistance;
        if (Target.OrNull() is not { } target) return;
        // The target position jumps here. The offset hides the jump, so that the camera moves smoothly.
        var newPosition = GetPivotAbove(target);
        _smoothingOffset += targetPosition - newPosition;
        targetPosition = newPosition;
        if (Vector3.DistanceSquared(aimPoint, targetPosition) > MinFacingDistance * MinFacingDistance) TurnTowards(aimPoint);
    }

    /// <summary>Turns the camera so that the point is at the centre of the view.</summary>
    private void TurnTowards(Vector3 point)
    {
        for (var i = 0; i < 3; i++) // approaches the right angle in several steps, because looking up also raises the camera
        {
            var angles = Rotations.ToAngles(Rotations.LookAlong(point - targetPosition - RaiseOffset, Vector3.UnitY));
            (x, y) = (MathUtils.ClampAngle(angles.X, angleMin, angleMax), angles.Y);
        }
    }

    private void UpdateFieldOfView()
    {
        if (_camera == null) return;
        var targetFieldOfView = _isSniper ? sniperFieldOfView : _wideFieldOfView;
        var factor = MathUtils.GetLerpFactor(ZoomSpeed, Clock.Delta);
        _camera.FieldOfView = MathUtils.Lerp(_camera.FieldOfView, targetFieldOfView, factor, FieldOfViewPrecision);
    }
}
