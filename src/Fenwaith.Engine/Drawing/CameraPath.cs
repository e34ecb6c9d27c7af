namespace Fenwaith.Engine;

/// <summary>How a camera path is played: forwards, backwards (after <see cref="CameraPath.Seek"/>), or back and forth forever.</summary>
public enum PathMode { Once, Reverse, BackAndForth }

/// <summary>
/// Moves a camera along a curve relative to this node, and holds it in place while the path isn't playing. If a camera has several live
/// paths, the one that was last enabled, sought or played controls it. When that path is disabled, the previous one takes over.
/// </summary>
public sealed class CameraPath : Component
{
    private float _progress;
    private bool _isReturning;
    private CameraTransition _transition = CameraTransition.Finished;

    /// <summary>Points that the curve runs through, relative to the node.</summary>
    public IReadOnlyList<Vector3> Points { get; init; } = [Vector3.Zero];
    public float Seconds { get; set; } = 1;
    public PathMode Mode { get; set; }
    public bool AutoPlay { get; init; }

    public Node? CameraNode { get; set; }

    /// <summary>The node that the camera looks at. If null, the camera faces the same way as the path's own node.</summary>
    public Node? Target { get; set; }

    /// <summary>Duration of the transition when the camera switches to this path from another; 0 to switch instantly.</summary>
    public float TransitionSeconds { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Moves the camera to a position on the path, and makes this path control it.</summary>
    /// <param name="fraction">Position along the path. 0 is the start and 1 the end, whatever the mode.</param>
    public void Seek(float fraction)
    {
        _progress = Math.Clamp(fraction, 0, 1);
        CameraPaths.MakeActive(this);
    }

    /// <summary>Plays the path from its current position, and makes it control the camera. Does nothing if the path isn't live.</summary>
    public void Play()
    {
        if (!IsLive) return;
        IsPlaying = true;
        CameraPaths.MakeActive(this);
    }

    internal void BeginTransition()
    {
        if (CameraNode is { } camera) _transition = new(camera.Position, camera.Rotation, Progress: 0);
    }

    internal void Advance()
    {
        _transition = _transition.Advance(TransitionSeconds > 0 ? Clock.Delta / TransitionSeconds : 1);
        if (!IsPlaying) return;
        var isBackwards = Mode == PathMode.Reverse || (Mode == PathMode.BackAndForth && _isReturning);
        _progress += Clock.Delta / Seconds * (isBackwards ? -1 : 1);
        if (_progress is > 0 and < 1) return;
        _progress = Math.Clamp(_progress, 0, 1);
        var isAtEnd = _progress == 1;
        if (Mode == PathMode.BackAndForth) _isReturning = isAtEnd;
        else IsPlaying = false;
    }

    internal void PlaceCamera()
    {
        if (CameraNode.OrNull() is not { } camera) return;
        var splineProgress = Mode == PathMode.BackAndForth ? CameraTransition.SmoothEnds(_progress) : _progress; // turns round gently
        var position = Node.ToWorld(new Spline(Points).GetPoint(splineProgress));
        _transition.Place(camera, position, GetRotation(position), centre: Target?.Position ?? Node.Position);
    }

    private Quaternion GetRotation(Vector3 position)
    {
        if (Target is not { } target || target.Position == position) return Node.Rotation;
        return Rotations.LookAlong(Vector3.Normalize(target.Position - position), Vector3.UnitY);
    }

    internal override void OnActivated()
    {
        CameraPaths.MakeActive(this);
        if (AutoPlay) IsPlaying = true;
    }

    internal override void OnDeactivated()
    {
        CameraPaths.Remove(this);
        IsPlaying = false;
    }
}

/// <summary>A smooth curve through a list of points (a Catmull-Rom spline).</summary>
internal readonly struct Spline(IReadOnlyList<Vector3> points)
{
    /// <param name="progress">0 for the first point, 1 for the last one.</param>
    public Vector3 GetPoint(float progress)
    {
        var lastIndex = points.Count - 1;
        if (lastIndex <= 0) return lastIndex < 0 ? default : points[0];
        var startIndex = Math.Min((int)(progress * lastIndex), lastIndex - 1);
        var t = progress * lastIndex - startIndex; // progress between two points
        // The curve runs from b to c. The points before and after them give it its direction.
        var (a, b) = (GetControlPoint(startIndex - 1), GetControlPoint(startIndex));
        var (c, d) = (GetControlPoint(startIndex + 1), GetControlPoint(startIndex + 2));
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t)) / 2;
    }

    /// <summary>Returns a control point. Beyond both ends of the curve, control points are extrapolated in a straight line.</summary>
    private Vector3 GetControlPoint(int index)
    {
        if (index < 0) return 2 * points[0] - points[1];
        return index < points.Count ? points[index] : 2 * points[^1] - points[^2];
    }
}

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
