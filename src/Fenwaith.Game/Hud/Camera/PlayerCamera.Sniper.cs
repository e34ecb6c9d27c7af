namespace Fenwaith.Game;

// The view through the own guns: near, narrow and slow to turn.
public sealed partial class PlayerCamera
{
    private const float FieldOfViewPace = 10, FieldOfViewPrecision = 0.1f;
    private const float SniperDistance = 0.1f, WidestSniperView = 16, DegreesPerZoom = 0.15f;

    /// <summary>Metres. Towards anything nearer, such as a wall right ahead, the camera would tip over.</summary>
    private const float NearestToFace = 15;

    /// <summary>Metres: a shell that flies past the eye, or strikes the vehicle below the scope, would light up the whole picture.</summary>
    private const float LightFrom = 4, LightFromInScope = 8;

    /// <summary>
    /// Metres from the middle of the picture to its upper edge. Where fewer fit into it, the flash, the shell and the hit of a gun shrink:
    /// a quick one would light up a large part of the picture more than three times a second, which can bring on seizures.
    /// </summary>
    private const float ShotsFrom = 4.5f, HitsFrom = 10;

    private float sniperFieldOfView = WidestSniperView;
    private float savedOptimalDistance, _usualFieldOfView, _wideFieldOfView;
    private bool _isSniper;

    /// <summary>The better the scope, the slower it turns: its picture runs as fast under the hand as any other.</summary>
    private float RotationSpeedFactor => _isSniper ? sniperFieldOfView / _usualFieldOfView : 1;

    /// <summary>A better scope looks through a narrower angle.</summary>
    public void SetSniperFieldOfView(float newFieldOfView) => sniperFieldOfView = SniperViewOf(newFieldOfView);

    /// <summary>Optics for one battle. A scope that is better already stays as it is.</summary>
    public void NarrowSniperFieldOfView(float degrees) => sniperFieldOfView = Math.Min(sniperFieldOfView, degrees);

    /// <returns>Degrees.</returns>
    public static float SniperViewOf(float zoom) => WidestSniperView - DegreesPerZoom * zoom;

    /// <summary>Called once the vehicle's camera target stands at its guns.</summary>
    /// <param name="gunSightTarget">Stays in the middle of the view.</param>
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
        if (targetVehicle is { IsDestroyed: true }) LeaveBurst();
    }

    /// <summary>At once: from within, its light would fill the picture.</summary>
    private void LeaveBurst()
    {
        targetDistance = FreeDistance;
        _shift = default;
        _camera?.FieldOfView = _usualFieldOfView;
    }

    /// <summary>A factor for what is seen of a shot at a place.</summary>
    public static float SizeOfShot(Vector3 place, bool isHit = false)
    {
        if (Known<GameManager>.One?.playerCamera is not { _camera: { } eye }) return 1;
        var half = Vector3.Distance(place, eye.Node.Position) * MathF.Tan(float.DegreesToRadians(eye.FieldOfView / 2));
        return Math.Min(half / (isHit ? HitsFrom : ShotsFrom), 1);
    }

    private void ChangeView(float distance, Vector3 aim)
    {
        ChangeOptimalDistance(distance);
        _camera?.LightFrom = _isSniper ? LightFromInScope : LightFrom;
        if (Target.OrNone() is not { } target) return;
        // The camera glides over to where the target has jumped.
        var point = PointOver(target);
        _shift += targetPosition - point;
        targetPosition = point;
        if (Vector3.DistanceSquared(aim, targetPosition) > NearestToFace * NearestToFace) Face(aim);
    }

    /// <summary>The camera looks through its centre, so from any distance it then looks at the point.</summary>
    private void Face(Vector3 point)
    {
        for (var i = 0; i < 3; i++) // the centre rises as the view does
        {
            var angles = Turns.ToAngles(Turns.Looking(point - targetPosition - Raise, Vector3.UnitY));
            (x, y) = (MathUtils.ClampAngle(angles.X, angleMin, angleMax), angles.Y);
        }
    }

    private void EaseFieldOfView()
    {
        if (_camera == null) return;
        var wanted = _isSniper ? sniperFieldOfView : _wideFieldOfView;
        var share = MathUtils.ShareOfWay(FieldOfViewPace, Clock.Delta);
        _camera.FieldOfView = MathUtils.Lerp(_camera.FieldOfView, wanted, share, FieldOfViewPrecision);
    }
}
