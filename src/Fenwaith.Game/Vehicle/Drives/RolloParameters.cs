namespace Fenwaith.Game;

/// <summary>The drive of a robot that rolls on a ball. The robot stands on a single point, and leans with the ground around it.</summary>
public sealed class RolloParameters : DriveParameters
{
    private const float MaxNormalChange = 10; // in degrees

    public RolloParameters() => Suspension.MaxNormalChange = MaxNormalChange;

    public override void OnTouched(in Contact contact) => HandleCollision(contact, recoilImpulse: 0);

    protected override IGroundSensor CreateGroundSensor() => new BallSensor(Ground, Node);
}
