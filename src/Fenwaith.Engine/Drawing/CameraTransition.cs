namespace Fenwaith.Engine;

/// <summary>A smooth transition of a camera from where it was to a path, which may move in the meantime.</summary>
/// <param name="Progress">From 0 at the start to 1 at the end.</param>
internal readonly record struct CameraTransition(Vector3 StartPosition, Quaternion StartRotation, float Progress)
{
    public static CameraTransition Finished => new(default, Quaternion.Identity, Progress: 1);

    public CameraTransition Advance(float step) => this with { Progress = Math.Min(Progress + step, 1) };

    /// <param name="centre">The point around which the camera moves in an arc.</param>
    public void Place(Node camera, Vector3 targetPosition, Quaternion targetRotation, Vector3 centre)
    {
        if (Progress >= 1)
        {
            camera.Place(targetPosition, targetRotation);
            return;
        }
        var fraction = SmoothEnds(Progress);
        camera.Place(
            InterpolateAround(centre, StartPosition, targetPosition, fraction),
            Rotations.Slerp(StartRotation, targetRotation, fraction));
    }

    /// <summary>Makes a movement from 0 to 1 start and end slowly.</summary>
    public static float SmoothEnds(float progress) => progress * progress * (3 - 2 * progress);

    private static Vector3 InterpolateAround(Vector3 centre, Vector3 from, Vector3 to, float fraction)
    {
        var (a, b) = (from - centre, to - centre);
        var (startRadius, endRadius) = (a.Length(), b.Length());
        if (startRadius < 0.01f || endRadius < 0.01f) return Vector3.Lerp(from, to, fraction);
        var rotation = Quaternion.Slerp(Quaternion.Identity, Rotations.FromTo(a / startRadius, b / endRadius), fraction);
        return centre + Vector3.Transform(a / startRadius, rotation) * float.Lerp(startRadius, endRadius, fraction);
    }
}
