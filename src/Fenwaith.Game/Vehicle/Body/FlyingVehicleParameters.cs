namespace Fenwaith.Game;

/// <summary>A flying vehicle. Its wreck falls to the ground.</summary>
public sealed class FlyingVehicleParameters : RobotVehicleController
{
    private const float WreckMass = 10, WreckDrag = 0.5f, FallSeconds = 10, TumbleTorque = 3000, KmhPerMetrePerSecond = 3.6f;

    private float _lastSpeed;
    private bool _isFalling;

    public override VehicleNodeNames NodeNames => VehicleNodeNames.Flyer;

    public override void Explode(Node? shooter = null)
    {
        _lastSpeed = Drive?.Speed ?? 0; // must be read before the base method stops the drive
        base.Explode(shooter);
        if (Wreck.IsAtRest && Drive is FlightParameters flight)
            Wreck.ExplosionHeight = flight.HoverHeight; // the vehicle exploded without leaving a wreck
    }

    protected override void LeaveWreck()
    {
        base.LeaveWreck();
        Wreck.MarkAsFalling();
        TryStartFall();
        RunAfter(FallSeconds, Wreck.Freeze);
    }

    protected override void FixedUpdateOddFrame()
    {
        base.FixedUpdateOddFrame();
        // The client that should have simulated the fall may have left.
        if (IsDestroyed && !Wreck.IsAtRest) TryStartFall();
    }

    /// <summary>Starts the fall, unless another client simulates it.</summary>
    private void TryStartFall()
    {
        if (_isFalling || rigidbody is not { } body || Network is { IsSimulatedElsewhere: true }) return;
        _isFalling = true;
        body.Mass = WreckMass;
        body.Drag = WreckDrag;
        body.AngularDrag = WreckDrag;
        body.HasGravity = true;
        body.Frozen = FrozenMotion.None;
        body.IsKinematic = false;
        body.IsInterpolated = true;
        body.AddImpulse(Node.Forward * _lastSpeed / KmhPerMetrePerSecond * WreckMass);
        body.AddTorque(Dice.NextVector3(0, 1) * TumbleTorque);
    }
}
