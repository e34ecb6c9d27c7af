namespace Fenwaith.Game;

/// <summary>The body of machines that fly. Their wreck falls out of the sky.</summary>
public sealed class FlyingVehicleParameters : RobotVehicleController
{
    private const float WreckMass = 10, WreckDrag = 0.5f, SecondsToFall = 10, Tumbling = 3000, KmhPerMetre = 3.6f;

    private float _lastSpeed;
    private bool _isFalling;

    public override string TankClashColliderName => "FlyClashCollider";
    public override string TankCulledColliderName => "FlyCulledCollider";

    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        _lastSpeed = ParametersController?.speed ?? 0; // the drive stops before the wreck falls
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
        if (isTankParalized && ParametersController is FlightParameters flight) AboveRemains = flight.HeightFromGround; // it has burst
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        isTankParalized = false;
        FallUnlessFollowing();
        After(SecondsToFall, ComeToRest);
    }

    protected override void FixedUpdateOddFrame()
    {
        base.FixedUpdateOddFrame();
        if (IsDestroyed && !isTankParalized) FallUnlessFollowing(); // whoever let it fall may leave before it is down
    }

    /// <summary>One machine lets it fall, and the others see it there.</summary>
    private void FallUnlessFollowing()
    {
        if (_isFalling || rigidbody is not { } body || tankNetwork is { IsMovedElsewhere: true }) return;
        _isFalling = true;
        body.Mass = WreckMass;
        body.Drag = WreckDrag;
        body.TurnDrag = WreckDrag;
        body.HasGravity = true;
        body.Frozen = Freeze.None;
        body.IsKinematic = false;
        body.IsSmooth = true;
        body.Kick(Node.Forward * _lastSpeed / KmhPerMetre * WreckMass);
        body.Twist(MathUtils.RandomVector3(0, 1) * Tumbling);
    }
}
