namespace Fenwaith.Game;

/// <summary>A joint of a robot that turns when the robot aims.</summary>
/// <param name="Oposite">Whether the weapon is mounted upside down, so that its joint turns the other way.</param>
public sealed record HubInfo(Node JointTransform, bool Oposite);
