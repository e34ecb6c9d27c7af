namespace Fenwaith.Game;

/// <summary>
/// Gives each vehicle that drives marks of its own, so that only those in view are drawn. Faded ones go to the next vehicle.
/// Whom the camera follows leaves a long trail.
/// </summary>
public sealed class TrackTrailRenderer : Component, IKnown
{
    /// <summary>None in a scene without marks.</summary>
    public static TrackTrailRenderer? Instance => Known<TrackTrailRenderer>.One;

    public required GroundMarks LongTrail { get; init; }
    public required ImmutableArray<GroundMarks> Trails { get; init; }

    private VehicleController?[] _owners = [];

    public override void Created() => _owners = new VehicleController?[Trails.Length];

    /// <summary>None while others have them all.</summary>
    public GroundMarks? TrailOf(VehicleController owner)
    {
        if (GameManager.Instance?.playerCamera?.Followed == owner) return LongTrail;
        var place = Array.IndexOf(_owners, owner);
        for (var i = 0; i < Trails.Length && place < 0; i++)
            if (Trails[i].IsBlank) place = i;
        if (place < 0) return null;
        _owners[place] = owner;
        return Trails[place];
    }
}
