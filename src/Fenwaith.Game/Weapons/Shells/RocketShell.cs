namespace Fenwaith.Game;

/// <summary>
/// One of the routes that a rocket can choose. The index of the route is sent to other clients, but all routes look the same.
/// </summary>
/// <param name="minDistanc">Shortest distance to the target for this route, in metres.</param>
public readonly record struct RocketRoute(float minDistanc = 30);

/// <summary>
/// A rocket. It climbs, then turns and comes down on its target, even if the target moves. Without a target, it comes down where it was
/// aimed.
/// </summary>
public sealed class RocketShell : Shell
{
    /// <summary>Turning speed in radians per second.</summary>
    private float _turnSpeed;
    private Phase _phase;

    private enum Phase { Climbing, Homing, Falling }

    /// <summary>Turning speed in degrees per second.</summary>
    public float angleOfRotation { get; set; } = 10;

    /// <summary>Factor for the turning speed once the rocket has climbed.</summary>
    public float multipleAgleOfRotation { get; set; } = 3;

    /// <summary>Angle to the vertical at which the rocket's climb ends, in degrees.</summary>
    public float limitAngle { get; set; } = 10;

    public IReadOnlyList<RocketRoute> routes { get; set; } = [];
    public int ActualRoute { get; private set; }
    public VehicleController? targetVehicle { get; private set; }

    /// <summary>The smoke trail.</summary>
    public Emitter? rocketSmoke { get; set; }

    /// <summary>The flames at the tail.</summary>
    public IReadOnlyList<Emitter> rocketFlares { get; set; } = [];

    public override void Setup(VehicleController shooter, Node muzzle, float speed, Vector3 target, Weapon? weapon = null)
    {
        Reset(shooter.Stats.RocketBand);
        base.Setup(shooter, muzzle, speed, target, weapon);
        // The rocket leaves the tube in a straight line.
        Node.Place(muzzle.Position + muzzle.Forward * (MeshLength / 2), muzzle.Rotation);
    }

    /// <summary>Lets the rocket follow a vehicle, if there is one, and gives it its route.</summary>
    /// <param name="routeIndex">Index of the route, or null to choose one.</param>
    /// <returns>Index of the route that the rocket takes.</returns>
    public int Guide(VehicleController? target, int? routeIndex = null)
    {
        targetVehicle = target;
        ActualRoute = routeIndex is { } index and >= 0 ? index : ChooseRoute();
        return ActualRoute;
    }

    /// <summary>
    /// Called when a vehicle teleports. A rocket that was following it flies on to the position that the vehicle has left.
    /// </summary>
    public void VehicleLoss(VehicleController vehicle)
    {
        if (targetVehicle == vehicle) targetVehicle = null;
    }

    /// <summary>Resets the pooled rocket, and gives it the colours of the shooter's rocket level.</summary>
    private void Reset(int level)
    {
        _turnSpeed = float.DegreesToRadians(angleOfRotation);
        _phase = Phase.Climbing;
        targetVehicle = null;
        if (RocketVisualController.Instance is not { } visuals) return;
        if (rocketSmoke != null && visuals.GetSmokeMaterial(level) is { } smoke)
        {
            rocketSmoke.StartColor = smoke.Color.Fade(rocketSmoke.StartColor.A);
            rocketSmoke.EndColor = smoke.Color.Fade(0);
        }
        if (visuals.GetFlareMaterial(level) is not { } flare) return;
        foreach (var emitter in rocketFlares) emitter.StartColor = flare.Color;
    }

    /// <summary>Chooses at random among the routes for which the target is far enough away.</summary>
    private int ChooseRoute()
    {
        var (candidateCount, chosenRoute) = (0, 0);
        for (var i = 0; i < routes.Count; i++)
            if (routes[i].minDistanc < TargetDistance && Dice.NextInteger(0, ++candidateCount) == 0) chosenRoute = i;
        return chosenRoute;
    }

    protected override Vector3 CalculateNextPosition()
    {
        if (targetVehicle.OrNull() is { IsDestroyed: false, Visibility.HasJustTeleported: false } target) TargetPoint = target.LockPosition;
        else if (targetVehicle != null) return TurnTowards(-Vector3.UnitY); // the target was destroyed or has just teleported
        if (_phase == Phase.Falling) return TurnTowards(-Vector3.UnitY);
        if (_phase == Phase.Homing) return TurnTowards(TargetPoint - Node.Position);
        var nextPosition = TurnTowards(Vector3.UnitY);
        if (Rotations.DegreesBetween(Node.Forward, Vector3.UnitY) < limitAngle)
        {
            _phase = Phase.Homing;
            _turnSpeed *= multipleAgleOfRotation;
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

    protected override void OnPassedThrough()
    {
        if (targetVehicle == null) _phase = Phase.Falling;
    }

    protected override void DisableShell()
    {
        base.DisableShell();
        rocketSmoke?.Stop();
        Node.Get<Speaker>()?.Stop();
    }

    /// <summary>Shows the effects of a hit. A rocket explodes on everything it hits, unless it ricochets.</summary>
    protected override void Show(ExplosionEnum explosionType, in Hit hit)
    {
        var isHiddenByExplosion = explosionType is ExplosionEnum.CartridgeHitSceneObject or ExplosionEnum.CartridgeRobotHitPenetration;
        if (!isHiddenByExplosion) base.Show(explosionType, hit);
        if (explosionType != ExplosionEnum.CartridgeRobotHitRicochet) base.Show(ExplosionEnum.CartridgeRocketHit, hit);
    }
}
