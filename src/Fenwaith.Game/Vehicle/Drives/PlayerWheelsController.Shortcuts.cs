namespace Fenwaith.Game;

// Older names for the settings of the wheels, the steering and the motor. New code uses these directly.
public partial class PlayerWheelsController
{
    public IReadOnlyList<CarAxle> VehicleAxles { get => Axles; set => Axles = value; }
    public float wheelRadius => WheelSettings.Radius;
    public float suspensionDistance => WheelSettings.SuspensionLength;
    public float springs => WheelSettings.Spring;
    public float dampers => WheelSettings.Damper;
    public float wheelWeight => WheelSettings.Mass;
    public float fwdStiffness => WheelSettings.ForwardGrip;
    public float swyStiffness => WheelSettings.SideGrip;
    public float brakeTorque { get => BrakeTorque; set => BrakeTorque = value; }
    public float maxSteerAngle { get => MaxSteerDegrees; set => MaxSteerDegrees = value; }
    public Emitter? dusttrail { get => Dust; set => Dust = value; }
    public float trackTextureSpeed { get => TextureLengthsPerRevolution; set => TextureLengthsPerRevolution = value; }
    public float CarSteerSpeed { get => Steering.WheelSpeed; set => Steering.WheelSpeed = value; }
    public float wheelReturn { get => Steering.StraighteningSpeed; set => Steering.StraighteningSpeed = value; }
    public Curve power1 { get => Motor.Power; set => Motor.Power = value; }
    public float torque { get => Motor.Torque; set => Motor.Torque = value; }
    public float idleRPM { get => Motor.IdleRpm; set => Motor.IdleRpm = value; }
    public float maxRPMIncrease { get => Motor.MaxRpmIncrease; set => Motor.MaxRpmIncrease = value; }
    public float maxRPMDecrease { get => Motor.MaxRpmDecrease; set => Motor.MaxRpmDecrease = value; }
    public float MotorRPM => Motor.Rpm;
    public static bool MotorRunning => true;
    protected bool IsRotateAxles => _wheels.AreSteered;
}
