namespace Fenwaith.Game;

/// <summary>
/// An explosion that pushes loose objects away. Emitters and sounds on its node start when the node is switched on. Explosions are either
/// taken from a pool, or created from a template for a single use.
/// </summary>
public sealed partial class Explosion : Component
{
    private const float MinPitch = 0.85f, MaxPitch = 1.15f; // random pitch of the sound, as a factor

    private static readonly List<Collider> _nearbyColliders = []; // only used within PushBodies; static to avoid garbage

    private readonly List<Body> _pushedBodies = [];
    private int _stepsUntilRotation;
    private Speaker? _speaker;
    private double? _poolReturnTime; // null for an explosion that doesn't come from a pool

    public float Radius { get; set; } = 6; // in metres

    /// <summary>Force at the centre of the explosion in newtons, applied for one physics step.</summary>
    public float Force { get; set; } = 600000;

    /// <summary>How far below the explosion the force originates, in metres. This throws objects up.</summary>
    public float ForceDepth { get; set; } = 4;

    /// <summary>Largest angular acceleration of the objects, in radians per second squared.</summary>
    public float MaxAngularAcceleration { get; set; } = 1000;

    /// <summary>Physics steps before the objects start to rotate, because the joints that hold them have to break first.</summary>
    public int StepsBeforeRotation { get; set; } = 2;

    /// <summary>Starts an explosion that was taken from a pool.</summary>
    /// <param name="seconds">Seconds until the explosion returns to the pool.</param>
    public void StartPooled(float seconds)
    {
        _speaker ??= Node.Get<Speaker>();
        if (_speaker != null) _speaker.Pitch = Dice.NextFloat(MinPitch, MaxPitch);
        Node.IsOn = true;
        _poolReturnTime = Clock.Now + seconds;
        PushBodies();
    }

    /// <summary>Starts an explosion that was created from a template.</summary>
    public override void OnStarted()
    {
        var isPooled = _poolReturnTime != null;
        if (!isPooled) PushBodies();
    }

    public override void OnFrame()
    {
        if (_poolReturnTime is { } returnTime && Clock.Now >= returnTime) Node.IsOn = false; // returns it to the pool
    }

    /// <summary>Pushes nearby objects away. Only affects bodies with a collider on their own node, so vehicles don't move.</summary>
    private void PushBodies()
    {
        _stepsUntilRotation = StepsBeforeRotation;
        _pushedBodies.Clear();
        _nearbyColliders.Clear();
        Rays.OverlapSphere(Node.Position, Radius, Layers.All, _nearbyColliders);

        foreach (var collider in _nearbyColliders)
        {
            if (collider.Node.Get<Body>() is not { } body) continue;
            body.AddExplosionForce(Force, Node.Position, Radius, ForceDepth);
            _pushedBodies.Add(body);
        }
    }

    /// <summary>Lets the pushed objects tumble, once the joints that hold them have had time to break.</summary>
    public override void OnPhysicsStep()
    {
        if (_pushedBodies.Count == 0) return;
        if (_stepsUntilRotation > 0)
        {
            _stepsUntilRotation--;
            return;
        }

        foreach (var body in _pushedBodies)
        {
            if (body.IsGone) continue;
            var acceleration = Dice.NextVector3(MaxAngularAcceleration / 10, MaxAngularAcceleration);
            // Objects tumble rather than spin about the vertical axis.
            var tumbling = acceleration * new Vector3(1, 0.1f, 1);
            body.AddAngularAcceleration(tumbling);
        }
        _pushedBodies.Clear();
    }
}
