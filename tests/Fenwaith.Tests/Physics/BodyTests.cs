namespace Fenwaith.Tests;

public sealed class BodyTests
{
    private const double StepSeconds = 0.02;

    private static Body CreateFloatingBody(Vector3 position, float mass = 100)
    {
        var body = new Body { Mass = mass, HasGravity = false };
        TestObjects.AddBox(position, Vector3.One, body: body);
        return body;
    }

    [Fact]
    public void Torque_acts_around_the_bodys_own_axes_regardless_of_mass()
    {
        using var game = GameHost.Start();
        Body lightBody = CreateFloatingBody(default), heavyBody = CreateFloatingBody(new(9, 0, 0), mass: 5000);
        foreach (var body in new[] { lightBody, heavyBody })
        {
            body.Node.Angles = new(57, 0, 0);
            body.AddAngularAcceleration(new(0, 50, 0));
        }
        game.Advance(StepSeconds, StepSeconds);
        Assert.True(Vector3.Distance(lightBody.Node.Up, lightBody.AngularVelocity) < 0.02f, lightBody.AngularVelocity.ToString());
        Assert.True(Vector3.Distance(heavyBody.AngularVelocity, lightBody.AngularVelocity) < 0.02f);
    }

    [Fact]
    public void Changing_the_centre_of_mass_moves_neither_node_nor_colliders()
    {
        using var game = GameHost.Start();
        var body = CreateFloatingBody(new(20, 0, 0));
        body.Node.Add(new Node("Mast", position: new(0, 2, 0)) { new Collider() });
        game.Advance(StepSeconds, StepSeconds);
        body.CentreOfMass = new(0, -1, 0);
        game.Advance(StepSeconds, StepSeconds);
        Assert.True(Vector3.Distance(new(20, 0, 0), body.Node.Position) < 1e-4f);
        Assert.True(Rays.Raycast(new(20, 2, -10), Vector3.UnitZ, 100, Layers.All, out var hit));
        Assert.Equal(9.5f, hit.Distance, tolerance: 1e-3f);
        body.AddImpulse(new(100, 0, 0));
        game.Advance(StepSeconds, StepSeconds);
        Assert.True(body.AngularVelocity.Length() < 1e-4f);
        Assert.InRange(body.Velocity.X, 0.99f, 1.01f);
    }

    [Fact]
    public void Drag_frozen_axes_and_kinematic_mode_limit_how_a_body_moves()
    {
        using var game = GameHost.Start();
        var draggedBody = CreateFloatingBody(default);
        draggedBody.Drag = 100;
        draggedBody.Velocity = new(10, 0, 0);
        var frozenBody = CreateFloatingBody(new(0, 0, 50));
        frozenBody.Frozen = FrozenMotion.X | FrozenMotion.Z;
        frozenBody.Velocity = new(3, 3, 3);
        game.Advance(StepSeconds, StepSeconds);
        Assert.Equal((0, 0), (draggedBody.Velocity.X, draggedBody.Node.Position.X));
        Assert.Equal(0, frozenBody.Velocity.X);
        Assert.InRange(frozenBody.Velocity.Y, 2.9f, 3);

        frozenBody.IsKinematic = true;
        game.Advance(1);
        Assert.Equal(default, frozenBody.Velocity);
        Assert.InRange(frozenBody.Node.Position.Y, 0, 0.1f);
    }

    [Fact]
    public void Body_is_interpolated_between_steps_but_can_be_moved_at_once()
    {
        using var game = GameHost.Start();
        var body = CreateFloatingBody(default);
        body.IsInterpolated = true;
        body.Velocity = new(10, 0, 0);
        game.Advance(0.1, frameSeconds: 0.005);
        var positions = new List<float>();
        for (var i = 0; i < 8; i++)
        {
            game.Advance(0.005, frameSeconds: 0.005);
            positions.Add(body.Node.Position.X);
        }
        for (var i = 1; i < positions.Count; i++) Assert.Equal(0.05f, positions[i] - positions[i - 1], tolerance: 0.002f);

        body.Node.Position = new(0, 0, 50);
        Assert.True(Rays.Raycast(new(0, 0, 40), Vector3.UnitZ, 20, Layers.All, out _));
        game.Advance(0.005, frameSeconds: 0.005);
        Assert.InRange(body.Node.Position.X, 0, 0.21f);
        Assert.Equal(50, body.Node.Position.Z, tolerance: 1e-3f);
    }

