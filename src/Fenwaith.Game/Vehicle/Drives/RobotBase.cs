namespace Fenwaith.Game;

/// <summary>Marks the four corners of a robot, at which it measures the ground.</summary>
public sealed record RobotBase(Node firstLeft, Node firstRight, Node lastLeft, Node lastRight)
{
    public Node this[int cornerIndex] => cornerIndex switch { 0 => firstLeft, 1 => firstRight, 2 => lastLeft, _ => lastRight };
}
