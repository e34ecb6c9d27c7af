namespace Fenwaith.Game;

/// <summary>Leaves a trail on the ground where a track or a wheel touches it.</summary>
public sealed class TrackTrail : Component
{
    private const float RaycastLength = 0.5f, PatchLength = 0.8f, MaxPatchLength = 4;

    public required VehicleController Owner { get; init; }

    /// <summary>Width of the track or wheel, in metres.</summary>
    public required float TrackWidth { get; init; }

    private Vector3 _patchStart;
    private (Vector3 Left, Vector3 Right)? _lastEdge;
    private bool _hasStart;

    public override void LateFrame()
    {
        var at = Node.Position;
        var way = (at - _patchStart) with { Y = 0 };
        var length = way.Length();
        if (_hasStart && length < PatchLength) return;
        var isSeen = !Owner.IsDestroyed && !Owner.IsCulled && !UserSettings.Instance.IsGameGraphicsLowQuality;
        var isMarking = isSeen && GroundMarks.CanLeaveMark(at, RaycastLength);
        if (isMarking && _hasStart && length < MaxPatchLength)
            AddMark(at, new Vector3(way.Z, 0, -way.X) * (TrackWidth / 2 / length));
        else _lastEdge = null; // the trail is interrupted, for example by a jump or a teleport
        _hasStart = isMarking;
        _patchStart = at;
    }

    private void AddMark(Vector3 at, Vector3 aside)
    {
        var edge = (at - aside, at + aside);
        var lastEdge = _lastEdge ?? (_patchStart - aside, _patchStart + aside);
        var isTurnedRound = Vector3.Dot(lastEdge.Right - lastEdge.Left, aside) < 0; // in reverse, left and right are swapped
        if (isTurnedRound) lastEdge = (lastEdge.Right, lastEdge.Left);
        TrackTrailRenderer.Instance?.GetTrailFor(Owner)?.AddMark(edge, lastEdge, isStart: _lastEdge == null);
        _lastEdge = edge;
    }
}
