namespace Fenwaith.Game;

// The settings with which a vehicle's template tunes its drive.
public partial class PlayerWheelsController
{
    public IReadOnlyList<CarAxle> VehicleAxles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    /// <summary>Node that marks the centre of mass.</summary>
    public Node? COM { get; set; }

    /// <summary>Dust behind the vehicle.</summary>
    public Emitter? dusttrail { get; set; }

    // Dimensions and physics of each wheel, in SI units
    public float wheelRadius { get; set; } = 0.4f;
    public float suspensionDistance { get; set; } = 0.3f;
    public float springs { get; set; } = 25000;
    public float dampers { get; set; } = 2500;
    public float wheelWeight { get; set; } = 60;

    /// <summary>Grip of the wheels in the direction in which they roll, as a fraction of the default.</summary>
    public float fwdStiffness { get; set; } = 0.15f;

    /// <summary>Sideways grip of the wheels, as a fraction of the default.</summary>
    public float swyStiffness { get; set; } = 0.3f;

    /// <summary>Fraction of the sideways grip that remains while turning on the spot.</summary>
    public float PivotGrip { get; set; } = 0.3f;

    /// <summary>Brake torque of each wheel when the vehicle gets no input.</summary>
    public float brakeTorque { get; set; } = 2000;

    /// <summary>Largest steering angle, in degrees.</summary>
    public float maxSteerAngle { get; set; } = 15;

    // Shortcuts to the steering and the motor
    public float CarSteerSpeed { get => Steering.WheelSpeed; set => Steering.WheelSpeed = value; }
    public float wheelReturn { get => Steering.StraighteningSpeed; set => Steering.StraighteningSpeed = value; }
    public Curve power1 { get => Motor.Power; set => Motor.Power = value; }
    public float torque { get => Motor.Torque; set => Motor.Torque = value; }
    public float idleRPM { get => Motor.IdleRpm; set => Motor.IdleRpm = value; }
    public float maxRPMIncrease { get => Motor.MaxRpmIncrease; set => Motor.MaxRpmIncrease = value; }
    public float maxRPMDecrease { get => Motor.MaxRpmDecrease; set => Motor.MaxRpmDecrease = value; }
    public float MotorRPM => Motor.Rpm;
    public static bool MotorRunning => true;
    protected bool IsRotateAxles => _wheels is { CanSteer: true };
}
