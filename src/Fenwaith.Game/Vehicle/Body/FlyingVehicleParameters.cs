namespace Fenwaith.Game;

/// <summary>The body of machines that fly. Their wreck falls out of the sky.</summary>
public sealed class FlyingVehicleParameters : RobotVehicleController
{
    private const float WreckMass = 10, WreckDrag = 0.5f, SecondsToFall = 10, Tumbling = 3000, KmhPerMetre = 3.6f;

    private float _lastSpeed;

    public override string TankClashColliderName => "FlyClashCollider";
    public override string TankCulledColliderName => "FlyCulledCollider";

    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        _lastSpeed = ParametersController?.speed ?? 0; // the drive stops before the wreck falls
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        if (rigidbody is not { } body) return;
        (body.Mass, body.Drag, body.TurnDrag, body.HasGravity, body.Frozen) = (WreckMass, WreckDrag, WreckDrag, true, Freeze.None);
        body.IsKinematic = false;
        body.Kick(Node.Forward * _lastSpeed / KmhPerMetre * WreckMass);
        body.Twist(MathUtils.RandomVector3(0, 1) * Tumbling);
        After(SecondsToFall, () => body.IsKinematic = true);
    }
}
