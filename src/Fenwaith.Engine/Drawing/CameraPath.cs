namespace Fenwaith.Engine;

/// <summary>How a camera path is played: forwards, backwards, or back and forth forever.</summary>
public enum PathMode { Once, Reverse, BackAndForth }

/// <summary>
/// Moves a camera along a curve relative to this node, and holds it in place while the path isn't playing. If a camera has several live
/// paths, the one that was last enabled, sought or played controls it. When that path is disabled, the previous one takes over.
/// </summary>
public sealed class CameraPath : Component
{
    private float _progress, _transition = 1;
    private bool _isReturning;
    private Vector3 _startPosition;
    private Quaternion _startRotation;

    /// <summary>Points that the curve runs through, relative to the node.</summary>
    public IReadOnlyList<Vector3> Points { get; init; } = [default];

    /// <summary>Duration of the path from one end to the other.</summary>
    public float Seconds { get; set; } = 1;
    public PathMode Mode { get; set; }
    public bool AutoPlay { get; init; }

    /// <summary>Node of the camera that the path moves.</summary>
    public Node? CameraNode { get; set; }
    /// <summary>The node that the camera looks at. If null, the camera faces the same way as the path's own node.</summary>
    public Node? LooksAt { get; set; }

    /// <summary>Duration of the transition when the camera switches to this path from another; 0 for a cut.</summary>
    public float TransitionSeconds { get; set; }

    public bool IsPlaying { get; private set; }

    /// <param name="fraction">Position along the path. 0 is the start and 1 the end, whatever the mode.</param>
    public void Seek(float fraction)
    {
        _progress = Math.Clamp(fraction, 0, 1);
        CameraPaths.MakeActive(this);
    }

    public void Play()
    {
        IsPlaying = IsLive;
        CameraPaths.MakeActive(this);
    }

    /// <summary>Starts a smooth transition from the camera's current position to this path.</summary>
    internal void BeginTransition()
    {
        if (CameraNode is not { } camera) return;
        (_startPosition, _startRotation, _transition) = (camera.Position, camera.Rotation, TransitionSeconds > 0 ? 0 : 1);
    }

    internal void Advance()
    {
        _transition = Math.Min(_transition + (TransitionSeconds > 0 ? Clock.Delta / TransitionSeconds : 1), 1);
        if (!IsPlaying) return;
        var isBack = Mode == PathMode.Reverse || (Mode == PathMode.BackAndForth && _isReturning);
        _progress += Clock.Delta / Seconds * (isBack ? -1 : 1);
        if (_progress is > 0 and < 1) return;
        _progress = Math.Clamp(_progress, 0, 1);
        if (Mode == PathMode.BackAndForth) _isReturning = _progress > 0;
        else IsPlaying = false;
    }

    internal void PlaceCamera()
    {
        if (CameraNode.OrNull() is not { } camera) return;
        var place = Node.ToWorld(CurvePointAt(Mode == PathMode.BackAndForth ? _progress * _progress * (3 - 2 * _progress) : _progress));
        var turn = RotationAt(place);
        if (_transition < 1)
        {
            var share = _transition * _transition * (3 - 2 * _transition);
            place = MoveAround(LooksAt?.Position ?? Node.Position, _startPosition, place, share);
            turn = Rotations.Slerp(_startRotation, turn, share);
        }
        camera.Place(place, turn);
    }

    private Quaternion RotationAt(Vector3 place)
    {
        if (LooksAt is not { } target || target.Position == place) return Node.Rotation;
        return Rotations.LookAlong(Vector3.Normalize(target.Position - place), Vector3.UnitY);
    }

    /// <summary>Interpolates between two positions along an arc around a point, not in a straight line.</summary>
    private static Vector3 MoveAround(Vector3 middle, Vector3 from, Vector3 to, float share)
    {
        var (a, b) = (from - middle, to - middle);
        var (near, far) = (a.Length(), b.Length());
        if (near < 0.01f || far < 0.01f) return Vector3.Lerp(from, to, share);
        var turn = Quaternion.Slerp(Quaternion.Identity, Rotations.Between(a / near, b / far), share);
        return middle + Vector3.Transform(a / near, turn) * float.Lerp(near, far, share);
    }

    private Vector3 CurvePointAt(float at)
    {
        var last = Points.Count - 1;
        if (last <= 0) return last < 0 ? default : Points[0];
        var first = Math.Min((int)(at * last), last - 1);
        var t = at * last - first;
        Vector3 a = ControlPointAt(first - 1), b = ControlPointAt(first),
            c = ControlPointAt(first + 1), d = ControlPointAt(first + 2);
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t)) / 2;
    }

    /// <summary>Returns a control point. Beyond both ends of the curve, control points are extrapolated in a straight line.</summary>
    private Vector3 ControlPointAt(int place) =>
        place < 0 ? 2 * Points[0] - Points[1] : place >= Points.Count ? 2 * Points[^1] - Points[^2] : Points[place];

    internal override void WentLive()
    {
        CameraPaths.MakeActive(this);
        if (AutoPlay) IsPlaying = true;
    }

    internal override void WentOff()
    {
        CameraPaths.Remove(this);
        IsPlaying = false;
    }
}
