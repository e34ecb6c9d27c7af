namespace Fenwaith.Tests;

public sealed class DrawingTests
{
    [Fact]
    public void Camera_projection_matches_its_rays()
    {
        using var game = GameHost.Start();
        var camera = new Camera { IsMain = true, FieldOfView = 50 };
        Scenes.Root.Add(new Node("Camera", position: new(3, 4, -5), rotation: new(20, 130, 0)) { camera });
        foreach (var orthoHeight in new[] { 0f, 30 })
        {
            camera.OrthoHeight = orthoHeight;
            foreach (var pixel in new Vector2[] { new(800, 450), new(10, 880), new(1500, 100) })
            {
                var (rayOrigin, direction) = camera.GetRayThrough(pixel);
                var screenPosition = camera.ToScreen(rayOrigin + direction * 25);
                Assert.True(Vector2.Distance(pixel, new(screenPosition.X, screenPosition.Y)) < 0.05f, $"{pixel} {screenPosition}");
                Assert.True(screenPosition.Z > 0 && camera.ToScreen(rayOrigin - direction * 25).Z < 0);
            }
        }
        var upperRightPoint = camera.ToScreen(camera.Node.Position + camera.Node.Forward * 10 + camera.Node.Right + camera.Node.Up);
        Assert.True(upperRightPoint.X > 800 && upperRightPoint.Y > 450); // X points to the right and Y upwards
        Assert.Same(camera, Scenes.MainCamera);
        camera.Node.IsOn = false;
        Assert.Null(Scenes.MainCamera);
    }

    [Fact]
    public void Emitters_play_while_live_and_fade_out_when_stopped()
    {
        using var game = GameHost.Start();
        var smoke = new Emitter { EmissionRate = 20, Loops = true, Lifetime = 1, Variation = 0, StartSpeed = 2 };
        var burst = new Emitter { BurstCount = 8, Lifetime = 0.5f, Variation = 0, Duration = 0.2f };
        var node = new Node("Fire", rotation: new(-90, 0, 0)) { smoke, burst };
        Scenes.Root.Add(node);
        game.Advance(0.4);
        Assert.Equal(8, burst.Particles.Length);
        game.Advance(1.6);
        Assert.InRange(smoke.Particles.Length, 18, 21);
        Assert.InRange(smoke.Particles.ToArray().Max(static particle => particle.Position.Y), 1.8f, 2);
        Assert.Equal((true, false), (smoke.IsPlaying, burst.IsPlaying));
        smoke.Stop();
        Assert.True(smoke.IsPlaying);
        game.Advance(1.1);
        Assert.False(smoke.IsPlaying);
        node.IsOn = false;
        node.IsOn = true;
        Assert.Equal(8, burst.Particles.Length); // the burst of particles starts again when the node is switched on
    }

    [Fact]
    public void Glow_scales_with_its_node()
    {
        using var game = GameHost.Start();
        var glow = new Emitter { BurstCount = 1, Lifetime = 9, Variation = 0, MovesWithNode = true };
        var shell = new Node("Shell", scale: new(0.1f)) { glow };
        Scenes.Root.Add(shell);
        game.Advance(0.1);
        shell.LocalScale = Vector3.One;
        game.Advance(0.1);
        Assert.Equal(1, glow.Particles[0].Size, tolerance: 0.001f);
    }

    [Fact]
    public void Particles_of_the_user_interface_are_not_drawn_in_the_world()
    {
        using var game = GameHost.Start();
        var coins = new Emitter { EmissionRate = 20, Loops = true };
        var smoke = new Emitter { EmissionRate = 20, Loops = true };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Coins") { coins } });
        Scenes.Root.Add(new Node("Fire") { smoke });
        game.Advance(0.5);
        var stage = new Stage();
        Drawables.AddToStage(stage);
        Widgets.Current.AddToStage(stage);
        Assert.Equal([smoke], stage.Emitters);
        Assert.Contains(coins, stage.Widgets);
        Assert.NotEqual(0, coins.Particles.Length);
    }

