namespace Fenwaith.Game;

// What a scene may note about its cameras for those who lay it out. Nothing in the game reads it.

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
