namespace Fenwaith.Game;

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
        if (GameManager.Instance?.playerCamera?.FollowedVehicle == owner) return LongTrail;
        var index = Array.IndexOf(_trailOwners, owner);
        for (var i = 0; i < Trails.Length && index < 0; i++)
            if (Trails[i].IsEmpty) index = i;
        if (index < 0) return null;
        _trailOwners[index] = owner;
        return Trails[index];
    }
}
