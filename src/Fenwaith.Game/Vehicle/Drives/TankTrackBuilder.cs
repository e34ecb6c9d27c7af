namespace Fenwaith.Game;

/// <summary>The parts of one track in the vehicle's model.</summary>
public sealed record TrackParts
{
    public Node? Track { get; init; } // the mesh whose texture scrolls
    public IReadOnlyList<Node> RoadWheels { get; init; } = [];

    /// <summary>Bones that shape the track below the road wheels, in the same order.</summary>
    public IReadOnlyList<Node> Bones { get; init; } = [];
    public IReadOnlyList<Node> ReturnRollers { get; init; } = [];

    /// <summary>Copies of the links of a track without a texture, one for each step of the animation.</summary>
    public IReadOnlyList<Node> Links { get; init; } = [];
}

/// <summary>Builds the tracks of a vehicle, with a physics wheel for each road wheel.</summary>
/// <param name="wheelNode">The node whose name, tag and layer the physics wheels share.</param>
/// <param name="wheelSettings">The wheel whose settings the physics wheels share.</param>
public sealed class TankTrackBuilder(Node vehicle, Node? wheelNode, Wheel wheelSettings, WheelHeights heights, WheelsAxisSettings axes)
{
    /// <summary>High grip along the track, with which the vehicle climbs edges.</summary>
    private static readonly FrictionCurve _forwardFriction =
        new(PeakSlip: 2.5f, PeakForce: 10000, TailSlip: 3, TailForce: 9000, Stiffness: 1);

    public TankTrack Build(TrackParts parts, TrackTextureDirectionSettings textureDirection)
    {
        WheelDataExt[] roadWheels = [.. parts.RoadWheels.Select((wheel, i) =>
            new WheelDataExt(wheel, parts.Bones.ElementAtOrDefault(i), AddPhysicsWheel(wheel), heights, axes))];
        WheelData[] returnRollers =
            [.. parts.ReturnRollers.Select(static roller => new WheelData(roller, WheelsAxisSettings.Default))];
        return new(roadWheels, returnRollers, new(parts.Track, textureDirection), parts.Links);
    }

    private Wheel AddPhysicsWheel(Node visibleWheel)
    {
        var wheel = new Wheel
        {
            Mass = wheelSettings.Mass,
            Centre = wheelSettings.Centre,
            Radius = wheelSettings.Radius,
            SuspensionLength = wheelSettings.SuspensionLength,
            Spring = wheelSettings.Spring,
            Damper = wheelSettings.Damper,
            TargetPosition = wheelSettings.TargetPosition,
            ForwardFriction = _forwardFriction,
            SideFriction = wheelSettings.SideFriction,
        };
        var (name, position) = ($"{wheelNode?.Name}.{visibleWheel.Name}", vehicle.ToLocal(visibleWheel.Position));
        vehicle.Add(new Node(name, position: position, tag: wheelNode?.Tag ?? "", layer: wheelNode?.Layer ?? 0) { wheel });
        return wheel;
    }
}
