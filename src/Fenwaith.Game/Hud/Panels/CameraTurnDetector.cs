namespace Fenwaith.Game;

/// <summary>Detects quick turns of the camera. Each vehicle that it passes would show its name for a moment.</summary>
internal sealed class CameraTurnDetector
{
    private const float TurnThreshold = 0.18f; // angle to the average direction, as a fraction of the view
    private const float DirectionFollowSpeed = 10; // how quickly the average follows the current direction

    private Vector3 _averageDirection = Vector3.UnitZ;

    public bool Update(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, Smoothing.GetFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }
}
