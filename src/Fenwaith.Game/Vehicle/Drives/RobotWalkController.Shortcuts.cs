namespace Fenwaith.Game;

// A shortcut to the momentum, and a way to move that no scene uses.
public sealed partial class RobotWalkController
{
    public float speed { get => Momentum; set => Momentum = value; }

    /// <summary>An alternative to <see cref="OnFrame"/> for a robot with a physics body, which is pushed instead of moved.</summary>
    public void UpdateMoveStyle1()
    {
        ReadKeys();
        ChooseDirection();
        SetPositionOnTheGround();
        Turn(_input.Steering);
        Node.Get<Body>()?.AddForce(new Vector3(_input.Steering, 0, _input.Throttle) * Momentum);
    }
}