    [Fact]
    public void Position_set_by_the_game_is_kept_in_frames_without_a_physics_step()
    {
        using var game = GameHost.Start();
        var body = CreateFloatingBody(default);
        body.IsInterpolated = true;
        body.Velocity = new(10, 0, 0);
        game.Advance(0.1, frameSeconds: 0.005);
        for (var i = 1; i <= 4; i++) // only one of these frames has a physics step
        {
            body.Node.Position = new(0, 0, 50 * i);
            game.Advance(0.005, frameSeconds: 0.005);
            Assert.Equal(50 * i, body.Node.Position.Z, tolerance: 1e-3f);
        }
    }

    [Fact]
    public void Movement_in_physics_steps_is_interpolated_except_for_jumps()
    {
        using var game = GameHost.Start();
        var body = CreateFloatingBody(default);
        (body.IsKinematic, body.IsInterpolated) = (true, true);
        var walker = new Walker();
        body.Node.Add(walker);
        game.Advance(0.1, frameSeconds: 0.005);
        for (var i = 0; i < 8; i++) Assert.Equal(Walker.DefaultStepLength / 4, MoveOneFrame(), tolerance: 1e-3f);
        walker.StepLength = 50;
        while (MoveOneFrame() < 1) { }
        Assert.Equal(walker.LastX, body.Node.Position.X);
        walker.StepLength = 0;
        game.Advance(0.1, frameSeconds: 0.005);
        Assert.Equal(0, MoveOneFrame());

        float MoveOneFrame()
        {
            var previousX = body.Node.Position.X;
            game.Advance(0.005, frameSeconds: 0.005);
            return body.Node.Position.X - previousX;
        }
    }

    /// <summary>
    /// A component that moves its node in each physics step, and checks that the node is still where the previous step left it.
    /// </summary>
    private sealed class Walker : Component
    {
        public const float DefaultStepLength = 0.2f;
        public float StepLength = DefaultStepLength;
        public float LastX;

        public override void OnPhysicsStep()
        {
            Assert.Equal(LastX, Node.Position.X);
            Node.Position += new Vector3(StepLength, 0, 0);
            LastX = Node.Position.X;
        }
    }

    [Theory]
    [InlineData(50)]
    [InlineData(60)] // at this frame rate, some frames have no physics step
    [InlineData(20)]
    public void Remote_vehicle_pushes_others_at_its_real_speed(int framesPerSecond)
    {
        using var game = GameHost.Start();
        var remoteVehicle = CreateFloatingBody(default);
        remoteVehicle.IsKinematic = true;
        var crate = CreateFloatingBody(new(1.05f, 0, 0), mass: 20);
        game.Advance(3); // waits until both bodies have fallen asleep
        for (var i = 1; i <= framesPerSecond / 2; i++)
        {
            var x = 5f * i / framesPerSecond;
            remoteVehicle.MoveTo(new(x, 0, 0), Quaternion.Identity, maxPushSpeed: 5);
            Assert.Equal(x, remoteVehicle.Node.Position.X, tolerance: 1e-4f);
            game.Advance(1.0 / framesPerSecond, 1.0 / framesPerSecond);
        }
        Assert.Equal(2.5f, remoteVehicle.Node.Position.X, tolerance: 1e-3f);
        Assert.InRange(crate.Velocity.X, 4, 6);
        Assert.InRange(crate.Node.Position.X, 3.3f, 4);
    }

