namespace Fenwaith.Game;

/// <summary>
/// Test component that lets a model with legs walk in an empty scene, without a vehicle or a battle. It is controlled with the keys W, A, S
/// and D.
/// </summary>
public sealed class RobotWalkController : Component
{
    /// <summary>Height of the robot above the ground, in metres.</summary>
    public const float HEIGHT = 0.2f;

    /// <summary>Largest distance by which the robot can rise or sink in one frame, in metres.</summary>
    public const float MAX_HEIGHT_DELTA = 1;

    private const float GroundRayLength = 2000;

    private Animator? animator;
    private float moveHorizontal, moveVertical;

    /// <summary>
    /// Momentum of the robot. Its sign is the walking direction. The robot always walks at <see cref="MaxSpeed"/>, but takes longer to stop
    /// if this value is high.
    /// </summary>
    public float speed { get; set; }

    /// <summary>Change of <see cref="speed"/> per second.</summary>
    public float acceleration { get; set; }
    public float degrees_s { get; set; }

    /// <summary>Walking speed in metres per second.</summary>
    public float MaxSpeed { get; set; }

    /// <summary>
    /// How far the robot leans with a slope, in percent. At 0 it stays upright, at 100 it is perpendicular to the ground.
    /// </summary>
    public float RotateToTerrain_perc { get; set; }

    public override void OnCreated() => animator = Node.Get<Animator>();

    public override void OnFrame()
    {
        UpdateMoveFromKeys();
        SetAnimatorProperties();
        SetPositionOnTheGround();
        UpdateMove(moveVertical, moveHorizontal);
    }

    /// <summary>An alternative to <see cref="OnFrame"/> for a robot with a physics body, which is pushed instead of moved.</summary>
    public void UpdateMoveStyle1()
    {
        UpdateMoveFromKeys();
        SetAnimatorProperties();
        SetPositionOnTheGround();
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Rotations.FromAngles(new(0, moveHorizontal, 0)));
        Node.Get<Body>()?.AddForce(new Vector3(moveHorizontal, 0, moveVertical) * speed);
    }

    /// <summary>Starts or stops walking: 1 is forwards, -1 backwards, 0 stops. Called by buttons on the screen.</summary>
    public void UpdateMoveVertical(float move) => moveVertical = move;

    /// <summary>Starts or stops turning: 1 is to the right, -1 to the left, 0 stops. Called by buttons on the screen.</summary>
    public void UpdateMoveHorizontal(float move) => moveHorizontal = move;

    private void UpdateMoveFromKeys()
    {
        ReadKey(Key.W, 1, ref moveVertical);
        ReadKey(Key.S, -1, ref moveVertical);
        ReadKey(Key.A, -1, ref moveHorizontal);
        ReadKey(Key.D, 1, ref moveHorizontal);

        static void ReadKey(Key key, float direction, ref float move)
        {
            if (Controls.WentDown(key)) move = direction;
            if (Controls.WentUp(key)) move = 0;
        }
    }

    /// <summary>
    /// Sets the walking animation. The robot can't turn on the spot, so it starts to walk in order to turn. It reverses its direction at
    /// once, without slowing down first.
    /// </summary>
    private void SetAnimatorProperties()
    {
        if (speed == 0 && moveHorizontal != 0) speed = 1;
        if (speed * moveVertical < 0) speed = MathF.Sign(moveVertical);
        animator?.Set(WalkParameters.ANIMATOR_WALKING_PROPERTY, MathF.Sign(speed));
    }

    private void SetPositionOnTheGround()
    {
        if (!Rays.Raycast(Node.Position, -Vector3.UnitY, GroundRayLength, Layers.DefaultMask, out var ground)) return;
        Node.Position += Vector3.UnitY * Math.Clamp(HEIGHT - ground.Distance, -MAX_HEIGHT_DELTA, MAX_HEIGHT_DELTA);
        var leanFraction = RotateToTerrain_perc / 100;
        var up = ground.Normal * new Vector3(leanFraction, 1, leanFraction);
        Node.Rotation = Quaternion.Normalize(Rotations.FromTo(Node.Up, up) * Node.Rotation);
    }

    private void UpdateMove(float accel, float steer)
    {
        var speedChange = acceleration * Clock.Delta;
        if (accel != 0) speed = Math.Clamp(speed + MathF.Sign(accel) * speedChange, -MaxSpeed, MaxSpeed);
        else speed -= Math.Clamp(speed, -speedChange / 2, speedChange / 2);
        Node.Position += MathF.Sign(speed) * MaxSpeed * Clock.Delta * Node.Forward;
        var yawChange = Clock.Delta * degrees_s * (speed < 0 ? -steer : steer);
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Rotations.FromAngles(new(0, yawChange, 0)));
    }
}
