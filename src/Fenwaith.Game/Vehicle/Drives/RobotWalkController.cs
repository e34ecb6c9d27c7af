namespace Fenwaith.Game;

/// <summary>Walks by the keys W, A, S and D alone, without a vehicle or a battle: to try a model's legs in an empty scene.</summary>
public sealed class RobotWalkController : Component
{
    /// <summary>Metres above the ground, and the most that it rises or sinks in a frame.</summary>
    public const float HEIGHT = 0.2f, MAX_HEIGHT_DELTA = 1;

    private const float Deep = 2000;

    private Motions? animator;
    private float moveHorizontal, moveVertical;

    /// <summary>Only its sign moves the robot, which always walks at <see cref="MaxSpeed"/>; the number delays its stop.</summary>
    public float speed { get; set; }

    /// <summary>Of <see cref="speed"/>, a second.</summary>
    public float acceleration { get; set; }
    public float degrees_s { get; set; }

    /// <summary>Metres a second.</summary>
    public float MaxSpeed { get; set; }

    /// <summary>How far it leans with a slope: 0 stays upright, 100 stands at right angles to the ground.</summary>
    public float RotateToTerrain_perc { get; set; }

    public override void Created() => animator = Node.Get<Motions>();

    public override void Frame()
    {
        UpdateMoveFromKeys();
        SetAnimatorProperties();
        SetPositionOnTheGround();
        UpdateMove(moveVertical, moveHorizontal);
    }

    /// <summary>Another step for a robot with a body, in place of the frame's own: it is pushed along.</summary>
    public void UpdateMoveStyle1()
    {
        UpdateMoveFromKeys();
        SetAnimatorProperties();
        SetPositionOnTheGround();
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Turns.FromAngles(new(0, moveHorizontal, 0)));
        Node.Get<Body>()?.Push(new Vector3(moveHorizontal, 0, moveVertical) * speed);
    }

    /// <summary>For buttons on the screen, as the next one.</summary>
    public void UpdateMoveVertical(float move) => moveVertical = move;
    public void UpdateMoveHorizontal(float move) => moveHorizontal = move;

    private void UpdateMoveFromKeys()
    {
        Read(Key.W, 1, ref moveVertical);
        Read(Key.S, -1, ref moveVertical);
        Read(Key.A, -1, ref moveHorizontal);
        Read(Key.D, 1, ref moveHorizontal);

        static void Read(Key key, float value, ref float move)
        {
            if (Controls.WentDown(key)) move = value;
            if (Controls.WentUp(key)) move = 0;
        }
    }

    /// <summary>It turns only while it walks, and changes its direction in the middle of a step.</summary>
    private void SetAnimatorProperties()
    {
        if (speed == 0 && moveHorizontal != 0) speed = 1;
        if (speed * moveVertical < 0) speed = MathF.Sign(moveVertical);
        animator?.Set(WalkParameters.ANIMATOR_WALKING_PROPERTY, MathF.Sign(speed));
    }

    private void SetPositionOnTheGround()
    {
        if (!Rays.First(Node.Position, -Vector3.UnitY, Deep, Layers.Usual, out var ground)) return;
        Node.Position += Vector3.UnitY * Math.Clamp(HEIGHT - ground.Distance, -MAX_HEIGHT_DELTA, MAX_HEIGHT_DELTA);
        var share = RotateToTerrain_perc / 100;
        var up = ground.Normal * new Vector3(share, 1, share);
        Node.Rotation = Quaternion.Normalize(Turns.Between(Node.Up, up) * Node.Rotation);
    }

    private void UpdateMove(float accel, float steer)
    {
        var change = acceleration * Clock.Delta;
        if (accel != 0) speed = Math.Clamp(speed + MathF.Sign(accel) * change, -MaxSpeed, MaxSpeed);
        else speed -= Math.Clamp(speed, -change / 2, change / 2);
        Node.Position += MathF.Sign(speed) * MaxSpeed * Clock.Delta * Node.Forward;
        var turn = Clock.Delta * degrees_s * (speed < 0 ? -steer : steer);
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Turns.FromAngles(new(0, turn, 0)));
    }
}
