namespace Fenwaith.Game;

/// <summary>Lets a model with legs walk with the keys W, A, S and D in an empty scene, for tests without a battle.</summary>
public sealed partial class RobotWalkController : Component
{
    private const float HeightAboveGround = 0.2f, GroundRayLength = 2000; // in metres
    private const float MaxHeightChange = 1; // in metres per frame

    private Animator? _animator;
    private DriveInput _input;

    /// <summary>The robot walks at <see cref="MaxSpeed"/> until this has fallen to 0. Negative while it walks backwards.</summary>
    public float Momentum { get; private set; }

    /// <summary>Change of <see cref="Momentum"/> per second while a key is held. Without a key, it falls half as fast.</summary>
    public float Acceleration { get; set; }

    public float TurnSpeed { get; set; } // in degrees per second

    /// <summary>Walking speed in metres per second. Also the limit for <see cref="Momentum"/>.</summary>
    public float MaxSpeed { get; set; }

    /// <summary>How far the robot leans with a slope, from 0 (upright) to 100 (perpendicular to the ground).</summary>
    public float LeanPercent { get; set; }

    public override void OnCreated() => _animator = Node.Get<Animator>();

    public override void OnFrame()
    {
        ReadKeys();
        ChooseDirection();
        PlaceOnGround();
        Walk();
    }

    /// <summary>Starts or stops walking: 1 is forwards, -1 backwards, 0 stops. Called by buttons on the screen.</summary>
    public void UpdateMoveVertical(float move) => _input = _input with { Throttle = move };

    /// <summary>Starts or stops turning: 1 is to the right, -1 to the left, 0 stops. Called by buttons on the screen.</summary>
    public void UpdateMoveHorizontal(float move) => _input = _input with { Steering = move };

    private void ReadKeys()
    {
        var (throttle, steering) = _input;
        ReadKey(Key.W, 1, ref throttle);
        ReadKey(Key.S, -1, ref throttle);
        ReadKey(Key.A, -1, ref steering);
        ReadKey(Key.D, 1, ref steering);
        _input = new(throttle, steering);

        static void ReadKey(Key key, float direction, ref float value)
        {
            if (Controls.WentDown(key)) value = direction;
            if (Controls.WentUp(key)) value = 0;
        }
    }

    /// <summary>Starts or reverses the animation at once. The robot also has to walk in order to turn.</summary>
    private void ChooseDirection()
    {
        var mustWalkToTurn = Momentum == 0 && _input.Steering != 0;
        if (mustWalkToTurn) Momentum = 1;
        var isReversing = Momentum * _input.Throttle < 0;
        if (isReversing) Momentum = MathF.Sign(_input.Throttle);
        _animator?.Set(Gait.DirectionParameter, MathF.Sign(Momentum));
    }

    /// <summary>Keeps the robot at its height above the ground, and leans it with the slope.</summary>
    private void PlaceOnGround()
    {
        if (!Rays.Raycast(Node.Position, -Vector3.UnitY, GroundRayLength, Layers.DefaultMask, out var ground)) return;
        Node.Position += Vector3.UnitY * Math.Clamp(HeightAboveGround - ground.Distance, -MaxHeightChange, MaxHeightChange);

        var leanFraction = LeanPercent / 100;
        var up = ground.Normal * new Vector3(leanFraction, 1, leanFraction); // leans less than the normal
        Node.Rotation = Quaternion.Normalize(Rotations.FromTo(Node.Up, up) * Node.Rotation);
    }

    private void Walk()
    {
        var maxChange = Acceleration * Clock.Delta;
        if (_input.Throttle != 0) Momentum = Math.Clamp(Momentum + MathF.Sign(_input.Throttle) * maxChange, -MaxSpeed, MaxSpeed);
        else Momentum -= Math.Clamp(Momentum, -maxChange / 2, maxChange / 2);

        var direction = MathF.Sign(Momentum);
        Node.Position += direction * MaxSpeed * Clock.Delta * Node.Forward;
        var steering = direction < 0 ? -_input.Steering : _input.Steering; // like a reversing car
        Turn(Clock.Delta * TurnSpeed * steering);
    }

    private void Turn(float degrees) =>
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Rotations.FromAngles(new(0, degrees, 0)));
}
