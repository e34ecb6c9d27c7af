namespace Fenwaith.Game;

/// <summary>Moves the player's camera from behind the vehicle to its guns, for the sniper view, and back.</summary>
internal sealed class SniperSwitch(CameraRig rig, CameraSteering steering, CameraLens lens)
{
    private const float SniperDistance = 0.1f; // from the guns back to the camera, in metres
    private const float MinAimDistance = 15; // in metres. The camera doesn't turn to nearer points, such as a wall

    private float _normalDistance; // the distance to which the camera returns after the sniper view, in metres

    /// <param name="aimPoint">The point that stays at the centre of the view.</param>
    public void Open(Vector3 aimPoint)
    {
        if (!lens.IsSniper) _normalDistance = rig.Orbit.SelectedDistance;
        ChangeView(isSniper: true, SniperDistance, aimPoint);
    }

    public void Close(Vector3 aimPoint)
    {
        if (!lens.IsSniper) return;
        ChangeView(isSniper: false, _normalDistance, aimPoint);
        if (rig.Subject is { Vehicle.IsDestroyed: true }) MoveOutOfExplosion();
    }

    private void ChangeView(bool isSniper, float distance, Vector3 aimPoint)
    {
        lens.SetSniper(isSniper);
        steering.AdaptMotionController(isSniper);
        rig.Orbit.SelectDistance(distance);
        if (rig.Subject is not { Target.IsGone: false } subject) return;
        rig.Orbit.MovePivotSmoothly(subject.MovePivot(isSniper));
        var isDistant = Vector3.DistanceSquared(aimPoint, rig.Orbit.Pivot) > MinAimDistance * MinAimDistance;
        if (isDistant) rig.Orbit.TurnTowards(aimPoint);
    }

    /// <summary>Moves the camera out of an explosion at once. From inside, the light would fill the screen.</summary>
    private void MoveOutOfExplosion()
    {
        rig.Orbit.JumpToDistance(rig.ViewDistance);
        rig.Orbit.StopSmoothing();
        lens.ResetFieldOfView();
    }
}