    [Fact]
    public void Animations_follow_their_parameter_and_blend()
    {
        using var game = GameHost.Start();
        var animator = new Animator
        {
            { "", new(1, static (node, t) => node.LocalPosition = new(0, 0, t)) },
            { "State", 1, new(0.5f, static (node, t) => node.LocalPosition = new(t, 0, 0)) },
            { "State", 0, new(0.5f, static (node, t) => node.LocalPosition = new(1 - t, 0, 0)) },
        };
        var door = new Node("Door", isOn: false) { animator };
        Scenes.Root.Add(door);
        animator.Set("State", 1);
        animator.Set("State", 7); // ignored, because no animation belongs to state 7
        animator.Set("State", 1);
        game.Advance(1);
        Assert.Equal(0, door.LocalPosition.X);
        door.IsOn = true; // the animation starts when the node is switched on
        game.Advance(0.25);
        Assert.Equal(0.5f, door.LocalPosition.X, tolerance: 0.05f);
        animator.Set("State", 1);
        game.Advance(0.3);
        Assert.Equal((1, false), (door.LocalPosition.X, animator.IsPlaying));

        animator.SwitchDelay = 0.25f;
        animator.Speed = 2;
        animator.Loops = true;
        animator.Play();
        game.Advance(0.6);
        Assert.Equal(0.2f, door.LocalPosition.Z, tolerance: 0.05f);
        animator.Set("State", 0);
        Assert.True(animator.IsChanging);
        game.Advance(0.2);
        Assert.True(animator.IsChanging && door.LocalPosition.X == 0);
        game.Advance(0.1);
        Assert.False(animator.IsChanging);
    }

    [Fact]
    public void Animation_can_start_whenever_its_node_is_switched_on()
    {
        using var game = GameHost.Start();
        var animator = new Animator(autoPlay: true) { { "", new(1, static (node, t) => node.LocalPosition = new(t, 0, 0)) } };
        var banner = new Node("Banner") { animator };
        Scenes.Root.Add(banner);
        game.Advance(2);
        Assert.Equal(1, banner.LocalPosition.X);
        banner.IsOn = false;
        banner.IsOn = true;
        game.Advance(0.5);
        Assert.Equal(0.5f, banner.LocalPosition.X, tolerance: 0.05f);
    }

    [Fact]
    public void Generated_solids_face_outwards_even_if_mirrored()
    {
        var mesh = new MeshBuilder();
        mesh.WithMirroredCopy(() =>
        {
            mesh.AddBox(new(3, 1, 0), new(1, 2, 1), bevel: 0.1f);
            mesh.AddLathe(new(3, 1, 4), Vector3.UnitX, 8, new Ring(0, 1), new Ring(1, 0.5f));
            mesh.AddBall(new(3, 1, 8), Vector3.One);
        });
        foreach (var vertex in mesh.Vertices)
        {
            var centre = new Vector3(3.3f * MathF.Sign(vertex.Position.X), 1, MathF.Round(vertex.Position.Z / 4) * 4);
            Assert.True(Vector3.Dot(vertex.Normal, vertex.Position - centre) > -0.05f, $"{vertex.Position} {vertex.Normal}");
        }
    }

    /// <summary>
    /// Runs a moving vehicle, a text and a particle emitter. If they allocated memory, garbage collections would cause pauses in battle.
    /// </summary>
    [Fact]
    public void Driving_allocates_almost_no_memory()
    {
        using var game = GameHost.Start();
        var terrain = TestObjects.AddTerrain(TestObjects.GetHillHeight, size: 500);
        var tank = TrackedTestDrive.CreateTank(new(250, terrain.HeightAt(new(250, 0, 100)) + 0.2f, 100));
        tank.Node.Add(new Emitter { EmissionRate = 20, Loops = true });
        var text = new Node("Text") { new Label { Text = "Speed" }, new Button(), new RoundedPanel() };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), text });
        tank.Throttle = 1;
        game.Advance(6);
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        game.Advance(1);
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - bytesBefore) / 60.0, 0, 100);
    }
}
