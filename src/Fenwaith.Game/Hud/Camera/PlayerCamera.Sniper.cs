namespace Fenwaith.Game;

// The sniper view: from the vehicle's guns, with a narrow field of view, and slow to turn.
public sealed partial class PlayerCamera
{
    private const float FieldOfViewPace = 10, FieldOfViewPrecision = 0.1f;
    private const float SniperDistance = 0.1f, WidestSniperView = 16, DegreesPerZoom = 0.15f;

    /// <summary>
    /// Metres. The camera isn't turned towards anything nearer, such as a wall right ahead, because that would tilt it too far.
    /// </summary>
    private const float NearestToFace = 15;

    /// <summary>
    /// Metres from the camera at which glowing effects reach full strength. A shell that passes the camera, or hits the vehicle below the
    /// scope, would otherwise light up the whole screen.
    /// </summary>
    private const float GlowFadeDistance = 4, GlowFadeDistanceInScope = 8;

    /// <summary>
    /// Effects of a shot are drawn smaller if fewer metres than this fit between the centre of the screen and its top edge, at the distance
    /// of the shot. Otherwise a rapid-fire gun would light up much of the screen more than three times a second, which can trigger
    /// seizures.
    /// </summary>
    private const float FullShotSizeMetres = 4.5f, FullHitSizeMetres = 10;

    private float sniperFieldOfView = WidestSniperView;
    private float savedOptimalDistance, _usualFieldOfView, _wideFieldOfView;
    private bool _isSniper;

    /// <summary>
    /// Slows down turning in proportion to the zoom, so that the image follows the mouse at the same speed as in the normal view.
    /// </summary>
    private float RotationSpeedFactor => _isSniper ? sniperFieldOfView / _usualFieldOfView : 1;

    /// <summary>Sets the zoom of the vehicle's scope. A better scope has a narrower field of view.</summary>
    /// <param name="newFieldOfView">A zoom level, not an angle.</param>
    public void SetSniperFieldOfView(float newFieldOfView) => sniperFieldOfView = SniperViewOf(newFieldOfView);

    /// <summary>Applies an optics booster, unless the vehicle's own scope is better.</summary>
    public void NarrowSniperFieldOfView(float degrees) => sniperFieldOfView = Math.Min(sniperFieldOfView, degrees);

    /// <returns>The field of view in degrees.</returns>
    public static float SniperViewOf(float zoom) => WidestSniperView - DegreesPerZoom * zoom;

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
        if (targetVehicle is { IsDestroyed: true }) LeaveExplosion();
    }

    /// <summary>Moves the camera out of the explosion immediately, because the light would fill the screen from inside.</summary>
    private void LeaveExplosion()
    {
        targetDistance = ViewDistance;
        _shift = default;
        _camera?.FieldOfView = _usualFieldOfView;
    }

    /// <summary>Scale for the effects of a shot at the given position.</summary>
    public static float ShotEffectScale(Vector3 place, bool isHit = false)
    {
        if (Registry<GameManager>.Newest?.playerCamera is not { _camera: { } eye }) return 1;
        var half = Vector3.Distance(place, eye.Node.Position) * MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2));
        return Math.Min(half / (isHit ? FullHitSizeMetres : FullShotSizeMetres), 1);
    }

    private void ChangeView(float distance, Vector3 aim)
    {
        ChangeOptimalDistance(distance);
        _camera?.GlowFadeDistance = _isSniper ? GlowFadeDistanceInScope : GlowFadeDistance;
        if (Target.OrNull() is not { } target) return;
        // The target has jumped, and the camera moves there smoothly.
        var point = PivotAbove(target);
        _shift += targetPosition - point;
        targetPosition = point;
        if (Vector3.DistanceSquared(aim, targetPosition) > NearestToFace * NearestToFace) TurnTo(aim);
    }

    /// <summary>Turns the camera towards a point. The camera always looks through its pivot, so its distance doesn't matter.</summary>
    private void TurnTo(Vector3 point)
    {
        for (var i = 0; i < 3; i++) // repeated, because looking up raises the pivot
        {
            var angles = Rotations.ToAngles(Rotations.LookAlong(point - targetPosition - RaisedOffset, Vector3.UnitY));
            (x, y) = (MathUtils.ClampAngle(angles.X, angleMin, angleMax), angles.Y);
        }
    }

    private void EaseFieldOfView()
    {
        if (_camera == null) return;
        var wanted = _isSniper ? sniperFieldOfView : _wideFieldOfView;
        var share = MathUtils.LerpFactor(FieldOfViewPace, Clock.Delta);
        _camera.FieldOfView = MathUtils.Lerp(_camera.FieldOfView, wanted, share, FieldOfViewPrecision);
    }
}
