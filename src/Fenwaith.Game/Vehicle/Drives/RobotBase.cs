namespace Fenwaith.Game;

/// <summary>Marks the four corners of a robot, at which it measures the ground.</summary>
public sealed partial record RobotBase(Node FrontLeft, Node FrontRight, Node BackLeft, Node BackRight)
{
    public ImmutableArray<Node> Corners { get; } = [FrontLeft, FrontRight, BackLeft, BackRight];
}
