namespace Fenwaith.Game;

/// <summary>
/// A shell that flies straight ahead. In each frame, one ray covers the whole distance, so that the shell can't miss thin objects.
/// </summary>
public class Shell : OptimBehaviour
{
    private Weapon? _weapon;
    private Vector3 _direction;
    private Flight _flight;
    private Vector3? _muzzlePosition;
    private Speaker? _speaker;
    private double _endTime;

    /// <summary>
    /// Whether the shell flies and can hit something, flies through everything in the garage, or has hit something, so that only its trail
    /// is left.
    /// </summary>
    private enum Flight { Live, Demonstration, Ended }

    /// <summary>The visible shell. It disappears when the shell hits something.</summary>
    public required ShellVisual Visual { get; init; }

    /// <summary>Length of the shell in metres. The position of its node is at the centre.</summary>
    public float MeshLength { get; set; } = 10;

    /// <summary>Seconds until a shell that hits nothing disappears.</summary>
    public float TimeToDestroyLostProjectile { get; set; } = 3;

    /// <summary>Seconds for which the trail stays after a hit.</summary>
    public float timeToDestroyTrail { get; set; } = 0.8f;

    protected VehicleController? Shooter { get; private set; }

    /// <summary>Speed of the shell, in metres per second.</summary>
    protected float Speed { get; private set; }
    protected Vector3 TargetPoint { get; set; }

    /// <summary>Distance from the shooter to the point that the shooter aimed at, in metres.</summary>
    protected float TargetDistance { get; private set; }

    public override void OnCreated()
    {
        SetupOptimizations();
        _speaker = Node.Get<Speaker>();
    }

    /// <summary>Fires the shell at a point.</summary>
    /// <param name="weapon">The weapon, which determines the damage. A shell without it damages nothing.</param>
    public virtual void Setup(VehicleController shooter, Node muzzle, float speed, Vector3 target, Weapon? weapon = null)
    {
        var offset = target - muzzle.Position;
        // A target closer than the muzzle is behind the shell, which can't fly backwards.
        var isAhead = Vector3.Dot(offset, muzzle.Forward) > 0;
        Launch(shooter, muzzle, speed, isAhead ? Vector3.Normalize(offset) : muzzle.Forward);
        TargetPoint = target;
        TargetDistance = Vector3.Distance(shooter.Node.Position, target);
        _weapon = weapon;
    }

    /// <summary>Fires a shell that belongs to no player. It can be seen and heard, but doesn't damage vehicles.</summary>
    public void Setup(Node muzzle, float speed) => Launch(shooter: null, muzzle, speed, muzzle.Forward);

    /// <summary>Fires the shell for a demonstration in the garage, where it flies through everything.</summary>
    public void SetupAsTestMode(Node muzzle, float speed)
    {
        Launch(shooter: null, muzzle, speed, muzzle.Forward);
        _flight = Flight.Demonstration;
    }

    /// <summary>Fires the shell. Its whole state is reset, because pooled shells have been used before.</summary>
    private void Launch(VehicleController? shooter, Node muzzle, float metresPerSecond, Vector3 flightDirection)
    {
        Shooter = shooter;
        _weapon = null;
        _flight = Flight.Live;
        Speed = metresPerSecond;
        _direction = flightDirection;
        _muzzlePosition = muzzle.Position;
        // Places the tail of the shell at the muzzle, because the first check for hits starts there.
        Node.Place(muzzle.Position + flightDirection * (MeshLength / 2), Rotations.LookAlong(flightDirection, Vector3.UnitY));
        Visual.Show(isEnemy: shooter is { IsEnemy: true });
        Visual.Update(Node, MeshLength / 2);
        Node.IsOn = true;
        DisableFromSec(TimeToDestroyLostProjectile);
    }

    public void PlaySound()
    {
        if (_speaker == null) return;
        _speaker.Pitch = Dice.NextFloat(0.92f, 1.08f);
        _speaker.Play();
    }

    public override void OnFrame()
    {
        if (Clock.Now >= _endTime)
        {
            Node.IsOn = false;
            return;
        }
        if (_flight == Flight.Ended) return;
        if (Shooter is { IsGone: true }) (Shooter, _weapon) = (null, null); // the shooter has left
        var nextPosition = CalculateNextPosition();
        Visual.Update(Node, Speed * Clock.Delta);
        if (_flight == Flight.Live && (FindHitBeforeMuzzle() ?? FindHitOnPathTo(nextPosition)) is { } hit)
        {
            HandleHit(hit);
            Node.Position = hit.Point;
            DisableShell();
        }
        else Node.Position = nextPosition;
    }

    protected virtual Vector3 CalculateNextPosition() => Node.Position + _direction * (Speed * Clock.Delta);

    /// <summary>
    /// Checks the line from the shooter's centre to the muzzle. Without this, a gun that reaches into a close vehicle or through a thin
    /// wall would miss it.
    /// </summary>
    private Hit? FindHitBeforeMuzzle()
    {
        if (_muzzlePosition is not { } muzzle) return null;
        _muzzlePosition = null;
        if (Shooter?.Node is not { } shooter) return null;
        var centre = shooter.ToWorld(new(0, shooter.ToLocal(muzzle).Y, 0));
        var path = muzzle - centre;
        return path == default ? null : FindHit(centre, Vector3.Normalize(path), path.Length());
    }

    private Hit? FindHitOnPathTo(Vector3 nextPosition)
    {
        var movement = nextPosition - Node.Position;
        var length = movement.Length();
        if (length == 0) return null; // nothing moves while the game is paused
        movement /= length;
        return FindHit(Node.Position - movement * (MeshLength / 2), movement, length + MeshLength);
    }

    /// <summary>Finds the closest object that the shell hits. The shooter and objects that let projectiles pass don't count.</summary>
    private Hit? FindHit(Vector3 start, Vector3 rayDirection, float length)
    {
        foreach (var hit in Rays.RaycastAll(start, rayDirection, length, GameLayerUtils.GetShellRaycastLayerMask()))
        {
            if (Shooter?.IsItMyChild(hit.Collider.Node) == true) continue;
            if (GameLayerUtils.IsIgnoreProjectileLayer(hit.Collider.Node)) OnPassedThrough();
            else return hit;
        }
        return null;
    }

    /// <summary>Called when the shell flies through an object that lets projectiles pass.</summary>
    protected virtual void OnPassedThrough() { }

    protected virtual void DisableShell()
    {
        _flight = Flight.Ended;
        Visual.Hide();
        DisableFromSec(timeToDestroyTrail);
    }

    /// <summary>Returns the shell to its pool after a delay.</summary>
    public void DisableFromSec(float delaySeconds) => _endTime = Clock.Now + delaySeconds;

    private void HandleHit(in Hit hit)
    {
        var battle = GameManager.Instance;
        var target = battle?.Vehicles.FindByPart(hit.Collider.Node);
        var impact = new ShellImpact(hit, Node.Forward, Shooter, _weapon, target);
        if (impact.Apply(battle?.Damage, out var effectHit) is { } effect) Show(effect, effectHit);
        impact.NotifyTarget();
    }

    protected virtual void Show(ExplosionEnum explosionType, in Hit hit) =>
        ExplosionManager.Instance?.CreatePooledExplosion(explosionType, hit);
}