    [Fact]
    public void Remote_vehicle_that_catches_up_pushes_no_faster_than_it_drives()
    {
        using var game = GameHost.Start();
        var remoteVehicle = CreateFloatingBody(default);
        remoteVehicle.IsKinematic = true;
        var crate = CreateFloatingBody(new(2, 0, 0), mass: 20);
        for (var i = 1; i <= 10; i++)
        {
            remoteVehicle.MoveTo(new(i * 0.8f, 0, 0), Quaternion.Identity, maxPushSpeed: 5);
            game.Advance(StepSeconds, StepSeconds);
        }
        Assert.Equal(8, remoteVehicle.Node.Position.X, tolerance: 1e-3f);
        Assert.InRange(crate.Velocity.Length(), 0, 6);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(20)]
    public void Remote_vehicle_pushes_a_robot_instead_of_passing_through_it(int framesPerSecond)
    {
        using var game = GameHost.Start();
        var clashLayer = Layers.GetNumber("TankClashCollider");
        var remoteVehicle = new Body { IsKinematic = true };
        var robot = new Body { HasGravity = false, Frozen = FrozenMotion.Turning, Drag = 100 }; // this much drag stops the body within one step
        TestObjects.AddBox(default, Vector3.One, layer: clashLayer, body: remoteVehicle);
        TestObjects.AddBox(new(1.5f, 0, 0), Vector3.One, layer: clashLayer, body: robot);
        for (var i = 1; i <= framesPerSecond; i++)
        {
            remoteVehicle.MoveTo(new(10f * i / framesPerSecond, 0, 0), Quaternion.Identity, maxPushSpeed: 11);
            game.Advance(1.0 / framesPerSecond, 1.0 / framesPerSecond);
        }
        Assert.InRange(robot.Node.Position.X - remoteVehicle.Node.Position.X, 0.8f, 1.3f);
    }

    [Fact]
    public void Joint_breaks_only_under_too_much_force()
    {
        using var game = GameHost.Start();
        var post = TestObjects.AddBox(default, Vector3.One);
        var plank = new Body { Mass = 100 };
        TestObjects.AddBox(new(0, 0, 2), Vector3.One, "plank", body: plank);
        var joint = new Joint { BreakForce = 3000 };
        plank.Node.Add(joint);
        game.Advance(2);
        Assert.False(joint.IsGone);
        Assert.InRange(plank.Node.Position.Y, -0.05f, 0.05f);
        plank.AddImpulse(new(200, 0, 0));
        game.Advance(1);
        Assert.True(joint.IsGone);
        Assert.True(plank.Node.Position.Y < -3);
        Assert.Equal(default, post.Position);
    }

    [Fact]
    public void Joint_holds_nothing_while_its_connected_body_is_switched_off()
    {
        using var game = GameHost.Start();
        var (post, plank) = (CreateFloatingBody(default), new Body { Mass = 1 });
        post.Frozen = FrozenMotion.X | FrozenMotion.Y | FrozenMotion.Z | FrozenMotion.Turning;
        TestObjects.AddBox(new(0, 0, 2), Vector3.One, "plank", body: plank);
        plank.Node.Add(new Joint { ConnectedBody = post });
        game.Advance(1);
        Assert.InRange(plank.Node.Position.Y, -0.05f, 0.05f);
        post.Node.IsOn = false;
        game.Advance(1);
        var height = plank.Node.Position.Y;
        Assert.InRange(height, -6, -4);
        post.Node.IsOn = true;
        game.Advance(1);
        Assert.Equal(height, plank.Node.Position.Y, tolerance: 0.2f);
    }

    [Fact]
    public void Reused_body_starts_without_velocity()
    {
        using var game = GameHost.Start();
        var body = CreateFloatingBody(default);
        body.Velocity = new(5, 0, 0);
        body.AngularVelocity = new(0, 3, 0);
        game.Advance(0.1);
        body.Node.IsOn = false;
        game.Advance(0.1);
        body.Node.Position = new(0, 8, 0);
        body.Node.IsOn = true;
        game.Advance(0.5);
        Assert.Equal((default, default), (body.Velocity, body.AngularVelocity));
        Assert.Equal(new(0, 8, 0), body.Node.Position);
        body.AddExplosionForce(force: 60000, centre: new(0, 6, 0), radius: 4, depth: 0);
        Assert.InRange(body.Velocity.Y, 5.9f, 6.1f);
    }
}
