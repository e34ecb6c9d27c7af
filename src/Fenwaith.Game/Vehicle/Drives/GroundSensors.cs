namespace Fenwaith.Game;

/// <param name="Metres">Height of the ground relative to the robot.</param>
/// <param name="IsOnOneCorner">Whether the robot has only one corner on the ground, because the others are over an edge.</param>
public readonly record struct GroundHeight(float Metres, bool IsOnOneCorner = false);

/// <summary>Measures the ground on which a robot stands. How it does that depends on what carries the robot.</summary>
public interface IGroundSensor
{
    /// <returns>The normal of the ground, or null if it is unknown.</returns>
    Vector3? MeasureNormal();
    GroundHeight MeasureHeight();
}

/// <summary>Measures the ground below each wheel, and lowers the wheel to it.</summary>
internal sealed class WheelSensor(RobotGround ground, RunningGear gear) : IGroundSensor
{
    public Vector3? MeasureNormal() => Vector3.Normalize(gear.PlaceOnGround(ground.Probe));

    public GroundHeight MeasureHeight() => ground.GetHeightAtCorners(RobotGround.GroundLayers);
}

/// <summary>Measures the ground below the single point on which a ball stands. The robot leans with the ground around it.</summary>
internal sealed class BallSensor(RobotGround ground, Node robot) : IGroundSensor
{
    private const float MinEdgeDepth = 1.3f; // in metres

    public Vector3? MeasureNormal() =>
        ground.GetNormal(-robot.Up, RobotGround.GroundLayers, RobotGround.GroundLayers, MinEdgeDepth);
    public GroundHeight MeasureHeight() => new(ground.GetHeightAtCentre(RobotGround.GroundLayers));
}

/// <summary>Measures the ground below a robot with legs. It can stand on trees and wrecks, but doesn't lean with them.</summary>
internal sealed class LegSensor(RobotGround ground) : IGroundSensor
{
    private const float MinEdgeDepth = 1; // in metres

    public Vector3? MeasureNormal() =>
        ground.GetNormal(-Vector3.UnitY, RobotGround.GroundLayers, RobotGround.SolidLayers, MinEdgeDepth);

    /// <summary>The single corner doesn't matter, because legs reach down to the ground.</summary>
    public GroundHeight MeasureHeight() => new(ground.GetHeightAtCorners(RobotGround.SolidLayers).Metres);
}
