namespace Fenwaith.Engine;

/// <summary>How to play a camera path: forwards, backwards, or back and forth forever.</summary>
public enum PathMode { Once, Reverse, BackAndForth }

/// <summary>Moves a camera along a curve, and holds it in place while the path isn't playing.</summary>
/// <remarks>
/// If a camera has several live paths, the one that was last enabled, sought or played controls it. When that path is
/// disabled, the previous one takes over.
/// </remarks>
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

    /// <summary>The node that the camera looks at, or null to face the same way as the path's own node.</summary>
    public Node? Target { get; set; }

    /// <summary>Duration of the move to this path when another one controlled the camera; 0 to jump.</summary>
    public float TransitionSeconds { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Moves the camera to a position on the path, and makes this path control it.</summary>
    /// <param name="fraction">Position along the path. 0 is the start and 1 the end, whatever the mode.</param>
    public void Seek(float fraction)
    {
        _progress = Math.Clamp(fraction, 0, 1);
        CameraPaths.MakeActive(this);
    }

    /// <summary>Plays the path, if it is live, from its current position, and makes it control the camera.</summary>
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
        var isUnderway = _progress is > 0 and < 1;
        if (isUnderway) return;

        _progress = Math.Clamp(_progress, 0, 1);
        var isAtEnd = _progress == 1;
        if (Mode == PathMode.BackAndForth) _isReturning = isAtEnd;
        else IsPlaying = false;
    }

    internal void PlaceCamera()
    {
        if (CameraNode.OrNull() is not { } camera) return;
        // Going back and forth, the camera turns round gently.
        var splineProgress = Mode == PathMode.BackAndForth ? CameraTransition.SmoothEnds(_progress) : _progress;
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
