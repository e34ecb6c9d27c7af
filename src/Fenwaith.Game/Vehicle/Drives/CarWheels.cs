namespace Fenwaith.Game;

/// <summary>A wheel of a car that can touch the ground.</summary>
public sealed class CarWheel(Node model, Node? bone, Wheel physics, WheelHeights heights)
    : WheelDataExt(model, bone, physics, heights, WheelsAxisSettings.Default)
{
    public required bool IsLeft { get; init; }
    public required bool IsDriven { get; init; }

    /// <summary>Angle at full steering to the right, in degrees. Negative for wheels that steer opposite to the front ones.</summary>
    public required float MaxSteerDegrees { get; init; }
}

/// <summary>All wheels of a car that can touch the ground.</summary>
public sealed class CarWheels(Node car, ImmutableArray<CarWheel> wheels, bool isSteered)
{
    public ImmutableArray<CarWheel> All => wheels;

    /// <summary>Whether the car steers by the angle of its wheels, and not by turning those on one side faster.</summary>
    public bool AreSteered => isSteered;
    public int DrivenCount { get; } = wheels.Count(static wheel => wheel.IsDriven);

    /// <summary>Average revolutions per minute of the driven wheels.</summary>
    public float DrivenRpm
    {
        get
        {
            var rpm = 0f;
            foreach (var wheel in wheels)
                if (wheel.IsDriven) rpm += wheel.Physics.Rpm / DrivenCount;
            return rpm;
        }
    }

    /// <summary>Average revolutions per minute of the wheels on one side. Both sides have the same number of wheels.</summary>
    public float GetAverageRpm(bool isLeft)
    {
        var rpm = 0f;
        foreach (var wheel in wheels)
            if (wheel.IsLeft == isLeft) rpm += 2 * wheel.Physics.Rpm / wheels.Length;
        return rpm;
    }

    public bool IsAnyGrounded()
    {
        foreach (var wheel in wheels)
            if (wheel.IsGrounded) return true;
        return false;
    }

    public void PlaceOnGround()
    {
        foreach (var wheel in wheels) wheel.PlaceOnGround(car.Up);
    }

    public void DisablePhysics()
    {
        foreach (var wheel in wheels) wheel.Physics.Node.IsOn = false;
    }
}
