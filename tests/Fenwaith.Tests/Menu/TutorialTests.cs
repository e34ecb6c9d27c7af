using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class TutorialTests
{
    [Theory]
    [InlineData("MOSQUITO")]
    [InlineData("RAVEN")] // a flying vehicle
    public void Tutorial_missions_are_completed_in_order_and_paid_once(string vehicleName)
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Root.Add(TestGame.CreateBackEnd());
        Preferences.Set(ProfileKeys.AccountName, "Ann");
        Secrets.Set(ProfileKeys.Password, "secret"); // without a password, the player would start with the first vehicle
        UserSettings.Instance.SelectedTankId = TankManager.Instance.ResolveIdByName(vehicleName);
        BottomPanelController.StartTutorial();
        game.Advance(0.5);
        var coins = UserSettings.Instance.Coins;
        var tutorial = TutorialManager.Instance!;
        var player = new ScriptedPlayer(game);
        var battle = GameManager.Instance!;
        var ownVehicle = battle.Vehicles.Own!;
        Assert.Equal(TankManager.Instance.ResolveIdByName(vehicleName), ownVehicle.TankId);
        Assert.Contains(ownVehicle.Weapons.Mounts, static mount => mount.Weapon != null);

        MoveTo(tutorial.Missions[1]); // reaching the destination has no effect before the mission starts
        Assert.Equal(TutorialMissionState.NotStarted, tutorial.Missions[1].State);
        foreach (var mission in tutorial.Missions)
        {
            Assert.Equal(TutorialMissionState.Active, mission.State);
            game.Advance(0.5);
            if (mission is TutorialMissionMoveTo) MoveTo(mission);
            // At this position, a temple hides the drone from the player.
            if (mission.Text == UiText.CannonLesson) ownVehicle.Node.Position = new(190, 8, 66);

            if (mission.Text == UiText.ScopeLesson || mission.Text == UiText.RocketLesson)
            {
                var wreck = FindDrone()!.Node;
                // Destroys the drone in a different way from the one that the mission requires.
                battle.Damage.Hit(wreck, 9999, ownVehicle.Node);
                game.Advance(0.1);
                Assert.Null(FindDrone());
                game.Advance(2);
                Assert.Equal(Terrain.Active!.HeightAt(FindDrone()!.Node.Position), FindDrone()!.Node.Position.Y, 0.1f);
                var awayFromDrone = Vector3.Normalize((wreck.Position - FindDrone()!.Node.Position) with { Y = 0 });
                ownVehicle.Node.Position = wreck.Position + 6 * awayFromDrone + Vector3.UnitY; // the wreck blocks the gun but not the view
                if (mission.Text == UiText.ScopeLesson)
                {
                    EncloseWithWalls(ownVehicle.Node.Position, distance: 45); // hides all positions where the drone would usually appear
                    game.Advance(8, 1 / 30.0);
                    Assert.InRange(Vector3.Distance(ownVehicle.Node.Position, FindDrone()!.Node.Position), 20, 62);
                }
            }

            var requiresPlayerAction = mission is TutorialMissionDestroy || mission.Text == UiText.ShieldLesson;
            if (requiresPlayerAction) Assert.Equal(TutorialMissionState.Active, mission.State);

            for (var time = 0.0; mission.State == TutorialMissionState.Active && time < 90; time += 0.1)
            {
                player.FollowTutorial(mission);
                game.Advance(0.1, 1 / 30.0);
            }
            Assert.Equal((mission.Text, TutorialMissionState.Ended), (mission.Text, mission.State));
        }
        game.Advance(4);
        Assert.Equal(coins + tutorial.RewardCoins, UserSettings.Instance.Coins);

        game.Press(Key.Enter);
        game.Advance(0.1);
        game.Release(Key.Enter);
        game.Advance(3);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);

        VehicleController? FindDrone() => battle.Vehicles.FindLivingEnemies().SingleOrDefault();

        static void EncloseWithWalls(Vector3 centre, float distance)
        {
            for (var side = 0; side < 4; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
                var wall = new Node("Wall", position: centre + distance * new Vector3(sin, 0, cos), rotation: new(0, side * 90, 0));
                wall.Add(new Collider { Shape = ColliderShape.Box(2 * distance, 80, 1) });
                Scenes.Root.Add(wall);
            }
        }

        void MoveTo(TutorialMission mission)
        {
            ownVehicle.Node.Position = new(300, 60, 60); // far away from all missions
            game.Advance(0.1);
            ownVehicle.Node.Position = mission.Node.Position + new Vector3(0, 2, 0);
            game.Advance(0.2);
        }
    }

    [Fact]
    public void Tutorial_drone_moves_closer_only_after_the_player_had_time_to_aim()
    {
        using var game = StartTutorial();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.Vehicles.FindLivingEnemies().Single().Node;
        var firstPosition = drone.Position;
        var ownPosition = GameManager.Instance.Vehicles.Own!.Node.Position;
        var sideDirection = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, firstPosition - ownPosition));
        var postCollider = new Collider { Shape = ColliderShape.Box(0.2f, 40, 0.2f) }; // this post is too thin to hide the drone
        Scenes.Root.Add(new Node("Post", position: (ownPosition + firstPosition) / 2 + 0.7f * sideDirection) { postCollider });
        game.Advance(28);
        Assert.Equal(firstPosition, drone.Position);
        game.Advance(3);
        Assert.NotEqual(firstPosition, drone.Position);
    }

    [Fact]
    public void Tutorial_drone_stays_in_view_of_a_player_who_waits_near_it()
    {
        using var game = StartTutorial();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.Vehicles.FindLivingEnemies().Single().Node;
        var dronePosition = drone.Position;
        var ownNode = GameManager.Instance.Vehicles.Own!.Node;
        ownNode.Position = dronePosition + 12 * Vector3.Normalize(ownNode.Position - dronePosition) + Vector3.UnitY;
        game.Advance(50);
        Assert.Equal(dronePosition, drone.Position);
    }

    /// <summary>After a minute, the drone has moved as close to the player as it ever does.</summary>
    [Fact]
    public void Tutorial_drone_is_destroyed_after_a_minute_even_if_the_player_keeps_missing()
    {
        using var game = StartTutorial();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.Vehicles.FindLivingEnemies().Single();
        game.Advance(65);
        Assert.False(drone.IsDestroyed); // the player hasn't fired yet
        GameStats.Instance.GetPlayerStats(GameManager.Instance.Vehicles.Own!.PlayerId).Shots++;
        game.Advance(15);
        Assert.True(drone.IsDestroyed);
    }

    [Fact]
    public void Tutorial_drone_appears_once_the_player_stops_and_moves_only_if_it_cannot_be_hit()
    {
        using var game = StartTutorial();
        game.Press(Key.W);
        game.Advance(2);
        SkipToFirstDrone();
        game.Advance(0.5);
        Assert.Empty(GameManager.Instance!.Vehicles.FindLivingEnemies());
        game.Release(Key.W);
        game.Advance(2.5);
        var drone = Assert.Single(GameManager.Instance.Vehicles.FindLivingEnemies()).Node;
        var firstPosition = drone.Position;
        var ownNode = GameManager.Instance.Vehicles.Own!.Node;

        game.MoveCapturedPointer(new(1200, 0)); // the player looks away from the drone
        game.Advance(8);
        Assert.Equal(firstPosition, drone.Position);
        Scenes.Root.Add(new Node("Wall", position: (ownNode.Position + firstPosition) / 2, rotation: ownNode.Angles)
        {
            new Collider { Shape = ColliderShape.Box(30, 80, 1) },
        });
        game.Press(Key.S); // the player drives on behind a wall
        game.Advance(8);
        Assert.Equal(firstPosition, drone.Position);
        game.Release(Key.S);
        game.Advance(8);
        Assert.NotEqual(firstPosition, drone.Position);
        Assert.True(TutorialManager.Instance!.Battle!.Targets.Sight.CanSeeAndHit(drone.Position));
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(7, true)] // the roof stops all rockets
    public void Rocket_lesson_can_be_completed_while_the_cannon_keeps_firing(int seconds, bool isUnderRoof)
    {
        using var game = StartTutorial();
        SkipToFirstDrone();
        var rocketMission = TutorialManager.Instance!.Missions.First(static mission => mission.Text == UiText.RocketLesson);
        var player = new ScriptedPlayer(game);
        var ownVehicle = GameManager.Instance!.Vehicles.Own!;
        for (var time = 0.0; !IsTargetLocked() && time < 40; time += 0.1) KeepFiring();
        Assert.True(IsTargetLocked());
        var drone = GameManager.Instance.Vehicles.FindLivingEnemies().Single();
        var dronePosition = drone.Node.Position;
        for (var time = 0.0; time < 50; time += 0.1) KeepFiring();
        Assert.False(drone.IsDestroyed);
        Assert.Equal(dronePosition, drone.Node.Position);
        if (isUnderRoof)
        {
            Scenes.Root.Add(new Node("Roof", position: dronePosition + 12 * Vector3.UnitY)
            {
                new Collider { Shape = ColliderShape.Box(40, 1, 40) },
            });
        }
        game.Press(Key.M);
        game.Advance(seconds, 1 / 30.0);
        Assert.Equal(TutorialMissionState.Ended, rocketMission.State);

        void KeepFiring()
        {
            player.Play(); // fires only the cannon
            game.Advance(0.1, 1 / 30.0);
        }

        bool IsTargetLocked() =>
            rocketMission.State == TutorialMissionState.Active && ownVehicle.rocketLocking!.lockState == LockState.locked;
    }

    [Fact]
    public void Arrow_points_to_a_drone_outside_the_scope()
    {
        using var game = StartTutorial();
        SkipToFirstDrone();
        game.MoveCapturedPointer(new(-120, 0)); // turns the camera by 18 degrees
        game.Advance(1);
        var arrow = TutorialManager.Instance!.Instructions.ToRight;
        Assert.False(arrow.IsEnabled);
        game.Press(Key.LeftShift);
        game.Advance(0.1);
        game.Release(Key.LeftShift);
        game.Advance(1);
        Assert.True(arrow.IsEnabled);
    }

    [Fact]
    public void Weapons_still_fire_after_a_long_break_in_the_tutorial()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Root.Add(TestGame.CreateBackEnd());
        BottomPanelController.StartTutorial();
        game.Advance(2);
        game.Advance(GameConfig.GameDurationInSeconds, 0.1);
        game.Press(Key.Space);
        game.Advance(10, 1 / 30.0);
        Assert.InRange(GameStats.Instance.GetMyPlayerStats().Shots, 10, 100);
    }

    [Fact]
    public void Tutorial_can_be_left_with_the_key_shown_on_the_screen()
    {
        using var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Root.Add(TestGame.CreateBackEnd());
        var coins = UserSettings.Instance.Coins;
        BottomPanelController.StartTutorial();
        game.Advance(1);
        Assert.NotNull(Scenes.Find("UITutorial"));
        game.Press(Key.Backspace);
        game.Advance(0.1);
        game.Release(Key.Backspace);
        game.Advance(3);
        Assert.Equal((AppConstant.SceneMainMenu, coins), (Scenes.Name, UserSettings.Instance.Coins));
    }

    private static GameHost StartTutorial()
    {
        var game = GameHost.Start(new() { Assemblies = GameAssemblies.Content });
        Scenes.Root.Add(TestGame.CreateBackEnd());
        BottomPanelController.StartTutorial();
        game.Advance(1);
        return game;
    }

    private static void SkipToFirstDrone()
    {
        var firstMissions = TutorialManager.Instance!.Missions.TakeWhile(static mission => mission is not TutorialMissionDestroy);
        foreach (var mission in firstMissions) mission.End();
    }
}
