namespace Fenwaith.Game;

// Notes that whoever lays out a scene may leave on its nodes, about cameras and upgrades. Nothing in the game reads them.

public sealed class CameraPoint : Component
{
    public bool IsTarget { get; set; }
    public Node? RotationTarget { get; set; }
}

/// <summary>Degrees, and degrees a second.</summary>
public sealed record CameraRotationParameters(float Speed, float Acceleration, float MinAngle, float MaxAngle);

public sealed class RobotFOVController : Component
{
    /// <summary>Degrees.</summary>
    public float VehicleFOV { get; set; }
}

public sealed class CalcTankUpgrade : Component;
