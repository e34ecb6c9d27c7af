namespace Fenwaith.Engine;

/// <summary>How a camera path is played: forwards, backwards, or back and forth forever.</summary>
public enum PathMode { Once, Reverse, BackAndForth }

/// <summary>
/// Moves a camera along a curve relative to its own node, and holds it there while the path isn't playing. If a camera has several live
/// paths, the one that was last switched on, sought or played moves it; when that one goes off, the one before takes over.
/// </summary>
public sealed class CameraPath : Component
{
    private float _at, _share = 1;
    private bool _isOnItsWayBack;
    private Vector3 _from;
    private Quaternion _fromTurn;

    /// <summary>Points that the curve runs through, relative to the node.</summary>
    public IReadOnlyList<Vector3> Points { get; init; } = [default];

    /// <summary>Duration from one end to the other.</summary>
    public float Seconds { get; set; } = 1;
    public PathMode Mode { get; set; }
    public bool PlaysAtOnce { get; init; }

    /// <summary>The camera's node.</summary>
    public Node? Moves { get; set; }
    /// <summary>The node that the camera looks at. If it's null, the camera faces the same way as the path's own node.</summary>
    public Node? LooksAt { get; set; }

    /// <summary>Seconds that the camera takes to come here from another path; 0 for a cut.</summary>
    public float SecondsToCome { get; set; }

    public bool IsPlaying { get; private set; }

    /// <param name="fraction">0 is the start and 1 the end, whatever the mode.</param>
    public void Seek(float fraction)
    {
        _at = Math.Clamp(fraction, 0, 1);
        CameraPaths.Lead(this);
    }

    public void Play()
    {
        IsPlaying = IsLive;
        CameraPaths.Lead(this);
    }

    /// <summary>Starts the transition from the path that has moved the camera until now.</summary>
    internal void TakeOver()
    {
        if (Moves is not { } camera) return;
        (_from, _fromTurn, _share) = (camera.Position, camera.Rotation, SecondsToCome > 0 ? 0 : 1);
    }

    internal void Advance()
    {
        _share = Math.Min(_share + (SecondsToCome > 0 ? Clock.Delta / SecondsToCome : 1), 1);
        if (!IsPlaying) return;
        var isBack = Mode == PathMode.Reverse || (Mode == PathMode.BackAndForth && _isOnItsWayBack);
        _at += Clock.Delta / Seconds * (isBack ? -1 : 1);
        if (_at is > 0 and < 1) return;
        _at = Math.Clamp(_at, 0, 1);
        if (Mode == PathMode.BackAndForth) _isOnItsWayBack = _at > 0;
        else IsPlaying = false;
    }

    internal void Place()
    {
        if (Moves.OrNone() is not { } camera) return;
        var place = Node.ToWorld(Along(Mode == PathMode.BackAndForth ? _at * _at * (3 - 2 * _at) : _at));
        var turn = TurnAt(place);
        if (_share < 1)
        {
            var share = _share * _share * (3 - 2 * _share);
            place = Around(LooksAt?.Position ?? Node.Position, _from, place, share);
            turn = Turns.Blend(_fromTurn, turn, share);
        }
        camera.Place(place, turn);
    }

    private Quaternion TurnAt(Vector3 place)
    {
        if (LooksAt is not { } target || target.Position == place) return Node.Rotation;
        return Turns.Looking(Vector3.Normalize(target.Position - place), Vector3.UnitY);
    }

    /// <summary>Moves around a point instead of through it.</summary>
    private static Vector3 Around(Vector3 middle, Vector3 from, Vector3 to, float share)
    {
        var (a, b) = (from - middle, to - middle);
        var (near, far) = (a.Length(), b.Length());
        if (near < 0.01f || far < 0.01f) return Vector3.Lerp(from, to, share);
        var turn = Quaternion.Slerp(Quaternion.Identity, Turns.Between(a / near, b / far), share);
        return middle + Vector3.Transform(a / near, turn) * float.Lerp(near, far, share);
    }

    private Vector3 Along(float at)
    {
        var last = Points.Count - 1;
        if (last <= 0) return last < 0 ? default : Points[0];
        var first = Math.Min((int)(at * last), last - 1);
        var t = at * last - first;
        Vector3 a = Point(first - 1), b = Point(first), c = Point(first + 1), d = Point(first + 2);
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t)) / 2;
    }

    /// <summary>Returns a point of the curve. Beyond its ends the curve goes on in a straight line.</summary>
    private Vector3 Point(int place) =>
        place < 0 ? 2 * Points[0] - Points[1] : place >= Points.Count ? 2 * Points[^1] - Points[^2] : Points[place];

    internal override void WentLive()
    {
        CameraPaths.Lead(this);
        if (PlaysAtOnce) IsPlaying = true;
    }

    internal override void WentOff()
    {
        CameraPaths.Leave(this);
        IsPlaying = false;
    }
}
