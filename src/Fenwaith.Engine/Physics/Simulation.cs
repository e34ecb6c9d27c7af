using Jitter2;
using Jitter2.Collision;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

/// <summary>
/// The physics world behind bodies, colliders, wheels and rays. The game may change nodes at any time; changes are queued and applied
/// before the next step or query.
/// </summary>
internal sealed partial class Simulation : IBroadPhaseFilter, IDisposable
{
    private static readonly Vector3 _gravity = new(0, -9.81f, 0);

    private readonly World _world = new();
    private readonly RigidBody _staticBody; // holds all static colliders
    private readonly RigidBody _groundBody; // represents the terrain in contacts
    private readonly List<Body> _bodies = [], _movingBodies = [];
    private long _step;

    public static Simulation Current { get; private set; } = new();

    public static void Reset()
    {
        Current.Dispose();
        Layers.Reset();
        Terrain.Reset();
        Current = new Simulation();
    }

    private Simulation()
    {
        _staticBody = _world.CreateRigidBody();
        _staticBody.MotionType = MotionType.Static;
        _groundBody = _world.CreateRigidBody();
        _groundBody.MotionType = MotionType.Static;
        _world.BroadPhaseFilter = this;
        _world.DynamicTree.Filter = CanInteract;
        (_rayFilter, _collectHit) = (PassesFilter, CollectHit);
        _sweepFilter = PassesFilter;
        _addPair = AddPair;
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Moves interpolated bodies from where they were drawn back to their actual pose. Called before the first physics step of a frame.
    /// </summary>
    public void BeginSteps()
    {
        ApplyChanges();
        InterpolateBodies(1);
    }

    /// <summary>Moves interpolated bodies to where they are drawn in this frame.</summary>
    /// <param name="fraction">Interpolation factor: 0 for the pose after the step before last, 1 for the pose after the last step.</param>
    public void InterpolateBodies(float fraction)
    {
        foreach (var body in _bodies)
            if (body.IsInterpolated) body.Interpolate(fraction);
    }

    /// <summary>Runs one physics step with forces, wheels and collisions, and moves the nodes of all moving bodies.</summary>
    public void Step()
    {
        ApplyChanges();
        _step++;
        _movingBodies.Clear();
        foreach (var rigidBody in _world.RigidBodies.Active)
        {
            if (rigidBody.Tag is not Body body) continue;
            if (body.IsKinematic)
            {
                if (body.HasTarget) _movingBodies.Add(body);
                body.MoveToTarget(Clock.StepLength);
                continue;
            }
            _movingBodies.Add(body);
            ApplyForces(body);
        }
        foreach (var body in _movingBodies)
            if (!body.IsKinematic) AddGroundContacts(body);
        HandlePairsInOrder();
        _world.Step(Clock.StepLength, multiThread: false);
        foreach (var body in _movingBodies) body.UpdateNodeTransform();
        BreakOverloadedJoints();
    }

    /// <summary>
    /// Applies gravity, drag and wheel forces. Changes the body's data directly, because setting its properties would keep it awake. Drag
    /// is applied before the solver runs, so that even strong drag doesn't keep a body inside a wall.
    /// </summary>
    private static void ApplyForces(Body body)
    {
        var rigidBody = body.RigidBody;
        ref var data = ref rigidBody.Data;
        if (body.HasGravity) data.Velocity += (JVector)_gravity * Clock.StepLength;
        data.Velocity *= MathF.Max(0, 1 - body.Drag * Clock.StepLength);
        data.AngularVelocity *= MathF.Max(0, 1 - body.AngularDrag * Clock.StepLength);
        body.Wheels.Step(body, Clock.StepLength);
        // Unlike the data, these properties stop movement along frozen axes.
        if (rigidBody.AllowedMotion != MotionAxes.All)
            (rigidBody.Velocity, rigidBody.AngularVelocity) = (data.Velocity, data.AngularVelocity);
    }

    /// <summary>Sets a node's transform. Also moves its body there, unless the body should keep its pose.</summary>
    public void SetPose(Node node, Vector3 position, Quaternion rotation, bool keepsBodyPose)
    {
        _nodeKeepingBody = keepsBodyPose ? node : null;
        node.Place(position, rotation);
        _nodeKeepingBody = null;
        _ = node.Position; // further changes are only reported once the transform has been read
    }

    private Node? _nodeKeepingBody;
}
