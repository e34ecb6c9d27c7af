namespace Fenwaith.Game;

public enum Axis { X, Y, Z }

/// <summary>The local axes along which wheels and track bones move up and down, and about which wheels turn.</summary>
public sealed class WheelsAxisSettings
{
    public static readonly WheelsAxisSettings Default = new();

    public Axis wheelsPositionAxis { get; init; } = Axis.Y;
    public Axis bonesPositionAxis { get; init; } = Axis.Y;
    public Axis wheelsRotationAxis { get; init; } = Axis.X;
    public bool inverseWheelsRotation { get; init; }
}

/// <summary>The visible part of a wheel.</summary>
public class WheelData
{
    /// <summary>Converts revolutions per minute to degrees per second.</summary>
    public const float DegreesPerSecondPerRpm = 360 / 60f;

    public WheelsAxisSettings Axes { get; init; } = WheelsAxisSettings.Default;
    public required Node wheelTransform { get; init; }
    public Vector3 wheelStartPos { get; init; }
    public Vector3 wheelRotationAngles { get; set; }

    /// <summary>Creates a return roller, which supports the track from above. It only turns, and never follows the ground.</summary>
    public static WheelData CreateUpperWheel(Node wheel) => new()
    {
        wheelTransform = wheel, wheelStartPos = wheel.LocalPosition, wheelRotationAngles = wheel.LocalAngles,
    };

    public void Spin(float degrees)
    {
        var (angles, axis) = (wheelRotationAngles, (int)Axes.wheelsRotationAxis);
        angles[axis] = (angles[axis] + (Axes.inverseWheelsRotation ? -degrees : degrees)) % 360;
        wheelTransform.LocalAngles = wheelRotationAngles = angles;
    }
}
