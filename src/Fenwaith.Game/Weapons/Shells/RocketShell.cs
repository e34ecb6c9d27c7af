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
    private float radianToRotation;
    private bool IsShellUp, IsShellToDestroy;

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

    public override void Setup(VehicleController tankController, Node gunBarrel, float speed, Vector3 toTarget, int indexRoute = -1)
    {
        ActivateShell(tankController.RocketLevel);
        base.Setup(tankController, gunBarrel, speed, toTarget, indexRoute);
        // The rocket leaves the tube in a straight line.
        Node.Place(gunBarrel.Position + gunBarrel.Forward * (MeshLength / 2), gunBarrel.Rotation);
        ActualRoute = indexRoute >= 0 ? indexRoute : ChooseRoute();
    }

    public override void Setup(VehicleController tankController, Node gunBarrel, float speed,
        VehicleController targetVhc, int indexRoute = -1)
    {
        base.Setup(tankController, gunBarrel, speed, targetVhc, indexRoute);
        targetVehicle = targetVhc;
    }

    /// <summary>Called when a vehicle teleports. A rocket that was following it flies on to its previous position.</summary>
    public void VehicleLoss(VehicleController vhc)
    {
        if (targetVehicle == vhc) targetVehicle = null;
    }

    /// <summary>Resets the pooled rocket, and gives it the colours of the shooter's rocket level.</summary>
    private void ActivateShell(int level)
    {
        radianToRotation = float.DegreesToRadians(angleOfRotation);
        IsShellUp = false;
        IsShellToDestroy = false;
        targetVehicle = null;
        if (RocketVisualController.Instance is not { } looks) return;
        if (rocketSmoke != null && looks.GetSmoke(level) is { } smoke)
        {
            rocketSmoke.StartColor = smoke.Color.Fade(rocketSmoke.StartColor.A);
            rocketSmoke.EndColor = smoke.Color.Fade(0);
        }
        if (looks.GetFlare(level) is not { } flare) return;
        foreach (var fire in rocketFlares) fire.StartColor = flare.Color;
    }

    /// <summary>Chooses at random among the routes for which the target is far enough away.</summary>
    private int ChooseRoute()
    {
        var (count, chosen) = (0, 0);
        for (var i = 0; i < routes.Count; i++)
            if (routes[i].minDistanc < targetDistanc && Dice.NextInteger(0, ++count) == 0) chosen = i;
        return chosen;
    }

    protected override Vector3 CalculateNextPosition()
    {
        if (targetVehicle.OrNull() is { IsDestroyed: false, IsStopCulling: false } target) targetPoint = target.LockPosition;
        else if (targetVehicle != null) return TurnTowards(-Vector3.UnitY); // the target was destroyed or has just teleported
        if (IsShellToDestroy) return TurnTowards(-Vector3.UnitY);
        if (IsShellUp) return TurnTowards(targetPoint - Node.Position);
        var next = TurnTowards(Vector3.UnitY);
        IsShellUp = Rotations.DegreesBetween(Node.Forward, Vector3.UnitY) < limitAngle;
        if (IsShellUp) radianToRotation *= multipleAgleOfRotation;
        return next;
    }

    /// <summary>Turns towards a direction, and returns the position at the end of this frame.</summary>
    private Vector3 TurnTowards(Vector3 towards)
    {
        var ahead = Rotations.RotateTowards(Node.Forward, towards, radianToRotation * Clock.Delta);
        Node.Rotation = Rotations.LookAlong(ahead, Node.Up);
        return Node.Position + ahead * (speed * Clock.Delta);
    }

    protected override void OnPassedThrough()
    {
        if (targetVehicle == null) IsShellToDestroy = true;
    }

    protected override void DisableShell()
    {
        base.DisableShell();
        rocketSmoke?.Stop();
        Node.Get<Speaker>()?.Stop();
    }

    /// <summary>Shows the effects of a hit. A rocket explodes on everything it hits, unless it ricochets.</summary>
    protected override void Show(ExplosionEnum kind, in Hit hit)
    {
        var isCovered = kind is ExplosionEnum.CartridgeHitSceneObject or ExplosionEnum.CartridgeRobotHitPenetration;
        if (!isCovered) base.Show(kind, hit);
        if (kind != ExplosionEnum.CartridgeRobotHitRicochet) base.Show(ExplosionEnum.CartridgeRocketHit, hit);
    }
}
