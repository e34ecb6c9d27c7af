namespace Fenwaith.Game;

// In the sniper view, the camera is at the vehicle's guns. It has a narrow field of view and turns slowly.
public sealed partial class PlayerCamera
{
    private const float SniperDistance = 0.1f;

    /// <summary>
    /// The camera doesn't turn towards a point nearer than this many metres, such as a wall right ahead, because that would tilt it too
    /// far.
    /// </summary>
    private const float MinFacingDistance = 15;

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

    /// <summary>The distance to which the camera returns after the sniper view, in metres.</summary>
    private float savedOptimalDistance;

    /// <summary>Sets the zoom of the vehicle's scope. The higher the zoom level, the narrower the field of view.</summary>
    public void SetSniperFieldOfView(float zoomLevel) => _lens.SetZoomLevel(zoomLevel);

    /// <summary>Applies an optics booster, unless the vehicle's own scope is better.</summary>
    public void NarrowSniperFieldOfView(float degrees) => _lens.NarrowSniperFieldOfView(degrees);

    /// <inheritdoc cref="CameraLens.GetSniperFieldOfView"/>
    public static float GetSniperFieldOfView(float zoomLevel) => CameraLens.GetSniperFieldOfView(zoomLevel);

    /// <summary>Switches to the sniper view. The vehicle's camera target must already be at its guns.</summary>
    /// <param name="gunSightTarget">The point that stays at the centre of the view.</param>
    public void ActivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!_lens.IsSniper) savedOptimalDistance = _orbit.SelectedDistance;
        ChangeView(isSniper: true, SniperDistance, gunSightTarget);
    }

    public void DeactivateSniperCamera(Vector3 gunSightTarget)
    {
        if (!_lens.IsSniper) return;
        ChangeView(isSniper: false, savedOptimalDistance, gunSightTarget);
        if (FollowedVehicle is { IsDestroyed: true }) MoveOutOfExplosion();
    }

    /// <summary>Returns the scale at which the effects of a shot at this position are drawn.</summary>
    public static float GetShotEffectScale(Vector3 position, bool isHit = false)
    {
        if (Registry<GameManager>.NewestComponent?.playerCamera is not { _lens.Camera: { } camera }) return 1;
        var halfScreenHeight = Vector3.Distance(position, camera.Node.Position) * MathF.Tan(float.DegreesToRadians(camera.FieldOfView / 2));
        return Math.Min(halfScreenHeight / (isHit ? MinViewHeightForHits : MinViewHeightForShots), 1);
    }

    private void ChangeView(bool isSniper, float distance, Vector3 aimPoint)
    {
        _lens.SetSniper(isSniper);
        _orbit.SelectDistance(distance);
        if (Target.OrNull() is not { } target) return;
        _orbit.JumpTo(MovePivot(target));
        if (Vector3.DistanceSquared(aimPoint, _orbit.Pivot) > MinFacingDistance * MinFacingDistance) _orbit.TurnTowards(aimPoint);
    }

    /// <summary>Moves the camera out of its vehicle's explosion immediately. From inside, the light would fill the screen.</summary>
    private void MoveOutOfExplosion()
    {
        _orbit.SetDistance(ViewDistance);
        _orbit.StopSmoothing();
        _lens.ResetFieldOfView();
    }
}
