namespace Fenwaith.Game;

/// <summary>What a pool of effects is made for.</summary>
public enum ExplosionEnum
{
    CartridgeHitGround, CartridgeHitSceneObject, CartridgeHitWater,
    CartridgeRobotHitRicochet, CartridgeRobotHitPenetration,
    CartridgeRocketHit,
    CartridgeHitLava,
}

/// <summary>A burst that pushes loose things around it. What else hangs on the node plays as it comes on.</summary>
public sealed class Explosion : Component
{
    private static readonly List<Collider> _near = [];

    private readonly List<Body> bodyListToAddTorque = [];
    private int _stepsToWait;
    private bool _hasBlasted;
    private Speaker? _speaker;
    private double _endsAt = double.PositiveInfinity;

    /// <summary>Metres.</summary>
    public float explosionRadius { get; set; } = 6;

    /// <summary>Newtons at the centre, for one physics step.</summary>
    public float explosionPower { get; set; } = 600000;

    /// <summary>Metres by which the push comes from farther below.</summary>
    public float explosionUpwardsModifier { get; set; } = 4;

    /// <summary>Radians a second squared, at most.</summary>
    public float explosionTorque { get; set; } = 1000;

    /// <summary>Physics steps until things begin to turn: what a joint holds has to break loose first.</summary>
    public int waitFewFramesTillJointIsBroken { get; set; } = 2;

    /// <summary>A use by a pool.</summary>
    /// <param name="time">Seconds until it is free again.</param>
    public void Setup(float time)
    {
        _speaker ??= Node.Get<Speaker>();
        if (_speaker != null) _speaker.Pitch = MathUtils.RandomRange(0.85f, 1.15f);
        Node.IsOn = true;
        _endsAt = Clock.Now + time;
        Setup();
    }

    public override void Started()
    {
        if (!_hasBlasted) Setup();
    }

    public override void Frame()
    {
        if (Clock.Now >= _endsAt) Node.IsOn = false;
    }

    /// <summary>The blast alone. It moves bodies that carry a collider on their own node, so vehicles stand firm.</summary>
    public void Setup()
    {
        _hasBlasted = true;
        _stepsToWait = waitFewFramesTillJointIsBroken;
        bodyListToAddTorque.Clear();
        _near.Clear();
        Rays.Around(Node.Position, explosionRadius, Layers.All, _near);
        foreach (var collider in _near)
        {
            if (collider.Node.Get<Body>() is not { } body) continue;
            body.Blast(explosionPower, Node.Position, explosionRadius, explosionUpwardsModifier);
            bodyListToAddTorque.Add(body);
        }
    }

    public override void PhysicsStep()
    {
        if (bodyListToAddTorque.Count == 0 || _stepsToWait-- > 0) return;
        foreach (var body in bodyListToAddTorque)
        {
            if (body.IsGone) continue;
            var twist = MathUtils.RandomVector3(explosionTorque / 10, explosionTorque);
            body.TwistLocal(twist * new Vector3(1, 0.1f, 1));
        }
        bodyListToAddTorque.Clear();
    }
}
