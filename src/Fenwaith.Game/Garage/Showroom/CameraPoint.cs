namespace Fenwaith.Game;

// These components only store data about a scene's cameras and upgrades. No game code reads them.

public sealed class CameraPoint : Component
{
    public bool IsTarget { get; set; }
    public Node? RotationTarget { get; set; }
}

/// <summary>How a camera rotates. Angles are in degrees, and the speed is in degrees per second.</summary>
public sealed record CameraRotationParameters(float Speed, float Acceleration, float MinAngle, float MaxAngle);

public sealed class RobotFOVController : Component
{
    /// <summary>Field of view of the vehicle's camera, in degrees.</summary>
    public float VehicleFOV { get; set; }
}

public sealed class CalcTankUpgrade : Component;
