namespace Fenwaith.Game;

/// <summary>A joint of a robot that turns with its aim.</summary>
/// <param name="Oposite">The weapon hangs upside down: its joint turns the other way round.</param>
public sealed record HubInfo(Node JointTransform, bool Oposite);
