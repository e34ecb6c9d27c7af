namespace Fenwaith.Game;

/// <summary>The dimensions and the physics of a car's wheels, in kilograms, metres, newtons and seconds.</summary>
/// <param name="ForwardGrip">Grip in the direction in which the wheels roll, as a fraction of the default.</param>
/// <param name="SideGrip">Sideways grip, as a fraction of the default.</param>
public sealed record CarWheelSettings(
    float Mass, float Radius, float SuspensionLength, float Spring, float Damper, float ForwardGrip, float SideGrip);

/// <summary>Turns the wheels of a car's model into moving ones, with a physics wheel for each wheel on the ground.</summary>
public sealed class CarWheelBuilder
{
    private const float Gravity = 9.81f;

    private readonly Node _car;
    private readonly IReadOnlyList<CarAxle> _axles;
    private readonly CarWheelSettings _settings;
    private readonly float _maxSteerDegrees;
    private readonly float _restCompression; // how far the car's weight compresses the springs at rest, in metres

    public CarWheelBuilder(Node car, float carMass, IReadOnlyList<CarAxle> axles, CarWheelSettings settings, float maxSteerDegrees)
    {
        var groundWheelCount = 2 * axles.Count(static axle => !axle.IsReturnRoller);
        _car = car;
        _axles = axles;
        _settings = settings;
        _maxSteerDegrees = maxSteerDegrees;
        _restCompression = carMass * Gravity / (settings.Spring * Math.Max(1, groundWheelCount));
    }

    public CarWheels BuildWheels()
    {
        List<CarWheel> wheels = [];
        foreach (var axle in _axles)
        {
            if (axle is not { LeftWheel: { } left, RightWheel: { } right })
                throw new InvalidOperationException("wheel not connected to script!");
            if (axle.IsReturnRoller) continue;
            wheels.Add(CreateWheel(axle, left, axle.LeftBone, isLeft: true));
            wheels.Add(CreateWheel(axle, right, axle.RightBone, isLeft: false));
        }

        // Cars that steer by turning their wheels also turn the last axle, opposite to the first one.
        // Models with tracks have no such axle, and steer like tanks.
        var hasSteeredWheels = _axles.Any(static axle => axle.IsSteeredOpposite);
        return new(_car, [.. wheels], hasSteeredWheels);
    }

    public CarTrack BuildTrack(Node? track, bool isLeft, float textureLengthsPerRevolution)
    {
        List<WheelData> rollers = [];
        foreach (var axle in _axles)
        {
            if (!axle.IsReturnRoller) continue;
            var model = isLeft ? axle.LeftWheel : axle.RightWheel;
            rollers.Add(new(model!, WheelsAxisSettings.Default)); // BuildWheels has checked that no wheel is missing
        }
        return new CarTrack(new TrackTexture(track), textureLengthsPerRevolution, rollers);
    }

    private CarWheel CreateWheel(CarAxle axle, Node model, Node? bone, bool isLeft)
    {
        var heights = new WheelHeights(Wheel: _settings.Radius, Bone: _settings.Radius, Droop: _restCompression);
        return new(model, bone, AddPhysicsWheel(model), heights)
        {
            IsLeft = isLeft,
            IsDriven = axle.IsDriven,
            MaxSteerDegrees = axle switch
            {
                { IsSteeredOpposite: true } => -_maxSteerDegrees,
                { IsSteered: true } => _maxSteerDegrees,
                _ => 0,
            },
        };
    }

    private Wheel AddPhysicsWheel(Node model)
    {
        var wheel = new Wheel
        {
            Mass = _settings.Mass,
            Radius = _settings.Radius,
            SuspensionLength = _settings.SuspensionLength,
            Spring = _settings.Spring,
            Damper = _settings.Damper,
            Centre = new(0, _settings.SuspensionLength - _restCompression, 0), // the model shows the wheel at rest
        };
        wheel.ForwardFriction = wheel.ForwardFriction with { Stiffness = _settings.ForwardGrip };
        wheel.SideFriction = wheel.SideFriction with { Stiffness = _settings.SideGrip };
        _car.Add(new Node("WheelCollider", position: _car.ToLocal(model.Position)) { wheel });
        return wheel;
    }
}
