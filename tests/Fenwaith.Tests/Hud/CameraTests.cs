using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class CameraTests
{
    private const int WallLayerMask = ~(1 << 2 | 1 << 7 | 1 << 8 | 1 << 9); // all layers except "Ignore Raycast" and those of vehicles

    [Theory]
    [InlineData(0.008)]
    [InlineData(0.05)]
    public void Camera_is_never_below_the_ground_or_inside_a_rock(double frameSeconds)
    {
        using var battlefield = new Battlefield(static (x, z) => 12 + 5 * MathF.Sin(x / 9) * MathF.Cos(z / 11), hasPlayerCamera: true);
        var random = new Random(7);
        for (var i = 0; i < 40; i++)
        {
            var (x, z) = (500 + random.Next(-45, 45), 150 + random.Next(-45, 45));
            if (Math.Abs(x - 500) < 5 && Math.Abs(z - 150) < 7) continue;
            var position = new Vector3(x, battlefield.Ground.HeightAt(new(x, 0, z)), z);
            var rock = new Node("Rock", position: position, rotation: new(0, random.Next(90), 0));
            rock.Add(new Collider { Shape = ColliderShape.Box(4, random.Next(2, 12), 5) });
            Scenes.Root.Add(rock);
        }

        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var playerCamera = battlefield.PlayerCamera;
        battlefield.BeginBattle(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        Controls.IsPointerCaptured = true;
        List<Collider> colliders = [];
        var isSniper = false;
        var toggleTime = 0.0;

        for (var time = 0.0; time < 40; time += frameSeconds)
        {
            if (random.NextDouble() < frameSeconds) battlefield.Drive(0, random.Next(-1, 2), random.Next(-1, 2));
            if (random.NextDouble() < frameSeconds / 3) ToggleScope(time);
            var pointerX = (float)(random.NextDouble() - 0.3) * 6000 * (float)frameSeconds;
            var pointerY = ((int)time % 4 < 2 ? 1 : -1) * 1500 * (float)frameSeconds;
            battlefield.MovePointer(new(pointerX, pointerY));
            battlefield.Advance(frameSeconds, frameSeconds);
            foreach (var corner in GetNearPlanePoints(playerCamera.Node))
            {
                Assert.True(corner.Y > battlefield.Ground.HeightAt(corner), $"below the ground after {time} s");
                if (!isSniper || time < toggleTime + 1) continue;
                colliders.Clear();
                Rays.OverlapSphere(corner, 0.01f, WallLayerMask, colliders);
                Assert.True(colliders.Count == 0, $"inside a rock after {time} s");
            }
        }

        void ToggleScope(double time)
        {
            toggleTime = time;
            isSniper = !isSniper;
            if (isSniper) ownVehicle.CameraMount.MoveToGuns();
            else ownVehicle.CameraMount.MoveAboveVehicle();
            if (isSniper) playerCamera.OpenSniperView(ownVehicle.Aiming.Player.AimPoint);
            else playerCamera.CloseSniperView(ownVehicle.Aiming.Player.AimPoint);
        }
    }

    [Fact]
    public void Leaning_tree_trunk_does_not_push_the_camera_into_the_vehicle()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        Scenes.Root.Add(new Node("Trunk", position: new(500, 5, 170), rotation: new(-15, 0, 0))
        {
            new Collider { Shape = ColliderShape.Box(0.8f, 30, 0.8f) },
        });
        var ownVehicle = battlefield.AddVehicle(Tanks.Gremlin);
        battlefield.BeginBattle(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        for (var i = 0; i < 12; i++)
        {
            battlefield.Drive(0.5, accel: 1);
            Assert.InRange(Vector3.Distance(battlefield.PlayerCamera.Node.Position, ownVehicle.Node.Position), 8, 14);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Camera_follows_smoothly_past_obstacles_and_keeps_the_vehicle_visible(bool hasRocks)
    {
        const double frameSeconds = 1 / 60.0;
        using var battlefield = new Battlefield((_, z) => hasRocks || z < 170 ? 12 : 5, hasPlayerCamera: true);
        for (var z = 150; hasRocks && z < 250; z += 9)
            Scenes.Root.Add(new Node("Rock", position: new(494, 14, z)) { new Collider { Shape = ColliderShape.Box(5, 8, 3) } });
        var ownVehicle = battlefield.AddVehicle(Tanks.Gremlin);
        battlefield.BeginBattle(ownVehicle);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.PlayerCamera.UpdateCameraPositionByAutoAim(30, 0); // turns the camera, so that it moves along the rocks
        battlefield.Drive(1, accel: 1);
        var previousOffset = GetCameraOffset();
        for (var time = 0.0; time < 5; time += frameSeconds)
        {
            battlefield.Advance(frameSeconds, frameSeconds);
            var offset = GetCameraOffset();
            Assert.True(
                Vector3.Distance(previousOffset, offset) < 0.4f, $"the camera jumps by {offset - previousOffset} after {time:0.00} s");
            previousOffset = offset;
            var isHidden = Rays.Raycast(
                battlefield.PlayerCamera.Node.Position, -offset, offset.Length(), 1 << Layers.GetNumber("Terrain"), out _);
            Assert.False(isHidden, $"hidden after {time:0.00} s");
        }
        Assert.True(ownVehicle.Node.Position.Z > 180, "the vehicle hasn't come far enough");

        Vector3 GetCameraOffset() => battlefield.PlayerCamera.Node.Position - ownVehicle.TargetLockPoint!.Position;
    }

    [Fact]
    public void Camera_shows_the_vehicle_in_front_of_a_wall_and_keeps_aiming_at_the_same_point()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true);
        Scenes.Root.Add(new Node("Cliff", position: new(500, 20, 130)) { new Collider { Shape = ColliderShape.Box(60, 60, 20) } });
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        battlefield.BeginBattle(ownVehicle);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        battlefield.Battle.PlayerControls.EnableAndReleaseVehicle();
        GameGuiManager.Instance!.GunSights.ShowNormalSight();
        for (var i = 0; i < 12; i++)
        {
            battlefield.Drive(0.5, accel: -1);
            Assert.InRange(Scenes.MainCamera!.ToView(ownVehicle.TargetLockPoint!.Position).Y, 0, 1);
            Assert.InRange(
                Rotations.DegreesBetween(ownVehicle.Aiming.Player.AimPoint - battlefield.PlayerCamera.Node.Position, Vector3.UnitZ), 0, 2);
        }
        Assert.True(ownVehicle.Node.Position.Z < 146, "the vehicle hasn't reached the wall");
    }

    [Fact]
    public void Camera_keeps_its_distance_to_a_watched_vehicle_in_front_of_a_wall()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        Scenes.Root.Add(new Node("Cliff", position: new(500, 20, 135)) { new Collider { Shape = ColliderShape.Box(60, 60, 20) } });
        var friend = battlefield.AddVehicle(Tanks.Mosquito, isMine: false);
        battlefield.BeginBattle(friend);
        battlefield.FollowWithCamera(friend);
        battlefield.Advance(3);
        Assert.InRange(Vector3.Distance(battlefield.PlayerCamera.Node.Position, friend.CameraTarget!.Position), 7, 11);
    }

    [Theory]
    [InlineData(0.6f, 12, 501, 158, true)]
    [InlineData(0.6f, 12, 500, 158, false)] // the tree's trunk is in the line of fire and would stop the shot
    [InlineData(60, 2, 500, 158, false)]
    [InlineData(8, 12, 505, 158, false)] // a wall beside the line of fire doesn't become see-through
    [InlineData(8, 70, 505, 158, false)] // a cliff doesn't become see-through
    [InlineData(60, 12, 500, 165, false)]
    public void Tree_beside_the_line_of_fire_becomes_see_through(
        float width, float height, float x, float z, bool isSeeThrough)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        Scenes.Root.Add(new Node("Tree", position: new(x, 5 + height / 2, z))
        {
            new Collider { Shape = ColliderShape.Box(width, height, 0.6f) },
        });
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Hawker, z: 200, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.PlayerCamera.Targets.NearestVehicle = enemy;
        battlefield.Advance(1);
        Assert.Equal(isSeeThrough, Scenes.MainCamera!.AimSeeThrough.Transparency > 0.9f);
    }

    [Fact]
    public void Tree_also_becomes_see_through_in_front_of_a_distant_bot()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var bot = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        var camera = Scenes.MainCamera!.Node;
        var tree = new Node("Tree") { new Collider { Shape = ColliderShape.Box(0.6f, 40, 0.6f) } };
        Scenes.Root.Add(tree);
        tree.Position = camera.Position + camera.Forward * 18 + camera.Right;
        for (var i = 0; i < 20; i++)
        {
            RoomBattle.MoveOthersBehind(ownVehicle, bot);
            bot.Node.Position = camera.Position + camera.Forward * 300;
            world.Advance(0.05);
        }
        Assert.InRange(Scenes.MainCamera.AimSeeThrough.Transparency, 0.9f, 1);
    }

    [Theory]
    [InlineData(false, 143)]
    [InlineData(true, 146)] // the player's vehicle is behind a large one
    public void Vehicle_between_camera_and_player_becomes_see_through(bool isLarge, float z)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var model = isLarge ? Tanks.Triton : Tanks.Mosquito;
        var ownVehicle = battlefield.AddVehicle(model);
        var vehicleBeside = battlefield.AddVehicle(Tanks.Hawker, x: 505, isMine: false);
        var vehicleInFront = battlefield.AddVehicle(model, z: z, isMine: false, isTeamA: false);
        battlefield.BeginBattle(ownVehicle, vehicleBeside, vehicleInFront);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.Advance(1);
        Assert.InRange(vehicleInFront.Models.Opacity, 0.2f, 0.5f); // an enemy stays partly visible
        Assert.Equal((1, 1), (ownVehicle.Models.Opacity, vehicleBeside.Models.Opacity));
        battlefield.PlayerCamera.OpenSniperView(ownVehicle.Node.Position + new Vector3(30, 1, 90));
        battlefield.Advance(2);
        Assert.Equal(1, vehicleInFront.Models.Opacity);
    }

    [Fact]
    public void Shield_of_a_friend_does_not_push_the_camera()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friend = battlefield.AddVehicle(Tanks.Hawker, z: 143, isMine: false);
        battlefield.BeginBattle(ownVehicle, friend);
        battlefield.FollowWithCamera(ownVehicle);
        battlefield.Advance(1);
        var positionWithoutShield = battlefield.PlayerCamera.Node.Position;
        friend.EnergyShield.Raise();
        battlefield.Advance(0.5);
        Assert.True(friend.EnergyShield.IsRaised);
        Assert.Equal(0, Vector3.Distance(positionWithoutShield, battlefield.PlayerCamera.Node.Position), tolerance: 0.1f);
    }

    [Fact]
    public void Camera_shows_every_vehicle_completely()
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true);
        foreach (var model in Tanks.All)
        {
            var ownVehicle = battlefield.AddVehicle(model);
            battlefield.BeginBattle(ownVehicle);
            battlefield.FollowWithCamera(ownVehicle);
            battlefield.Advance(0.5);
            var (min, max) = ownVehicle.IntactModel!.Get<Model>()!.Mesh!.BoundingBox;
            var bottomHeight = Scenes.MainCamera!.ToView(ownVehicle.Node.ToWorld(min with { X = 0, Y = 0 })).Y;
            Assert.True(bottomHeight > 0, $"{model.Name} is cut off at {bottomHeight:0.00}");
            Assert.True(Scenes.MainCamera.ToView(ownVehicle.IntactModel.ToWorld(max)).Y < 0.5f, $"{model.Name} covers the aim");
            ownVehicle.Node.Destroy();
        }
    }

    /// <summary>Returns the camera's position and the corners of its near plane.</summary>
    private static IEnumerable<Vector3> GetNearPlanePoints(Node camera)
    {
        yield return camera.Position;
        var halfHeight = 0.3f * MathF.Tan(Scenes.MainCamera!.FieldOfView * MathF.PI / 360);
        for (var i = 0; i < 4; i++)
            yield return camera.ToWorld(new(halfHeight * 16 / 9 * (i % 2 * 2 - 1), halfHeight * (i / 2 * 2 - 1), 0.3f));
    }
}
