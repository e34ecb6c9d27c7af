namespace Fenwaith.Game;

/// <summary>Motor and brake torque of a wheel, as curves over its speed in km/h.</summary>
public sealed class VAconfig
{
    public Curve acceleration { get; init; } = new((0, 750), (80, 0));
    public Curve brake { get; init; } = new((0, 1000), (80, 1100));
}

/// <summary>Settings for turning, as curves over a wheel's speed in km/h: angular acceleration of the hull, and brake torque.</summary>
public sealed class HAconfig
{
    public Curve rotateSpeed { get; init; } = new((0, 6.5f), (80, 5.5f));
    public Curve brake { get; init; } = new((0, 0), (80, 1000));
}

/// <summary>How much a wheel contributes to turning the hull, and to keeping the hull level in the turn.</summary>
public readonly record struct RFRD(float rotationForce, float rotationDamper)
{
    public static RFRD operator +(RFRD a, RFRD b) => new(a.rotationForce + b.rotationForce, a.rotationDamper + b.rotationDamper);
}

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

/// <summary>A road wheel: its visible part, the track bone below it and its physics wheel.</summary>
public class WheelDataExt : WheelData
{
    public Node? boneTransform { get; init; }
    public Vector3 boneStartPos { get; init; }
    public required Wheel col { get; init; }
    public Node colTransform => col.Node;

    /// <summary>
    /// Moves the wheel and its track bone to their heights above the ground. While the wheel is in the air, both hang down.
    /// </summary>
    public void PlaceOnGround(Vector3 up, float wheelHeight, float boneHeight, float hangDistance)
    {
        var isGrounded = col.IsOnGround(out var ground);
        MovePart(wheelTransform, wheelStartPos, wheelHeight, (int)Axes.wheelsPositionAxis);
        if (boneTransform != null) MovePart(boneTransform, boneStartPos, boneHeight, (int)Axes.bonesPositionAxis);

        void MovePart(Node part, Vector3 restPosition, float height, int axis)
        {
            var localPosition = part.LocalPosition;
            if (isGrounded) localPosition[axis] = localPosition[axis] - Vector3.Dot(part.Position - ground, up) + height;
            else localPosition[axis] = restPosition[axis] - hangDistance;
            part.LocalPosition = localPosition;
        }
    }
}
