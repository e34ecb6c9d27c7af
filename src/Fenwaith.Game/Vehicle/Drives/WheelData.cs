namespace Fenwaith.Game;

public enum Axis { X, Y, Z }

/// <summary>The local axes of a model along which wheels and track bones move up and down, and about which wheels turn.</summary>
public sealed class WheelsAxisSettings
{
    public static readonly WheelsAxisSettings Default = new();

    public Axis wheelsPositionAxis { get; init; } = Axis.Y;
    public Axis bonesPositionAxis { get; init; } = Axis.Y;
    public Axis wheelsRotationAxis { get; init; } = Axis.X;
    public bool inverseWheelsRotation { get; init; }
}

/// <summary>The visible part of a wheel. Used alone for return rollers, which support a track and never touch the ground.</summary>
public partial class WheelData(Node model, WheelsAxisSettings axes)
{
    public const float DegreesPerSecondPerRpm = 360 / 60f;

    public Node Model => model;
    protected WheelsAxisSettings Axes => axes;
    protected Vector3 Angles { get; set; } = model.LocalAngles;
    protected Vector3 RestPosition { get; } = model.LocalPosition;

    /// <summary>Turns the wheel about its axle.</summary>
    public void Spin(float degrees)
    {
        if (axes.inverseWheelsRotation) degrees = -degrees;
        var axis = (int)axes.wheelsRotationAxis; // index of a vector's component
        var angles = Angles;
        angles[axis] = (angles[axis] + degrees) % 360;
        Angles = angles;
        model.LocalAngles = angles;
    }
}

/// <summary>Where a wheel and its track bone are shown, in metres.</summary>
/// <param name="Wheel">Height of the wheel's centre above the ground.</param>
/// <param name="Bone">Height of the bone above the ground.</param>
/// <param name="Droop">How far both hang down while the wheel is in the air.</param>
public readonly record struct WheelHeights(float Wheel, float Bone, float Droop);

/// <summary>A wheel on the ground: its visible part, its physics wheel, and the bone that shapes the track below it.</summary>
public partial class WheelDataExt(Node model, Node? bone, Wheel physics, WheelHeights heights, WheelsAxisSettings axes)
    : WheelData(model, axes)
{
    private readonly Vector3 _boneRestPosition = bone?.LocalPosition ?? default;

    public Wheel Physics => physics;

    /// <summary>Whether the wheel touches the ground now.</summary>
    public bool IsGrounded => physics.IsOnGround(out _);

    /// <summary>Spins the visible wheel for one frame, and steers it like the physics wheel.</summary>
    public void Animate(float rpm)
    {
        Angles = Angles with { Y = physics.SteeringAngle };
        Spin(Clock.Delta * rpm * DegreesPerSecondPerRpm);
    }

    /// <summary>Moves the visible wheel and its track bone to their heights above the ground.</summary>
    /// <param name="up">The vehicle's up axis, along which both move.</param>
    public void PlaceOnGround(Vector3 up)
    {
        Vector3? ground = physics.IsOnGround(out var point) ? point : null;
        PlacePart(Model, RestPosition, heights.Wheel, (int)Axes.wheelsPositionAxis);
        if (bone != null) PlacePart(bone, _boneRestPosition, heights.Bone, (int)Axes.bonesPositionAxis);

        void PlacePart(Node part, Vector3 restPosition, float height, int axis)
        {
            var localPosition = part.LocalPosition;
            if (ground == null) localPosition[axis] = restPosition[axis] - heights.Droop; // hangs down in the air
            else
            {
                var currentHeight = Vector3.Dot(part.Position - ground.Value, up); // the axis points up too
                localPosition[axis] = localPosition[axis] - currentHeight + height;
            }
            part.LocalPosition = localPosition;
        }
    }
}
