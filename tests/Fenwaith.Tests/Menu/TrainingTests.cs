using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class TrainingTests
{
    [Theory]
    [InlineData("MOSQUITO")]
    [InlineData("RAVEN")] // a flying vehicle
    public void Tutorial_missions_are_completed_in_order_and_paid_once(string vehicle)
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Root.Add(TestGame.BackEnd());
        Preferences.Set(ProfileKeys.AccountName, "Ann");
        Secrets.Set(ProfileKeys.Password, "secret"); // without a password, the player would start with the first vehicle
        UserSettings.Instance.SelectedTankId = TankManager.Instance.ResolveIdByName(vehicle);
        BottomPanelController.StartTutorial();
        game.Advance(0.5);
        var coins = UserSettings.Instance.Coins;
        var training = TutorialManager.Instance!;
        var player = new ScriptedPlayer(game);
        var battle = GameManager.Instance!;
        var own = battle.GetMyTankController()!;
        Assert.Equal(TankManager.Instance.ResolveIdByName(vehicle), own.TankId);
        Assert.Contains(own.WeaponHubs, static hub => hub.weapon != null);

        GoTo(training.missions[1]); // this mission hasn't started yet
        Assert.Equal(TutorialMissionState.NotStarted, training.missions[1].stateMission);
        foreach (var mission in training.missions)
        {
            Assert.Equal(TutorialMissionState.Active, mission.stateMission);
            game.Advance(0.5);
            if (mission is TutorialMissionMoveTo) GoTo(mission);
            // From there, a temple hides the drone.
            if (mission.missionText == Words.TeachGuns) own.Node.Position = new(190, 8, 66);

            if (mission.missionText == Words.TeachScope || mission.missionText == Words.TeachRockets)
            {
                var wreck = Drone()!.Node;
                battle.HitTankByHP(wreck, 9999, own.Node); // the drone is destroyed in another way than the mission requires
                game.Advance(0.1);
                Assert.Null(Drone());
                game.Advance(2);
                Assert.Equal(Terrain.Active!.HeightAt(Drone()!.Node.Position), Drone()!.Node.Position.Y, 0.1f);
                var behind = Vector3.Normalize((wreck.Position - Drone()!.Node.Position) with { Y = 0 });
                own.Node.Position = wreck.Position + 6 * behind + Vector3.UnitY; // the wreck blocks the gun but not the view
                if (mission.missionText == Words.TeachScope)
                {
                    Enclose(own.Node.Position, metres: 45); // hides all positions where the drone would usually appear
                    game.Advance(8, 1 / 30.0);
                    Assert.InRange(Vector3.Distance(own.Node.Position, Drone()!.Node.Position), 20, 62);
                }
            }

            var isUpToHim = mission is TutorialMissionDestroy || mission.missionText == Words.TeachShield;
            if (isUpToHim) Assert.Equal(TutorialMissionState.Active, mission.stateMission);

            for (var time = 0.0; mission.stateMission == TutorialMissionState.Active && time < 90; time += 0.1)
            {
                player.FollowTutorial(mission);
                game.Advance(0.1, 1 / 30.0);
            }
            Assert.Equal((mission.missionText, TutorialMissionState.Ended), (mission.missionText, mission.stateMission));
        }
        game.Advance(4);
        Assert.Equal(coins + training.bonus, UserSettings.Instance.Coins);

        game.Press(Key.Enter);
        game.Advance(0.1);
        game.Release(Key.Enter);
        game.Advance(3);
        Assert.Equal(AppConstant.SceneMainMenu, Scenes.Name);

        VehicleController? Drone() => battle.GetEnemyLiveTank().SingleOrDefault();

        static void Enclose(Vector3 middle, float metres)
        {
            for (var side = 0; side < 4; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.PI / 2);
                var wall = new Node("Wall", at: middle + metres * new Vector3(sine, 0, cosine), turn: new(0, side * 90, 0));
                wall.Add(new Collider { Shape = ColliderShape.Box(2 * metres, 80, 1) });
                Scenes.Root.Add(wall);
            }
        }

        void GoTo(TutorialMission mission)
        {
            own.Node.Position = new(300, 60, 60); // far away from all missions
            game.Advance(0.1);
            own.Node.Position = mission.Node.Position + new Vector3(0, 2, 0);
            game.Advance(0.2);
        }
    }

    [Fact]
    public void Tutorial_drone_moves_closer_only_after_the_player_had_time_to_aim()
    {
        using var game = Start();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.GetEnemyLiveTank().Single().Node;
        var first = drone.Position;
        var own = GameManager.Instance.GetMyTankController()!.Node.Position;
        var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, first - own));
        var post = new Collider { Shape = ColliderShape.Box(0.2f, 40, 0.2f) }; // this post is too thin to hide the drone
        Scenes.Root.Add(new Node("Post", at: (own + first) / 2 + 0.7f * aside) { post });
        game.Advance(28);
        Assert.Equal(first, drone.Position);
        game.Advance(3);
        Assert.NotEqual(first, drone.Position);
    }

    [Fact]
    public void Tutorial_drone_stays_in_view_of_a_player_who_waits_near_it()
    {
        using var game = Start();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.GetEnemyLiveTank().Single().Node;
        var place = drone.Position;
        var own = GameManager.Instance.GetMyTankController()!.Node;
        own.Position = place + 12 * Vector3.Normalize(own.Position - place) + Vector3.UnitY;
        game.Advance(50);
        Assert.Equal(place, drone.Position);
    }

    /// <summary>After a minute, the drone has come as close as it ever does.</summary>
    [Fact]
    public void Tutorial_drone_is_destroyed_after_a_minute_even_if_the_player_keeps_missing()
    {
        using var game = Start();
        SkipToFirstDrone();
        game.Advance(0.5);
        var drone = GameManager.Instance!.GetEnemyLiveTank().Single();
        game.Advance(65);
        Assert.False(drone.IsDestroyed); // the player hasn't fired yet
        GameStats.Instance.PlayerFireShell(GameManager.Instance.GetMyTankController()!.PlayerId);
        game.Advance(15);
        Assert.True(drone.IsDestroyed);
    }

    [Fact]
    public void Tutorial_drone_appears_once_the_player_stops_and_moves_only_if_it_cannot_be_hit()
    {
        using var game = Start();
        game.Press(Key.W);
        game.Advance(2);
        SkipToFirstDrone();
        game.Advance(0.5);
        Assert.Empty(GameManager.Instance!.GetEnemyLiveTank());
        game.Release(Key.W);
        game.Advance(2.5);
        var drone = Assert.Single(GameManager.Instance.GetEnemyLiveTank()).Node;
        var first = drone.Position;
        var own = GameManager.Instance.GetMyTankController()!.Node;

        game.MoveCapturedPointer(new(1200, 0)); // the player looks away from the drone
        game.Advance(8);
        Assert.Equal(first, drone.Position);
        Scenes.Root.Add(new Node("Wall", at: (own.Position + first) / 2, turn: own.Angles)
        {
            new Collider { Shape = ColliderShape.Box(30, 80, 1) },
        });
        game.Press(Key.S); // the player drives on behind a wall
        game.Advance(8);
        Assert.Equal(first, drone.Position);
        game.Release(Key.S);
        game.Advance(8);
        Assert.NotEqual(first, drone.Position);
        Assert.True(TutorialManager.IsInReach(drone.Position));
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(7, true)] // the roof stops all rockets
    public void Rocket_lesson_can_be_completed_while_the_cannon_keeps_firing(int seconds, bool isBelowRoof)
    {
        using var game = Start();
        SkipToFirstDrone();
        var rockets = TutorialManager.Instance!.missions.First(static lesson => lesson.missionText == Words.TeachRockets);
        var player = new ScriptedPlayer(game);
        var own = GameManager.Instance!.GetMyTankController()!;
        for (var time = 0.0; !IsLearnt() && time < 40; time += 0.1) FireOn();
        Assert.True(IsLearnt());
        var drone = GameManager.Instance.GetEnemyLiveTank().Single();
        var place = drone.Node.Position;
        for (var time = 0.0; time < 50; time += 0.1) FireOn();
        Assert.False(drone.IsDestroyed);
        Assert.Equal(place, drone.Node.Position);
        if (isBelowRoof)
        {
            Scenes.Root.Add(new Node("Roof", at: place + 12 * Vector3.UnitY)
            {
                new Collider { Shape = ColliderShape.Box(40, 1, 40) },
            });
        }
        game.Press(Key.M);
        game.Advance(seconds, 1 / 30.0);
        Assert.Equal(TutorialMissionState.Ended, rockets.stateMission);

        void FireOn()
        {
            player.Play(); // fires only the cannon
            game.Advance(0.1, 1 / 30.0);
        }

        bool IsLearnt() =>
            rockets.stateMission == TutorialMissionState.Active && own.rocketLocking!.lockState == LockState.locked;
    }

    [Fact]
    public void Arrow_points_to_a_drone_outside_the_scope()
    {
        using var game = Start();
        SkipToFirstDrone();
        game.MoveCapturedPointer(new(-120, 0)); // turns the camera by 18 degrees
        game.Advance(1);
        var sign = TutorialManager.Instance!.uiManager.ToRight;
        Assert.False(sign.IsEnabled);
        game.Press(Key.LeftShift);
        game.Advance(0.1);
        game.Release(Key.LeftShift);
        game.Advance(1);
        Assert.True(sign.IsEnabled);
    }

    [Fact]
    public void Weapons_still_fire_after_a_long_break_in_the_tutorial()
    {
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Root.Add(TestGame.BackEnd());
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
        using var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Root.Add(TestGame.BackEnd());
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

    private static GameHost Start()
    {
        var game = GameHost.Start(new() { Content = WholeGame.Content });
        Scenes.Root.Add(TestGame.BackEnd());
        BottomPanelController.StartTutorial();
        game.Advance(1);
        return game;
    }

    private static void SkipToFirstDrone()
    {
        var before = TutorialManager.Instance!.missions.TakeWhile(static lesson => lesson is not TutorialMissionDestroy);
        foreach (var lesson in before) lesson.StopMission();
    }
}
