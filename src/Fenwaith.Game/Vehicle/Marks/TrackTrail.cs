namespace Fenwaith.Game;

/// <summary>Leaves a trail on the ground where a track or a wheel touches it.</summary>
public sealed class TrackTrail : Component
{
    private const float MaxGroundDistance = 0.5f, PatchLength = 0.8f, MaxPatchLength = 4;

    public required VehicleController Owner { get; init; }

    /// <summary>Width of the track or wheel, in metres.</summary>
    public required float TrackWidth { get; init; }

    private Vector3 _patchStart;
    private MarkEdge? _lastEdge;
    private bool _hasPatchStart;

    public override void OnLateFrame()
    {
        var position = Node.Position;
        var movement = (position - _patchStart) with { Y = 0 };
        var length = movement.Length();
        if (_hasPatchStart && length < PatchLength) return;
        var isVisible = !Owner.IsDestroyed && !Owner.IsCulled && !UserSettings.Instance.IsGameGraphicsLowQuality;
        var canLeaveMark = isVisible && GroundMarks.CanLeaveMark(position, MaxGroundDistance);
        if (canLeaveMark && _hasPatchStart && length < MaxPatchLength)
            AddMark(position, new Vector3(movement.Z, 0, -movement.X) * (TrackWidth / 2 / length));
        else _lastEdge = null; // a jump or a teleport has interrupted the trail
        _hasPatchStart = canLeaveMark;
        _patchStart = position;
    }

    private void AddMark(Vector3 position, Vector3 halfWidth)
    {
        var edge = MarkEdge.FromCentre(position, halfWidth);
        var lastEdge = _lastEdge ?? MarkEdge.FromCentre(_patchStart, halfWidth);
        var isReversed = Vector3.Dot(lastEdge.Right - lastEdge.Left, halfWidth) < 0; // in reverse, left and right are swapped
        if (isReversed) lastEdge = new(lastEdge.Right, lastEdge.Left);
        TrackTrailRenderer.Instance?.GetTrailFor(Owner)?.AddMark(edge, lastEdge, isTrailStart: _lastEdge == null);
        _lastEdge = edge;
    }
}
