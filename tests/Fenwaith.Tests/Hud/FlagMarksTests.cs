using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests where flags are placed and how their markers are shown.</summary>
public sealed class FlagMarksTests
{
    [Fact]
    public void Flag_progress_is_shown_and_a_carried_flag_does_not_cover_the_crosshair()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        var (bar, marks) = (Scenes.Find("FlagClaim")!.Get<FlagClaimBar>()!, new List<ObjectiveMarker>());
        Scenes.Root.GetBelow(marks);
        var alarm = marks.Single(static mark => mark.IsEnemy).Alarm;
        Assert.Equal((false, false), (bar.Panel.IsOn, alarm.IsOn));
        own.Node.Place(flag.Node.Position + new Vector3(3, 1, 0), own.Node.Rotation);
        world.Until(() => flag.TakingProgress > 0.2f, atMost: 3);
        Assert.True(bar.Panel.IsOn);
        Assert.Equal(flag.TakingProgress, bar.Progress.Fill, tolerance: 0.05f);
        world.Until(() => alarm.IsOn, atMost: 0.7);
        world.Until(() => flag.IsOn(own), atMost: 5);
        world.Advance(0.1);
        // Checks the foot and the top of the flagpole, and the end of the cloth.
        foreach (var point in (Vector3[])[default, new(0, 7.5f, 0), new(3.7f, 5, 0)])
            Assert.InRange(Scenes.MainCamera!.ToScreen(flag.Flag.ToWorld(point)).X, 0, Screen.Width / 2f - 40);
    }

    [Fact]
    public void Flag_stays_attached_to_its_carrier_without_covering_the_crosshair()
    {
        using var world = new RoomBattle(vehicle: Tanks.Seth.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        Give(flag, own);
        world.Advance(1);
        foreach (var lean in (ReadOnlySpan<float>)[-25, 25])
        {
            own.Node.Rotation = Rotations.FromAngles(new(0, Scenes.MainCamera!.Node.Angles.Y, lean));
            flag.LateFrame();
            var foot = own.Node.ToLocal(flag.Flag.Position);
            Assert.InRange(foot.X, -1, -0.8f);
            Assert.InRange(Scenes.MainCamera.ToScreen(flag.Flag.ToWorld(new(0, 4, 0))).X, 0, Screen.Width / 2f - 40);
        }

        var parts = new List<Model>();
        flag.Flag.GetBelow(parts);
        Assert.DoesNotContain(parts, static part => part.BecomesSeeThrough);
        Give(flag, RoomBattle.Battle.GetAllTankControllers().First(tank => tank != own && !tank.IsEnemy));
        world.Advance(0.1);
        // A flagpole carried by a friend could hide the player's vehicle.
        Assert.All(parts, static part => Assert.True(part.BecomesSeeThrough));
    }

    [Fact]
    public void Flag_stands_on_the_ground_after_its_carrier_exploded()
    {
        using var world = new RoomBattle(vehicle: Tanks.Seth.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        var robots = RoomBattle.Battle.GetAllTankControllers().OfType<RobotVehicleController>();
        var robot = robots.First(static robot => GameNetwork.FlipCoin(robot.PlayerId));
        Give(flag, robot);
        robot.DestroyTank();
        world.Advance(0.1);
        Assert.InRange(flag.Flag.Position.Y - Terrain.Active!.HeightAt(flag.Flag.Position), -1, 0);
    }

    [Fact]
    public void Marker_of_the_players_flag_is_above_the_thiefs_name_and_points_home_while_the_player_carries_it()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var battle = RoomBattle.Battle;
        var gui = GameGuiManager.Instance!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy);
        var own = battle.GetMyTankController()!;
        var thief = battle.GetEnemyLiveTank()[0];
        var marks = new List<ObjectiveMarker>();
        var labels = new List<OverheadLabel>();
        Scenes.Root.GetBelow(marks);
        gui.OtmLayer!.GetBelow(labels);
        var mark = marks.Single(static mark => !mark.IsEnemy);
        RoomBattle.MoveOthersBehind(own, thief);
        Give(flag, thief);
        thief.Node.Position = own.Node.ToWorld(new(0, 1, 45));
        thief.IsSpotted = true;
        world.Advance(0.3); // until the marker has moved aside
        var name = labels.Single(static label => label.Plate.IsLive).Plate;
        Assert.True(mark.Mark.IsOn);
        var footOfMetres = mark.Metres.Node.Position.Y - mark.Metres.TextSize.Y / 2;
        var topOfName = name.Position.Y + name.Area.Size.Y / 2;
        Assert.InRange(footOfMetres, topOfName - 4, Screen.Height);

        Give(flag, own);
        world.Advance(0.1);
        Assert.True(gui.ctfDeliverTheFlag!.IsOn && mark.Mark.IsOn);
        Assert.Equal(flag.Node.Position.Z, flag.MarkerPosition.Z);
    }

    [Fact]
    public void Markers_of_both_flags_do_not_overlap_at_the_same_position()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var thief = RoomBattle.Battle.GetEnemyLiveTank()[0];
        var marks = new List<ObjectiveMarker>();
        Scenes.Root.GetBelow(marks);
        RoomBattle.MoveOthersBehind(own, thief);
        Give(CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy), thief);
        thief.Node.Position = own.Node.ToWorld(new(0, 1, 45));
        thief.IsSpotted = true;
        CtfManager.Instance.Flags.Single(static flag => flag.IsEnemy).Node.Position = thief.Node.Position;
        world.Advance(0.3);
        Assert.All(marks, static mark => Assert.True(mark.Mark.IsOn));
        Assert.InRange(Vector3.Distance(marks[0].Mark.Position, marks[1].Mark.Position), 70, 200);
    }

    [Fact]
    public void Flag_markers_do_not_cover_the_message_board()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (board, marks) = (ChatBoardManager.Instance!, new List<ObjectiveMarker>());
        Scenes.Root.GetBelow(marks);
        foreach (var flag in CtfManager.Instance!.Flags) // so close that the flags are below the visible area
            flag.Node.Position = RoomBattle.Battle.GetMyTankController()!.Node.ToWorld(new(flag.IsEnemy ? -30 : 30, 0, 0));
        for (var look = 0; look < 36; look++)
        {
            foreach (var line in board.chatMessages) line.Text = "Somebody destroyed somebody else who was driving by";
            board.AddLocalInfoMessage(board.chatMessages[0].Text, "ffffffff", with_audio: false);
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(10, 0);
            world.Advance(0.3); // until the markers have moved aside
            foreach (var mark in marks)
            {
                var place = mark.Metres.Node.Position;
                Assert.False(mark.Mark.IsOn && board.Backdrop!.Node.Area.Contains(new(place.X, place.Y)),
                    $"{mark.Metres.Text} is covered");
            }
        }
    }

    /// <summary>After a reconnect, the game first receives the state of the room, and then the vehicles one by one.</summary>
    [Fact]
    public void Flag_marker_names_the_carrier_as_soon_as_the_vehicle_appears()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var marks = new List<ObjectiveMarker>();
        Scenes.Root.GetBelow(marks);
        var thief = RoomBattle.Battle.GetEnemyLiveTank()[0];
        var id = thief.PlayerId;
        Give(CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy), thief);
        thief.PlayerId = -1;
        BattleEvents.VehiclesChanged(RoomBattle.Battle.GetAllTankControllers());
        world.Advance(0.1);
        thief.PlayerId = id;
        BattleEvents.VehiclesChanged(RoomBattle.Battle.GetAllTankControllers());
        world.Advance(0.1);
        var state = marks.Single(static mark => !mark.IsEnemy).State;
        Assert.Equal(ChatBoardManager.NameOf(thief), state.Text);
        thief.DestroyTank();
        world.Advance(0.1);
        Assert.Equal(Words.FlagDropped.ToString(), state.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Flag_markers_do_not_cover_buttons_or_the_players_vehicle(bool isTouch)
    {
        using var world = new RoomBattle(isTouch: isTouch, vehicle: Tanks.Seth.GetTankID());
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var (gui, marks) = (GameGuiManager.Instance!, new List<ObjectiveMarker>());
        Scenes.Root.GetBelow(marks);
        Node[] buttons = [gui.cameraButton!, gui.gameHudController.commandsButton!];
        var hud = gui.gameHudController;
        if (isTouch) buttons = [.. buttons, hud.digitalJoy!.Node, Scenes.Find("StrafeRight")!, hud.fireButton!, hud.fireButtonRockets!];
        for (var look = 0; look < 90; look++)
        {
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(4, 0);
            world.Advance(0.05);
            foreach (var mark in marks)
            {
                var fromMiddle = mark.Mark.Position - new Vector3(Screen.Width, Screen.Height, 0) / 2;
                var isOnVehicle = mark.Arrow.IsLive && fromMiddle.Y < 0 && MathF.Abs(fromMiddle.X) < 250;
                Assert.False(isOnVehicle, $"{mark.Metres.Text} looks carried");
                foreach (var button in buttons)
                {
                    // The label with the key's name extends further into the screen.
                    var outermost = isTouch ? button : button.Child(button.ChildCount - 1);
                    var edge = outermost.Area;
                    var low = edge.Corner(0);
                    var high = edge.Corner(2);
                    var place = mark.Metres.Node.Position;
                    var half = mark.Metres.TextSize / 2;
                    var isBeside = place.X + half.X <= low.X || place.X - half.X >= high.X;
                    var isAboveOrBelow = place.Y + half.Y <= low.Y || place.Y - half.Y >= high.Y;
                    Assert.True(isBeside || isAboveOrBelow || !mark.Mark.IsOn, $"{mark.Metres.Text} covers {button.Name}");
                }
            }
        }
    }

    [Fact]
    public void Marker_of_a_flag_on_a_hill_does_not_jump_when_the_player_turns_away()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var marks = new List<ObjectiveMarker>();
        Scenes.Root.GetBelow(marks);
        foreach (var flag in CtfManager.Instance!.Flags) flag.Node.Position += new Vector3(0, 40, 0);
        world.Advance(1);
        for (var look = 0; look < 180; look++)
        {
            float[] before = [.. marks.Select(static mark => mark.Mark.Position.Y)];
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(2, 0);
            world.Advance(1 / 60.0);
            for (var i = 0; i < marks.Count; i++) Assert.Equal(before[i], marks[i].Mark.Position.Y, tolerance: 60f);
        }
    }

    private static void Give(CtfFlag flag, VehicleController vehicle)
    {
        var key = RoomPropsManager.FlagKey(flag.IsTeamA);
        CtfManager.Instance!.ApplyRoomChanges(new Dictionary<string, Value> { [key] = vehicle.PlayerId });
    }
}
