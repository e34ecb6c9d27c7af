namespace Fenwaith.Engine;

/// <summary>Runs the physics of bodies, colliders and wheels, one step after the other.</summary>
/// <remarks>
/// In each frame, the host calls BeginSteps, then Step and RunCallbacks for each physics step that is due, and finally
/// InterpolateBodies. The physics library only solves contacts, which are found here before its step.
/// </remarks>
internal sealed class Simulation : IDisposable
{
    private static readonly Vector3 _gravity = new(0, -9.81f, 0);

    private readonly World _world = new();
    private readonly List<Body> _movingBodies = [];
    private readonly ContactReports _contactReports = new();
    private readonly VolumeReports _volumeReports = new();
    private readonly GroundContacts _groundContacts;
    private readonly ColliderContacts _colliderContacts;

    public static Simulation Current { get; private set; } = new();

    public CollisionRules Rules { get; } = new();
    public PhysicsChanges Changes { get; }
    public JointConnections Joints { get; }
    public WorldQueries Queries { get; }

    public static void Reset()
    {
        Current.Dispose();
        Terrain.Reset();
        Current = new Simulation();
    }

    private Simulation()
    {
        var staticBody = _world.CreateRigidBody();
        staticBody.MotionType = MotionType.Static;
        Joints = new(_world, staticBody);
        Changes = new(_world, staticBody, Joints);
        Queries = new(_world, Changes);
        _groundContacts = new(_world, Rules, _contactReports);
        _colliderContacts = new(_world, Rules, _contactReports, _volumeReports);
    }

    public void Dispose() => _world.Dispose();

    /// <summary>Moves interpolated bodies back to their actual pose before the first physics step of a frame.</summary>
    public void BeginSteps()
    {
        Changes.Apply();
        InterpolateBodies(fraction: 1);
    }

    /// <summary>Moves interpolated bodies to where they are drawn in this frame.</summary>
    /// <param name="fraction">0 for their pose one step ago, 1 for their actual pose.</param>
    public void InterpolateBodies(float fraction)
    {
        foreach (var body in Changes.Bodies)
            if (body.IsInterpolated) body.SimulatedBody.Interpolate(fraction);
    }

    /// <summary>Runs one physics step, and moves the nodes of all moving bodies.</summary>
    public void Step()
    {
        Changes.Apply();
        _contactReports.BeginStep();
        PrepareBodies();
        foreach (var body in _movingBodies)
            if (!body.IsKinematic) _groundContacts.Add(body);
        _colliderContacts.FindContacts();
        _world.Step(Clock.StepLength, multiThread: false);
        foreach (var body in _movingBodies) body.SimulatedBody.MoveNodeToBody();
        Joints.BreakOverloaded();
    }

    /// <summary>Runs the callbacks of a step, which may create, disable and destroy anything.</summary>
    public void RunCallbacks()
    {
        _volumeReports.RunCallbacks();
        _contactReports.RunCallbacks();
    }

    /// <summary>Updates the velocity of all bodies that are awake, and lists those that move in this step.</summary>
    private void PrepareBodies()
    {
        _movingBodies.Clear();
        foreach (var rigidBody in _world.RigidBodies.Active)
        {
            if (rigidBody.Tag is not Body body) continue;
            var kinematicMotion = body.SimulatedBody.KinematicMotion;
            if (!body.IsKinematic || kinematicMotion.HasTarget) _movingBodies.Add(body);
            if (body.IsKinematic) kinematicMotion.Step();
            else ApplyForces(body);
        }
    }

    private static void ApplyForces(Body body)
    {
        var rigidBody = body.RigidBody;
        // Change the data directly, because setting the body's properties would keep it awake.
        ref var data = ref rigidBody.Data;
        if (body.HasGravity) data.Velocity += (JVector)_gravity * Clock.StepLength;
        data.Velocity *= MathF.Max(0, 1 - body.Drag * Clock.StepLength);
        data.AngularVelocity *= MathF.Max(0, 1 - body.AngularDrag * Clock.StepLength);
        body.Wheels.Step(body);
        if (rigidBody.AllowedMotion == MotionAxes.All) return;
        // Some axes are frozen. Only the properties stop movement along them, so these bodies do stay awake.
        rigidBody.Velocity = data.Velocity;
        rigidBody.AngularVelocity = data.AngularVelocity;
    }
}
