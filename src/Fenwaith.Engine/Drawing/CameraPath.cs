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

    /// <summary>Whether the camera is on its way back, in the mode <see cref="PathMode.BackAndForth"/>.</summary>
    private bool _isReturning;
    private CameraTransition _transition = CameraTransition.Finished;

    /// <summary>Points that the curve runs through, relative to the node.</summary>
    public IReadOnlyList<Vector3> Points { get; init; } = [Vector3.Zero];

    /// <summary>Duration of the path from one end to the other.</summary>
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
        IsPlaying = IsLive;
        CameraPaths.MakeActive(this);
    }

    /// <summary>Starts a smooth transition from the camera's current position to this path.</summary>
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
        var t = progress * lastIndex - startIndex;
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
