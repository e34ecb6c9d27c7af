namespace Fenwaith.Game;

/// <summary>The body of flying vehicles. Their wreck falls from the sky.</summary>
public sealed class FlyingVehicleParameters : RobotVehicleController
{
    private const float WreckMass = 10, WreckDrag = 0.5f, SecondsToFall = 10, Tumbling = 3000, KmhPerMetre = 3.6f;

    private float _lastSpeed;
    private bool _isFalling;

    public override string TankClashColliderName => "FlyClashCollider";
    public override string TankCulledColliderName => "FlyCulledCollider";

    public override void DestroyTank(Node enemyTankTransform, VehicleController enemyTankController, Node? shooterTank)
    {
        _lastSpeed = ParametersController?.speed ?? 0; // read first, because the call below stops the drive
        base.DestroyTank(enemyTankTransform, enemyTankController, shooterTank);
        if (isTankParalized && ParametersController is FlightParameters flight) AboveRemains = flight.HeightFromGround; // left no wreck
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
        if (IsDestroyed && !isTankParalized) FallUnlessFollowing(); // the client that simulated the fall may have left
    }

    /// <summary>Starts the fall, unless another client simulates it and this one only shows it.</summary>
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
