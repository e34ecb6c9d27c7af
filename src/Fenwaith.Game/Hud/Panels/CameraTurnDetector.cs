namespace Fenwaith.Game;

/// <summary>
/// Detects when the camera is turning quickly. No new vehicle name appears then, because every vehicle that the camera passes would show its
/// name for a moment.
/// </summary>
internal sealed class CameraTurnDetector
{
    /// <summary>Largest angle to the camera's recent average direction, as a fraction of the field of view.</summary>
    private const float TurnThreshold = 0.18f;

    /// <summary>How quickly the average of the camera's recent directions follows the current one.</summary>
    private const float DirectionFollowSpeed = 10;

    private Vector3 _averageDirection = Vector3.UnitZ;

    /// <summary>Called every frame.</summary>
    /// <returns>Whether the camera is turning quickly.</returns>
    public bool Update(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, Smoothing.GetFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }
}
