namespace Fenwaith.Game;

/// <summary>Detects when the camera turns quickly, because each vehicle that it passes would show its name for a moment.</summary>
internal sealed class CameraTurnDetector
{
    private const float TurnThreshold = 0.18f; // largest angle to the camera's recent average direction, as a fraction of the field of view
    private const float DirectionFollowSpeed = 10; // how quickly the average of the camera's recent directions follows the current one

    private Vector3 _averageDirection = Vector3.UnitZ;

    public bool Update(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, Smoothing.GetFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }
}
