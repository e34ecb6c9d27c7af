namespace Fenwaith.Game;

/// <summary>
/// A shell that flies straight ahead. In each frame, one ray covers the whole distance, so that the shell can't miss thin objects. Shells
/// come from a pool, to which they return by switching their node off.
/// </summary>
public partial class Shell : OptimBehaviour
{
    private Weapon? _weapon;
    private Vector3 _direction;
    private Flight _flight;
    private Speaker? _speaker;
    private double _poolReturnTime;
    private Vector3? _uncheckedMuzzle; // position of the muzzle, until the shell has been checked for hits inside the barrel

    private enum Flight
    {
        Live, // can hit something
        Demonstration, // flies through everything in the garage
        Ended, // has hit something, so that only its trail is left
    }

    /// <summary>The visible shell. It disappears when the shell hits something.</summary>
    public required ShellVisual Visual { get; init; }

    /// <summary>Length of the shell in metres. The position of its node is at the centre.</summary>
    public float Length { get; set; } = 10;

    public float MaxFlightSeconds { get; set; } = 3; // seconds until a shell that hits nothing disappears
    public float TrailSeconds { get; set; } = 0.8f; // seconds for which the trail stays after a hit

    protected VehicleController? Shooter { get; private set; }
    protected float Speed { get; private set; } // in metres per second
    protected Vector3 TargetPoint { get; set; } // the point at which the shell was aimed

    public override void OnCreated()
    {
        SetupOptimizations();
        _speaker = Node.Get<Speaker>();
    }

    /// <summary>Fires the shell at a point.</summary>
    /// <param name="weapon">The weapon, which determines the damage. A shell without it damages nothing.</param>
    public virtual void Fire(VehicleController shooter, Node muzzle, float speed, Vector3 target, Weapon? weapon = null)
    {
        var offset = target - muzzle.Position;
        // A target closer than the muzzle is behind the shell, which can't fly backwards.
        var isAhead = Vector3.Dot(offset, muzzle.Forward) > 0;
        Launch(shooter, muzzle, speed, isAhead ? Vector3.Normalize(offset) : muzzle.Forward);
        TargetPoint = target;
        _weapon = weapon;
    }

    /// <summary>Fires a shell that belongs to no player. It can be seen and heard, but doesn't damage vehicles.</summary>
    public void FireWithoutShooter(Node muzzle, float speed) => Launch(shooter: null, muzzle, speed, muzzle.Forward);

    /// <summary>Fires the shell for a demonstration in the garage, where it flies through everything.</summary>
    public void FireInGarage(Node muzzle, float speed)
    {
        FireWithoutShooter(muzzle, speed);
        _flight = Flight.Demonstration;
    }

    /// <summary>Starts the flight. This also resets the shell, because pooled shells have been used before.</summary>
    private void Launch(VehicleController? shooter, Node muzzle, float speed, Vector3 direction)
    {
        Shooter = shooter;
        Speed = speed;
        _weapon = null;
        _flight = Flight.Live;
        _direction = direction;
        _uncheckedMuzzle = muzzle.Position;

        // Places the tail of the shell at the muzzle, because the first check for hits starts there.
        Node.Place(muzzle.Position + direction * (Length / 2), Rotations.LookAlong(direction, Vector3.UnitY));
        Visual.Show(isEnemy: shooter is { IsEnemy: true });
        Visual.Update(Node, Length / 2);
        Node.IsOn = true;
        ReturnToPoolAfter(MaxFlightSeconds);
    }

    public void PlaySound()
    {
        if (_speaker == null) return;
        _speaker.Pitch = Dice.NextFloat(0.92f, 1.08f);
        _speaker.Play();
    }

    public override void OnFrame()
    {
        if (Clock.Now >= _poolReturnTime)
        {
            Node.IsOn = false;
            return;
        }
        if (_flight == Flight.Ended) return;
        if (Shooter is { IsGone: true }) (Shooter, _weapon) = (null, null); // the shooter has left

        var nextPosition = CalculateNextPosition();
        Visual.Update(Node, Speed * Clock.Delta);
        if (_flight == Flight.Demonstration || CheckForHit(nextPosition) is not { } hit)
        {
            Node.Position = nextPosition;
            return;
        }

        HandleHit(hit);
        Node.Position = hit.Point;
        End();
    }

    protected virtual Vector3 CalculateNextPosition() => Node.Position + _direction * (Speed * Clock.Delta);

    protected virtual void End()
    {
        _flight = Flight.Ended;
        Visual.Hide();
        ReturnToPoolAfter(TrailSeconds);
    }

    private void ReturnToPoolAfter(float seconds) => _poolReturnTime = Clock.Now + seconds;

    /// <summary>Checks the way from the shell's tail to its next position and, for a new shell, the inside of the barrel.</summary>
    private Hit? CheckForHit(Vector3 nextPosition)
    {
        if (_uncheckedMuzzle is { } muzzle)
        {
            _uncheckedMuzzle = null;
            if (FindHitInBarrel(muzzle) is { } hit) return hit;
        }

        var movement = nextPosition - Node.Position;
        var distance = movement.Length();
        if (distance == 0) return null; // nothing moves while the game is paused
        var direction = movement / distance;
        var tail = Node.Position - direction * (Length / 2);
        return CastRay(tail, direction, distance + Length);
    }

    /// <summary>Checks the way to the muzzle, because a gun can reach into a close vehicle or through a thin wall.</summary>
    private Hit? FindHitInBarrel(Vector3 muzzle)
    {
        if (Shooter?.Node is not { } shooter) return null;
        var start = shooter.ToWorld(new(0, shooter.ToLocal(muzzle).Y, 0)); // the vehicle's axis, as high as the muzzle
        var path = muzzle - start;
        return path == default ? null : CastRay(start, Vector3.Normalize(path), path.Length());
    }

    /// <summary>Finds the closest object that the shell hits. The shooter and objects that let projectiles pass don't count.</summary>
    private Hit? CastRay(Vector3 start, Vector3 direction, float length)
    {
        foreach (var hit in Rays.RaycastAll(start, direction, length, GameLayers.ShellMask)) // from near to far
        {
            if (Shooter?.Contains(hit.Collider.Node) == true) continue;
            if (GameLayers.IsIgnoredByShells(hit.Collider.Node)) OnPassingThroughObject();
            else return hit;
        }
        return null;
    }

    /// <summary>Called when the shell flies through an object that lets projectiles pass.</summary>
    protected virtual void OnPassingThroughObject() { }

    private void HandleHit(in Hit hit)
    {
        var battle = GameManager.Instance;
        var target = battle?.Vehicles.FindByPart(hit.Collider.Node);
        var impact = new ShellImpact(hit, Node.Forward, Shooter, _weapon, target);
        if (impact.Apply(battle?.Damage) is { } effect) Show(effect.Type, effect.Place);
        impact.NotifyTarget();
    }

    protected virtual void Show(ExplosionEnum explosionType, in Hit hit) =>
        ExplosionManager.Instance?.ShowHitEffect(explosionType, hit);
}
