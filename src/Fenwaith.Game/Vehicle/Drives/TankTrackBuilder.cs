namespace Fenwaith.Game;

/// <summary>The parts of one track in the vehicle's model. Each road wheel can have a bone that shapes the track below it.</summary>
public sealed record TrackParts(Node? Track, IReadOnlyList<Node> RoadWheels, IReadOnlyList<Node> Bones,
    IReadOnlyList<Node> UpperWheels, IReadOnlyList<Node> Links);

/// <summary>Builds the tracks of a vehicle, with a physics wheel for each road wheel.</summary>
/// <param name="wheelNode">The node whose name, tag and layer the physics wheels share.</param>
/// <param name="wheelSettings">The wheel whose settings the physics wheels share.</param>
public sealed class TankTrackBuilder(Node vehicle, Node? wheelNode, Wheel wheelSettings, WheelsAxisSettings axes)
{
    private static readonly FrictionCurve _forwardFriction = new(2.5f, 10000, 3, 9000, 1);

    public TankTrack Build(TrackParts parts, TrackTextureDirectionSettings textureDirection)
    {
        WheelDataExt[] roadWheels = [.. parts.RoadWheels.Select((wheel, i) => CreateRoadWheel(wheel, parts.Bones.ElementAtOrDefault(i)))];
        WheelData[] upperWheels = [.. parts.UpperWheels.Select(WheelData.CreateUpperWheel)];
        return new(roadWheels, upperWheels, new(parts.Track, textureDirection), parts.Links);
    }

    private WheelDataExt CreateRoadWheel(Node wheel, Node? bone) => new()
    {
        wheelTransform = wheel,
        wheelStartPos = wheel.LocalPosition,
        wheelRotationAngles = wheel.LocalAngles,
        boneTransform = bone,
        boneStartPos = bone?.LocalPosition ?? default,
        Axes = axes,
        col = AddPhysicsWheel(wheel),
    };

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
