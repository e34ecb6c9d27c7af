namespace Fenwaith.Game;

/// <summary>
/// A route that a rocket can choose. All routes look the same, and only exist because clients send each other the index
/// of the chosen one.
/// </summary>
/// <param name="MinDistance">Shortest distance to the target for this route, in metres.</param>
public readonly partial record struct RocketRoute(float MinDistance = 30);

/// <summary>A rocket. It climbs, and then comes down on its moving target or, without a target, where it was aimed.</summary>
public sealed partial class RocketShell : Shell
{
    private float _turnSpeed; // in radians per second
    private Phase _phase;

    private enum Phase
    {
        Climbing,
        Homing, // turns towards its target or the aimed point
        Falling, // comes straight down, because without a target it has flown through an object
    }

    public float ClimbTurnSpeed { get; set; } = 10; // in degrees per second
    public float HomingTurnFactor { get; set; } = 3; // factor for the turning speed once the rocket has climbed

    /// <summary>Angle to the vertical at which the rocket's climb ends, in degrees.</summary>
    public float ClimbEndAngle { get; set; } = 10;

    public IReadOnlyList<RocketRoute> Routes { get; set; } = [];
    public int RouteIndex { get; private set; }
    public VehicleController? Target { get; private set; } // the vehicle that the rocket follows, if any
    public Emitter? Smoke { get; set; }
    public IReadOnlyList<Emitter> Flames { get; set; } = [];

    private bool HasLostTarget =>
        Target is { } target && (target.IsGone || target.IsDestroyed || target.Visibility.HasJustArrived);

    public override void Fire(VehicleController shooter, Node muzzle, float speed, Vector3 target, Weapon? weapon = null)
    {
        _phase = Phase.Climbing;
        _turnSpeed = float.DegreesToRadians(ClimbTurnSpeed);
        Target = null;
        RocketVisualController.Instance?.ApplyTo(this, shooter.Stats.RocketBand);
        base.Fire(shooter, muzzle, speed, target, weapon);
        // The rocket leaves the tube in a straight line.
        Node.Place(muzzle.Position + muzzle.Forward * (Length / 2), muzzle.Rotation);
    }

    /// <summary>Lets the rocket follow a vehicle, if there is one, and gives it its route.</summary>
    /// <param name="routeIndex">Index of the route, or null or a negative number to choose one.</param>
    /// <returns>Index of the route that the rocket takes.</returns>
    public int Guide(VehicleController? target, int? routeIndex = null)
    {
        Target = target;
        RouteIndex = routeIndex is { } index and >= 0 ? index : ChooseRoute();
        return RouteIndex;
    }

    /// <summary>Lets the rocket fly on to where its target was, because the target teleports.</summary>
    public void StopFollowing(VehicleController vehicle)
    {
        if (Target == vehicle) Target = null;
    }

    /// <summary>Chooses at random among the routes for which the target is far enough away.</summary>
    private int ChooseRoute()
    {
        var targetDistance = Vector3.Distance(Shooter!.Node.Position, TargetPoint);
        var (candidateCount, chosenRoute) = (0, 0);
        for (var i = 0; i < Routes.Count; i++)
        {
            if (Routes[i].MinDistance >= targetDistance) continue;
            candidateCount++;
            // Each further candidate is less likely to replace the chosen one, so that all have the same chance.
            if (Dice.NextInteger(0, candidateCount) == 0) chosenRoute = i;
        }
        return chosenRoute;
    }

    protected override Vector3 CalculateNextPosition()
    {
        if (HasLostTarget || _phase == Phase.Falling) return TurnTowards(-Vector3.UnitY);

        if (Target != null) TargetPoint = Target.LockPosition; // follows the moving target
        if (_phase == Phase.Homing) return TurnTowards(TargetPoint - Node.Position);

        // The rocket is still climbing.
        var nextPosition = TurnTowards(Vector3.UnitY);
        var hasClimbed = Rotations.DegreesBetween(Node.Forward, Vector3.UnitY) < ClimbEndAngle;
        if (hasClimbed)
        {
            _phase = Phase.Homing;
            _turnSpeed *= HomingTurnFactor;
        }
        return nextPosition;
    }

    /// <summary>Turns towards a direction, and returns the position at the end of this frame.</summary>
    private Vector3 TurnTowards(Vector3 targetDirection)
    {
        var newDirection = Rotations.RotateTowards(Node.Forward, targetDirection, _turnSpeed * Clock.Delta);
        Node.Rotation = Rotations.LookAlong(newDirection, Node.Up);
        return Node.Position + newDirection * (Speed * Clock.Delta);
    }

    protected override void OnPassingThroughObject()
    {
        if (Target == null) _phase = Phase.Falling;
    }

    protected override void End()
    {
        base.End();
        Smoke?.Stop();
        Node.Get<Speaker>()?.Stop();
    }

    /// <summary>Shows the effects of a hit. A rocket explodes on everything it hits, unless it ricochets.</summary>
    protected override void Show(ExplosionEnum explosionType, in Hit hit)
    {
        // The explosion would hide the effects of a hit on an object or a vehicle.
        var isHidden = explosionType is ExplosionEnum.CartridgeHitSceneObject or ExplosionEnum.CartridgeRobotHitPenetration;
        if (!isHidden) base.Show(explosionType, hit);
        if (explosionType != ExplosionEnum.CartridgeRobotHitRicochet) base.Show(ExplosionEnum.CartridgeRocketHit, hit);
    }
}
