namespace Fenwaith.Game;

// Components that describe the cameras and upgrades of a scene. Nothing in the game reads them.

public sealed class CameraPoint : Component
{
    public bool IsTarget { get; set; }
    public Node? RotationTarget { get; set; }
}

/// <summary>Angles in degrees, speed in degrees per second.</summary>
public sealed record CameraRotationParameters(float Speed, float Acceleration, float MinAngle, float MaxAngle);

public sealed class RobotFOVController : Component
{
    /// <summary>Field of view, in degrees.</summary>
    public float VehicleFOV { get; set; }
}

public sealed class CalcTankUpgrade : Component;
