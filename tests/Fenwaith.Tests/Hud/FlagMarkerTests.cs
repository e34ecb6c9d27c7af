using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests where flags are placed and how their markers are shown.</summary>
public sealed class FlagMarkerTests
{
    [Fact]
    public void Flag_progress_is_shown_and_a_carried_flag_does_not_cover_the_crosshair()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        var (progressBar, markers) = (Scenes.Find("FlagClaim")!.Get<FlagClaimBar>()!, new List<ObjectiveStatus>());
        Scenes.Root.GetBelow(markers);
        var alarmLight = markers.Single(static marker => marker.IsEnemy).AlarmLight;
        Assert.Equal((false, false), (progressBar.Panel.IsOn, alarmLight.IsOn));
        ownVehicle.Node.Place(flag.Node.Position + new Vector3(3, 1, 0), ownVehicle.Node.Rotation);
        world.AdvanceUntil(() => flag.CaptureProgress > 0.2f, maxSeconds: 3);
        Assert.True(progressBar.Panel.IsOn);
        Assert.Equal(flag.CaptureProgress, progressBar.Progress.Fill, tolerance: 0.05f);
        world.AdvanceUntil(() => alarmLight.IsOn, maxSeconds: 0.7);
        world.AdvanceUntil(() => flag.IsCarriedBy(ownVehicle), maxSeconds: 5);
        world.Advance(0.1);
        // Checks the bottom and the top of the flagpole, and the outer end of the flag.
        foreach (var point in (Vector3[])[default, new(0, 7.5f, 0), new(3.7f, 5, 0)])
            Assert.InRange(Scenes.MainCamera!.ToScreen(flag.Flag.ToWorld(point)).X, 0, Screen.Width / 2f - 40);
    }

    [Fact]
    public void Flag_stays_attached_to_its_carrier_without_covering_the_crosshair()
    {
        using var world = new RoomBattle(vehicleId: Tanks.Seth.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        GiveFlag(flag, ownVehicle);
        world.Advance(1);
        foreach (var leanDegrees in (ReadOnlySpan<float>)[-25, 25])
        {
            ownVehicle.Node.Rotation = Rotations.FromAngles(new(0, Scenes.MainCamera!.Node.Angles.Y, leanDegrees));
            flag.OnLateFrame();
            var footPosition = ownVehicle.Node.ToLocal(flag.Flag.Position);
            Assert.InRange(footPosition.X, -1, -0.8f);
            Assert.InRange(Scenes.MainCamera.ToScreen(flag.Flag.ToWorld(new(0, 4, 0))).X, 0, Screen.Width / 2f - 40);
        }

        var models = new List<Model>();
        flag.Flag.GetBelow(models);
        Assert.DoesNotContain(models, static model => model.BecomesSeeThrough);
        GiveFlag(flag, RoomBattle.Battle.Vehicles.All.First(vehicle => vehicle != ownVehicle && !vehicle.IsEnemy));
        world.Advance(0.1);
        // A flag carried by a friend becomes see-through, because it could hide the player's vehicle.
        Assert.All(models, static model => Assert.True(model.BecomesSeeThrough));
    }

    [Fact]
    public void Flag_stands_on_the_ground_after_its_carrier_exploded()
    {
        using var world = new RoomBattle(vehicleId: Tanks.Seth.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var flag = CtfManager.Instance!.Flags.Single(static flag => flag.IsEnemy);
        var robots = RoomBattle.Battle.Vehicles.All.OfType<RobotVehicleController>();
        var robot = robots.First(static robot => GameNetwork.Client.Room.FlipCoin(robot.PlayerId));
        GiveFlag(flag, robot);
        robot.Explode();
        world.Advance(0.1);
        Assert.InRange(flag.Flag.Position.Y - Terrain.Active!.HeightAt(flag.Flag.Position), -1, 0);
    }

    [Fact]
    public void Marker_of_the_players_flag_is_above_the_thiefs_name_and_points_home_while_the_player_carries_it()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var battle = RoomBattle.Battle;
        var guiManager = GameGuiManager.Instance!;
        var flag = CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy);
        var ownVehicle = battle.Vehicles.Own!;
        var thief = battle.Vehicles.FindLivingEnemies()[0];
        var markers = new List<ObjectiveStatus>();
        var labels = new List<OverheadLabel>();
        Scenes.Root.GetBelow(markers);
        guiManager.LabelLayer.GetBelow(labels);
        var marker = markers.Single(static marker => !marker.IsEnemy);
        RoomBattle.MoveOthersBehind(ownVehicle, thief);
        GiveFlag(flag, thief);
        thief.Node.Position = ownVehicle.Node.ToWorld(new(0, 1, 45));
        thief.IsSpotted = true;
        world.Advance(0.3); // waits until the marker has moved aside
        var namePlate = labels.Single(static label => label.NamePlate.IsLive).NamePlate;
        Assert.True(marker.Marker.Node.IsOn);
        var distanceBottom = marker.Marker.DistanceLabel.Node.Position.Y - marker.Marker.DistanceLabel.TextSize.Y / 2;
        var nameTop = namePlate.Position.Y + namePlate.Area.Size.Y / 2;
        Assert.InRange(distanceBottom, nameTop - 4, Screen.Height);

        GiveFlag(flag, ownVehicle);
        world.Advance(0.1);
        Assert.True(guiManager.FlagMessages.BringFlagHome.IsOn && marker.Marker.Node.IsOn);
        Assert.Equal(flag.Node.Position.Z, flag.MarkerPosition.Z);
    }

    [Fact]
    public void Markers_of_both_flags_do_not_overlap_at_the_same_position()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var thief = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        var markers = new List<ObjectiveStatus>();
        Scenes.Root.GetBelow(markers);
        RoomBattle.MoveOthersBehind(ownVehicle, thief);
        GiveFlag(CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy), thief);
        thief.Node.Position = ownVehicle.Node.ToWorld(new(0, 1, 45));
        thief.IsSpotted = true;
        CtfManager.Instance.Flags.Single(static flag => flag.IsEnemy).Node.Position = thief.Node.Position;
        world.Advance(0.3);
        Assert.All(markers, static marker => Assert.True(marker.Marker.Node.IsOn));
        Assert.InRange(Vector3.Distance(markers[0].Marker.Node.Position, markers[1].Marker.Node.Position), 70, 200);
    }

    [Fact]
    public void Flag_markers_do_not_cover_the_message_board()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var (chatBoard, markers) = (ChatBoardManager.Instance!, new List<ObjectiveStatus>());
        Scenes.Root.GetBelow(markers);
        foreach (var flag in CtfManager.Instance!.Flags) // places the flags so close to the vehicle that the camera doesn't show them
            flag.Node.Position = RoomBattle.Battle.Vehicles.Own!.Node.ToWorld(new(flag.IsEnemy ? -30 : 30, 0, 0));
        for (var step = 0; step < 36; step++)
        {
            foreach (var label in chatBoard.chatMessages) label.Text = "Somebody destroyed somebody else who was driving by";
            chatBoard.AddText(chatBoard.chatMessages[0].Text, "ffffffff", hasSound: false);
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(10, 0);
            world.Advance(0.3); // waits until the markers have moved aside
            foreach (var marker in markers)
            {
                var position = marker.Marker.DistanceLabel.Node.Position;
                Assert.False(marker.Marker.Node.IsOn && chatBoard.Board.Background.Node.Area.Contains(new(position.X, position.Y)),
                    $"{marker.Marker.DistanceLabel.Text} is covered");
            }
        }
    }

    /// <summary>After a reconnect, the game first receives the state of the room, and then the vehicles one by one.</summary>
    [Fact]
    public void Flag_marker_names_the_carrier_as_soon_as_the_vehicle_appears()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var markers = new List<ObjectiveStatus>();
        Scenes.Root.GetBelow(markers);
        var thief = RoomBattle.Battle.Vehicles.FindLivingEnemies()[0];
        var playerId = thief.PlayerId;
        GiveFlag(CtfManager.Instance!.Flags.Single(static flag => !flag.IsEnemy), thief);
        thief.PlayerId = -1;
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(RoomBattle.Battle.Vehicles.All);
        world.Advance(0.1);
        thief.PlayerId = playerId;
        foreach (var listener in IBattleListener.All) listener.OnVehiclesChanged(RoomBattle.Battle.Vehicles.All);
        world.Advance(0.1);
        var stateLabel = markers.Single(static marker => !marker.IsEnemy).Text;
        Assert.Equal(ChatBoardManager.GetColoredName(thief), stateLabel.Text);
        thief.Explode();
        world.Advance(0.1);
        Assert.Equal(UiText.FlagDropped.ToString(), stateLabel.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Flag_markers_do_not_cover_buttons_or_the_players_vehicle(bool isTouch)
    {
        using var world = new RoomBattle(isTouch: isTouch, vehicleId: Tanks.Seth.GetTankID());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var (guiManager, markers) = (GameGuiManager.Instance!, new List<ObjectiveStatus>());
        Scenes.Root.GetBelow(markers);
        Node[] buttons = [guiManager.GunSights.CameraButton, guiManager.ControlPanel.Chat.OpenListButton];
        var hud = guiManager.ControlPanel;
        if (isTouch) buttons = [.. buttons, hud.digitalJoy!.Node, Scenes.Find("StrafeRight")!, hud.fireButton, hud.fireButtonRockets];
        for (var step = 0; step < 90; step++)
        {
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(4, 0);
            world.Advance(0.05);
            foreach (var marker in markers)
            {
                var offsetFromCentre = marker.Marker.Node.Position - new Vector3(Screen.Width, Screen.Height, 0) / 2;
                var isOnVehicle = marker.Marker.Arrow.IsLive && offsetFromCentre.Y < 0 && MathF.Abs(offsetFromCentre.X) < 250;
                Assert.False(isOnVehicle, $"{marker.Marker.DistanceLabel.Text} looks carried");
                foreach (var button in buttons)
                {
                    // The label with a button's key extends further into the screen than the button itself.
                    var outermostNode = isTouch ? button : button.Child(button.ChildCount - 1);
                    var buttonArea = outermostNode.Area;
                    var min = buttonArea.BottomLeft;
                    var max = buttonArea.TopRight;
                    var position = marker.Marker.DistanceLabel.Node.Position;
                    var halfSize = marker.Marker.DistanceLabel.TextSize / 2;
                    var isBeside = position.X + halfSize.X <= min.X || position.X - halfSize.X >= max.X;
                    var isAboveOrBelow = position.Y + halfSize.Y <= min.Y || position.Y - halfSize.Y >= max.Y;
                    Assert.True(isBeside || isAboveOrBelow || !marker.Marker.Node.IsOn, $"{marker.Marker.DistanceLabel.Text} covers {button.Name}");
                }
            }
        }
    }

    [Fact]
    public void Marker_of_a_flag_on_a_hill_does_not_jump_when_the_player_turns_away()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var markers = new List<ObjectiveStatus>();
        Scenes.Root.GetBelow(markers);
        foreach (var flag in CtfManager.Instance!.Flags) flag.Node.Position += new Vector3(0, 40, 0);
        world.Advance(1);
        for (var step = 0; step < 180; step++)
        {
            float[] previousHeights = [.. markers.Select(static marker => marker.Marker.Node.Position.Y)];
            RoomBattle.Battle.playerCamera!.UpdateCameraPositionByAutoAim(2, 0);
            world.Advance(1 / 60.0);
            for (var i = 0; i < markers.Count; i++) Assert.Equal(previousHeights[i], markers[i].Marker.Node.Position.Y, tolerance: 60f);
        }
    }

    private static void GiveFlag(CtfFlag flag, VehicleController vehicle)
    {
        var flagKey = RoomObjectives.GetFlagKey(flag.IsTeamA);
        CtfManager.Instance!.ApplyRoomChanges(new Dictionary<string, Value> { [flagKey] = vehicle.PlayerId });
    }
}
