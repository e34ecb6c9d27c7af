using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class CameraTests
{
    private const int Walls = ~(1 << 2 | 1 << 7 | 1 << 8 | 1 << 9); // all layers except "Ignore Raycast" and those of vehicles

    [Theory]
    [InlineData(0.008)]
    [InlineData(0.05)]
    public void Camera_is_never_below_the_ground_or_inside_a_rock(double frame)
    {
        using var field = new Battlefield(static (x, z) => 12 + 5 * MathF.Sin(x / 9) * MathF.Cos(z / 11), hasView: true);
        var chance = new Random(7);
        for (var i = 0; i < 40; i++)
        {
            var (x, z) = (500 + chance.Next(-45, 45), 150 + chance.Next(-45, 45));
            if (Math.Abs(x - 500) < 5 && Math.Abs(z - 150) < 7) continue;
            var place = new Vector3(x, field.Ground.HeightAt(new(x, 0, z)), z);
            var rock = new Node("Rock", at: place, turn: new(0, chance.Next(90), 0));
            rock.Add(new Collider { Shape = ColliderShape.Box(4, chance.Next(2, 12), 5) });
            Scenes.Root.Add(rock);
        }

        var own = field.AddVehicle(Tanks.Mosquito);
        var view = field.PlayerView;
        field.Begin(own);
        field.FollowWithCamera(own);
        Controls.IsPointerCaptured = true;
        List<Collider> around = [];
        var isSniper = false;
        var toggled = 0.0;

        for (var time = 0.0; time < 40; time += frame)
        {
            if (chance.NextDouble() < frame) field.Drive(0, chance.Next(-1, 2), chance.Next(-1, 2));
            if (chance.NextDouble() < frame / 3) Toggle(time);
            var aside = (float)(chance.NextDouble() - 0.3) * 6000 * (float)frame;
            var up = ((int)time % 4 < 2 ? 1 : -1) * 1500 * (float)frame;
            field.TurnPointer(new(aside, up));
            field.Advance(frame, frame);
            foreach (var corner in Corners(view.Node))
            {
                Assert.True(corner.Y > field.Ground.HeightAt(corner), $"below the ground after {time} s");
                if (!isSniper || time < toggled + 1) continue;
                around.Clear();
                Rays.OverlapSphere(corner, 0.01f, Walls, around);
                Assert.True(around.Count == 0, $"inside a rock after {time} s");
            }
        }

        void Toggle(double time)
        {
            toggled = time;
            isSniper = !isSniper;
            if (isSniper) own.SetCameraTargetToGunPositionY();
            else own.SetCameraTargetToOriginalPosition();
            if (isSniper) view.ActivateSniperCamera(own.GetGunSightTarget());
            else view.DeactivateSniperCamera(own.GetGunSightTarget());
        }
    }

    [Fact]
    public void Leaning_tree_trunk_does_not_push_the_camera_into_the_vehicle()
    {
        using var field = new Battlefield(hasView: true);
        Scenes.Root.Add(new Node("Trunk", at: new(500, 5, 170), turn: new(-15, 0, 0))
        {
            new Collider { Shape = ColliderShape.Box(0.8f, 30, 0.8f) },
        });
        var own = field.AddVehicle(Tanks.Gremlin);
        field.Begin(own);
        field.FollowWithCamera(own);
        for (var i = 0; i < 12; i++)
        {
            field.Drive(0.5, accel: 1);
            Assert.InRange(Vector3.Distance(field.PlayerView.Node.Position, own.Node.Position), 8, 14);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Camera_follows_smoothly_past_obstacles_and_keeps_the_vehicle_visible(bool hasRocks)
    {
        const double frame = 1 / 60.0;
        using var field = new Battlefield((_, z) => hasRocks || z < 170 ? 12 : 5, hasView: true);
        for (var z = 150; hasRocks && z < 250; z += 9)
            Scenes.Root.Add(new Node("Rock", at: new(494, 14, z)) { new Collider { Shape = ColliderShape.Box(5, 8, 3) } });
        var own = field.AddVehicle(Tanks.Gremlin);
        field.Begin(own);
        field.FollowWithCamera(own);
        field.PlayerView.UpdateCameraPositionByAutoAim(30, 0); // turns the camera, so that it moves along the rocks
        field.Drive(1, accel: 1);
        var before = Offset();
        for (var time = 0.0; time < 5; time += frame)
        {
            field.Advance(frame, frame);
            var offset = Offset();
            Assert.True(
                Vector3.Distance(before, offset) < 0.4f, $"the camera jumps by {offset - before} after {time:0.00} s");
            before = offset;
            var isHidden = Rays.Raycast(
                field.PlayerView.Node.Position, -offset, offset.Length(), 1 << Layers.GetNumber("Terrain"), out _);
            Assert.False(isHidden, $"hidden after {time:0.00} s");
        }
        Assert.True(own.Node.Position.Z > 180, "the vehicle hasn't come far enough");

        Vector3 Offset() => field.PlayerView.Node.Position - own.TargetLockPoint!.Position;
    }

    [Fact]
    public void Camera_shows_the_vehicle_in_front_of_a_wall_and_keeps_aiming_at_the_same_point()
    {
        using var field = new Battlefield(hasView: true, hasScreen: true);
        Scenes.Root.Add(new Node("Cliff", at: new(500, 20, 130)) { new Collider { Shape = ColliderShape.Box(60, 60, 20) } });
        var own = field.AddVehicle(Tanks.Mosquito);
        field.Begin(own);
        field.Battle.SetupMyTank(own);
        field.Battle.ActivateMyTankMovement();
        GameGuiManager.Instance!.ActivateGunSight();
        for (var i = 0; i < 12; i++)
        {
            field.Drive(0.5, accel: -1);
            Assert.InRange(Scenes.MainCamera!.ToView(own.TargetLockPoint!.Position).Y, 0, 1);
            Assert.InRange(
                Rotations.DegreesBetween(own.GetGunSightTarget() - field.PlayerView.Node.Position, Vector3.UnitZ), 0, 2);
        }
        Assert.True(own.Node.Position.Z < 146, "the vehicle hasn't reached the wall");
    }

    [Fact]
    public void Camera_keeps_its_distance_to_a_watched_vehicle_in_front_of_a_wall()
    {
        using var field = new Battlefield(hasView: true);
        Scenes.Root.Add(new Node("Cliff", at: new(500, 20, 135)) { new Collider { Shape = ColliderShape.Box(60, 60, 20) } });
        var friend = field.AddVehicle(Tanks.Mosquito, isMine: false);
        field.Begin(friend);
        field.FollowWithCamera(friend);
        field.Advance(3);
        Assert.InRange(Vector3.Distance(field.PlayerView.Node.Position, friend.CameraTarget!.Position), 7, 11);
    }

    [Theory]
    [InlineData(0.6f, 12, 501, 158, true)]
    [InlineData(0.6f, 12, 500, 158, false)] // the trunk would stop the shot
    [InlineData(60, 2, 500, 158, false)]
    [InlineData(8, 12, 505, 158, false)] // a wall beside the line of fire isn't a treetop
    [InlineData(8, 70, 505, 158, false)] // a cliff isn't a treetop
    [InlineData(60, 12, 500, 165, false)]
    public void Tree_beside_the_line_of_fire_becomes_see_through(
        float width, float height, float x, float z, bool isGlass)
    {
        using var field = new Battlefield(hasView: true);
        Scenes.Root.Add(new Node("Tree", at: new(x, 5 + height / 2, z))
        {
            new Collider { Shape = ColliderShape.Box(width, height, 0.6f) },
        });
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Hawker, z: 200, isMine: false, isTeamA: false);
        field.Begin(own, enemy);
        field.FollowWithCamera(own);
        field.PlayerView.NearestTankToOTM = enemy;
        field.Advance(1);
        Assert.Equal(isGlass, Scenes.MainCamera!.AimSeeThrough.Openness > 0.9f);
    }

    [Fact]
    public void Tree_also_becomes_see_through_in_front_of_a_distant_bot()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var bot = RoomBattle.Battle.GetEnemyLiveTank()[0];
        var eye = Scenes.MainCamera!.Node;
        var tree = new Node("Tree") { new Collider { Shape = ColliderShape.Box(0.6f, 40, 0.6f) } };
        Scenes.Root.Add(tree);
        tree.Position = eye.Position + eye.Forward * 18 + eye.Right;
        for (var i = 0; i < 20; i++)
        {
            RoomBattle.MoveOthersBehind(own, bot);
            bot.Node.Position = eye.Position + eye.Forward * 300;
            world.Advance(0.05);
        }
        Assert.InRange(Scenes.MainCamera.AimSeeThrough.Openness, 0.9f, 1);
    }

    [Theory]
    [InlineData(false, 143)]
    [InlineData(true, 146)] // the player's vehicle is behind a large one
    public void Vehicle_between_camera_and_player_becomes_see_through(bool isLarge, float z)
    {
        using var field = new Battlefield(hasView: true);
        var model = isLarge ? Tanks.Triton : Tanks.Mosquito;
        var own = field.AddVehicle(model);
        var beside = field.AddVehicle(Tanks.Hawker, x: 505, isMine: false);
        var before = field.AddVehicle(model, z: z, isMine: false, isTeamA: false);
        field.Begin(own, beside, before);
        field.FollowWithCamera(own);
        field.Advance(1);
        Assert.InRange(before.Opacity, 0.2f, 0.5f); // an enemy stays partly visible
        Assert.Equal((1, 1), (own.Opacity, beside.Opacity));
        field.PlayerView.ActivateSniperCamera(own.Node.Position + new Vector3(30, 1, 90));
        field.Advance(2);
        Assert.Equal(1, before.Opacity);
    }

    [Fact]
    public void Shield_of_a_friend_does_not_push_the_camera()
    {
        using var field = new Battlefield(hasView: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var friend = field.AddVehicle(Tanks.Hawker, z: 143, isMine: false);
        field.Begin(own, friend);
        field.FollowWithCamera(own);
        field.Advance(1);
        var free = field.PlayerView.Node.Position;
        friend.ActivateShield();
        field.Advance(0.5);
        Assert.True(friend.ShieldActivated());
        Assert.Equal(0, Vector3.Distance(free, field.PlayerView.Node.Position), tolerance: 0.1f);
    }

    [Fact]
    public void Camera_shows_every_vehicle_completely()
    {
        using var field = new Battlefield(hasView: true);
        foreach (var model in Tanks.All)
        {
            var own = field.AddVehicle(model);
            field.Begin(own);
            field.FollowWithCamera(own);
            field.Advance(0.5);
            var (low, high) = own.lod0_tank!.Get<Model>()!.Mesh!.BoundingBox;
            var lowest = Scenes.MainCamera!.ToView(own.Node.ToWorld(low with { X = 0, Y = 0 })).Y;
            Assert.True(lowest > 0, $"{model.Name} is cut off at {lowest:0.00}");
            Assert.True(Scenes.MainCamera.ToView(own.lod0_tank.ToWorld(high)).Y < 0.5f, $"{model.Name} covers the aim");
            own.Node.Destroy();
        }
    }

    /// <summary>Returns the camera's position and the corners of its near plane.</summary>
    private static IEnumerable<Vector3> Corners(Node eye)
    {
        yield return eye.Position;
        var up = 0.3f * MathF.Tan(Scenes.MainCamera!.FieldOfView * MathF.PI / 360);
        for (var i = 0; i < 4; i++)
            yield return eye.ToWorld(new(up * 16 / 9 * (i % 2 * 2 - 1), up * (i / 2 * 2 - 1), 0.3f));
    }
}
