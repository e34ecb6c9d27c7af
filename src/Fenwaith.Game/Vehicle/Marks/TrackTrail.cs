namespace Fenwaith.Game;

/// <summary>Leaves a trail on the ground where a track or a wheel touches it.</summary>
public sealed class TrackTrail : Component
{
    private const float MaxGroundDistance = 0.5f, MinMarkLength = 0.8f, MaxMarkLength = 4; // in metres

    public required VehicleController Owner { get; init; }
    public required float TrackWidth { get; init; } // width of the track or wheel, in metres

    private Vector3? _markStart; // where the next mark begins; null while the track leaves no trail
    private MarkEdge? _lastEdge; // null at the start of a trail

    public override void OnLateFrame()
    {
        var position = Node.Position;
        var markVector = (position - (_markStart ?? position)) with { Y = 0 };
        var length = markVector.Length();
        var isMarkTooShort = _markStart != null && length < MinMarkLength;
        if (isMarkTooShort) return;

        if (!CanLeaveMarkAt(position))
        {
            (_markStart, _lastEdge) = (null, null);
            return;
        }

        var isTrailInterrupted = length >= MaxMarkLength; // the vehicle has jumped or was teleported
        if (_markStart is { } start && !isTrailInterrupted) AddMark(start, position, markVector);
        else _lastEdge = null;
        _markStart = position;
    }

    private bool CanLeaveMarkAt(Vector3 position)
    {
        var isVisible = Owner is { IsDestroyed: false, IsCulled: false, HasLowQuality: false };
        return isVisible && GroundMarks.CanLeaveMark(position, MaxGroundDistance);
    }

    private void AddMark(Vector3 start, Vector3 end, Vector3 markVector)
    {
        var right = new Vector3(markVector.Z, 0, -markVector.X); // as long as the mark
        var halfWidth = right * (TrackWidth / 2 / markVector.Length());
        var edge = MarkEdge.FromCentre(end, halfWidth);
        var lastEdge = _lastEdge ?? MarkEdge.FromCentre(start, halfWidth);

        // In reverse, left and right are swapped.
        var isReversed = Vector3.Dot(lastEdge.Right - lastEdge.Left, halfWidth) < 0;
        if (isReversed) lastEdge = new(lastEdge.Right, lastEdge.Left);

        TrackTrailRenderer.Instance?.GetTrailFor(Owner)?.AddMark(edge, lastEdge, isTrailStart: _lastEdge == null);
        _lastEdge = edge;
    }
}

/// <summary>
/// Gives each vehicle its own trail, so that trails out of view aren't drawn. Once a trail has faded, another vehicle can reuse it. The
/// vehicle that the camera follows gets a longer trail.
/// </summary>
public sealed class TrackTrailRenderer : Component, IRegistered
{
    /// <summary>The renderer of the current scene, or null if the scene has no trails.</summary>
    public static TrackTrailRenderer? Instance => Registry<TrackTrailRenderer>.NewestComponent;

    public required GroundMarks LongTrail { get; init; }
    public required ImmutableArray<GroundMarks> Trails { get; init; }

    private VehicleController?[] _trailOwners = [];

    public override void OnCreated() => _trailOwners = new VehicleController?[Trails.Length];

    /// <summary>Returns the vehicle's trail, or null while all trails are used by other vehicles.</summary>
    public GroundMarks? GetTrailFor(VehicleController owner)
    {
        if (owner.Battle?.playerCamera?.FollowedVehicle == owner) return LongTrail;
        var index = Array.IndexOf(_trailOwners, owner);
        if (index < 0) index = FindUnusedTrail();
        if (index < 0) return null;
        _trailOwners[index] = owner;
        return Trails[index];
    }

    /// <returns>The index of the trail, or -1 if all are in use.</returns>
    private int FindUnusedTrail()
    {
        for (var i = 0; i < Trails.Length; i++)
            if (Trails[i].IsEmpty) return i;
        return -1;
    }
}
