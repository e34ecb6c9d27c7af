namespace Fenwaith.Game;

/// <summary>One of the ways among which a rocket chooses. Others are told its number, but all fly alike.</summary>
/// <param name="minDistanc">Metres that the target has to be away.</param>
public readonly record struct RocketRoute(float minDistanc = 30);

/// <summary>
/// A rocket: it climbs, turns over and comes down on its target, wherever that goes. Without one it comes down where it aimed.
/// </summary>
public sealed class RocketShell : Shell
{
    private float radianToRotation;
    private bool IsShellUp, IsShellToDestroy;

    /// <summary>Degrees a second, the factor on it once the climb has ended, and how many degrees from straight up that is.</summary>
    public float angleOfRotation { get; set; } = 10;
    public float multipleAgleOfRotation { get; set; } = 3;
    public float limitAngle { get; set; } = 10;

    public IReadOnlyList<RocketRoute> routes { get; set; } = [];
    public int ActualRoute { get; private set; }
    public VehicleController? targetVehicle { get; private set; }

    /// <summary>The smoke trail, and the fire at the tail.</summary>
    public Emitter? rocketSmoke { get; set; }
    public IReadOnlyList<Emitter> rocketFlares { get; set; } = [];

    public override void Setup(VehicleController tankController, Node gunBarrel, float speed, Vector3 toTarget, int indexRoute = -1)
    {
        ActivateShell(tankController.RocketLevel);
        base.Setup(tankController, gunBarrel, speed, toTarget, indexRoute);
        // It leaves its tube straight.
        Node.Place(gunBarrel.Position + gunBarrel.Forward * (MeshLength / 2), gunBarrel.Rotation);
        ActualRoute = indexRoute >= 0 ? indexRoute : ChooseRoute();
    }

    public override void Setup(VehicleController tankController, Node gunBarrel, float speed,
        VehicleController targetVhc, int indexRoute = -1)
    {
        base.Setup(tankController, gunBarrel, speed, targetVhc, indexRoute);
        targetVehicle = targetVhc;
    }

    /// <summary>The vehicle jumps to another place; the rocket goes on to where it was.</summary>
    public void VehicleLoss(VehicleController vhc)
    {
        if (targetVehicle == vhc) targetVehicle = null;
    }

    /// <summary>Forgets the last flight and puts on the colours of the shooter's level.</summary>
    private void ActivateShell(int level)
    {
        radianToRotation = float.DegreesToRadians(angleOfRotation);
        IsShellUp = false;
        IsShellToDestroy = false;
        targetVehicle = null;
        if (RocketVisualController.Instance is not { } looks) return;
        if (rocketSmoke != null && looks.Smoke(level) is { } smoke)
        {
            rocketSmoke.StartColor = smoke.Color.Fade(rocketSmoke.StartColor.A);
            rocketSmoke.EndColor = smoke.Color.Fade(0);
        }
        if (looks.Flare(level) is not { } flare) return;
        foreach (var fire in rocketFlares) fire.StartColor = flare.Color;
    }

    /// <summary>By chance: each one for which the target is far enough away is as likely as the others.</summary>
    private int ChooseRoute()
    {
        var (count, chosen) = (0, 0);
        for (var i = 0; i < routes.Count; i++)
            if (routes[i].minDistanc < targetDistanc && Dice.Whole(0, ++count) == 0) chosen = i;
        return chosen;
    }

    protected override Vector3 CalculateNextPosition()
    {
        if (targetVehicle.OrNone() is { IsDestroyed: false, IsStopCulling: false } target) targetPoint = target.LockPosition;
        else if (targetVehicle != null) return Turn(-Vector3.UnitY); // what it followed is gone
        if (IsShellToDestroy) return Turn(-Vector3.UnitY);
        if (IsShellUp) return Turn(targetPoint - Node.Position);
        var next = Turn(Vector3.UnitY);
        IsShellUp = Turns.Degrees(Node.Forward, Vector3.UnitY) < limitAngle;
        if (IsShellUp) radianToRotation *= multipleAgleOfRotation;
        return next;
    }

    /// <summary>Turns towards a direction and says where that leads in this frame.</summary>
    private Vector3 Turn(Vector3 towards)
    {
        var ahead = Turns.Towards(Node.Forward, towards, radianToRotation * Clock.Delta);
        Node.Rotation = Turns.Looking(ahead, Node.Up);
        return Node.Position + ahead * (speed * Clock.Delta);
    }

    protected override void PassedThrough()
    {
        if (targetVehicle == null) IsShellToDestroy = true;
    }

    protected override void DisableShell()
    {
        base.DisableShell();
        rocketSmoke?.Stop();
        Node.Get<Speaker>()?.Stop();
    }

    /// <summary>It bursts on whatever it strikes, unless it glances off.</summary>
    protected override void Show(ExplosionEnum kind, in Hit hit)
    {
        var isCovered = kind is ExplosionEnum.CartridgeHitSceneObject or ExplosionEnum.CartridgeRobotHitPenetration;
        if (!isCovered) base.Show(kind, hit);
        if (kind != ExplosionEnum.CartridgeRobotHitRicochet) base.Show(ExplosionEnum.CartridgeRocketHit, hit);
    }
}
