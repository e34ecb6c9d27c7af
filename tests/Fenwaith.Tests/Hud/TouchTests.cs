using System.IO;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class TouchTests
{
    private static GameHost Game => GameHost.Current!;
    private static GameManager Battle => RoomBattle.Battle;
    private static GameHudController Hud => GameGuiManager.Instance!.ControlPanel;

    private static Vector2 GetScreenPosition(Node node) => new(node.Position.X, node.Position.Y);

    [Fact]
    public void Touch_controls_can_drive_aim_and_fire_at_the_same_time()
    {
        using var world = new RoomBattle(isTouch: true);
        world.AdvanceUntil(static () => GameManager.IsReady && Battle.Vehicles.Own != null, maxSeconds: 30);
        Game.MovePointer(new(150, 230)); // the player already touches the joystick before the battle starts
        Game.PressPointer();
        world.AdvanceUntil(static () => Battle.IsGameStarted, maxSeconds: 30);
        var ownVehicle = Battle.Vehicles.Own!;
        var stats = GameStats.Instance.GetMyPlayerStats();
        var joystick = Hud.digitalJoy!;
        var startPosition = ownVehicle.Node.Position;
        world.Advance(3);
        Assert.True(ownVehicle.Node.ToLocal(startPosition).Z < -3, "the joystick doesn't drive the vehicle");

        var startHeading = Battle.playerCamera!.Node.Angles.Y;
        Game.Touch(1, new(1100, 600));
        for (var x = 1100; x <= 1300; x += 20)
        {
            Game.Touch(1, new(x, 600));
            world.Advance(RoomBattle.StepSeconds);
        }
        var degreesTurned = Angles.ToSigned(Battle.playerCamera.Node.Angles.Y - startHeading);
        Assert.True(degreesTurned > 20, "swiping doesn't turn the camera");
        Game.LiftFinger(1);
        world.Advance(0.1);
        Assert.Equal(0, stats.Shots); // a swipe must not fire a shot

        Game.Touch(1, GetScreenPosition(Hud.fireButton!));
        world.Advance(0.5);
        Assert.True(stats.Shots > 0 && joystick.Throttle > 0.5f, "the player can't fire while driving");
        Game.Touch(2, new(1100, 600));
        world.Advance(0.1);
        Game.LiftFinger(2);
        world.Advance(0.1);
        var shots = stats.Shots;
        world.Advance(8);
        Assert.True(stats.Shots > shots, "lifting another finger stops the fire");
        Game.LiftFinger(1);
        world.Advance(8);
        shots = stats.Shots;
        Game.Touch(1, new(1100, 600));
        world.Advance(0.1);
        Game.LiftFinger(1);
        world.Advance(0.3);
        Assert.True(stats.Shots > shots, "a tap doesn't fire");

        Game.Touch(1, GetScreenPosition(Hud.MenuButton!));
        world.Advance(0.1);
        Game.LiftFinger(1);
        world.Advance(0.3);
        Assert.True(Battle.IsActiveWindowGameMenu());
        Assert.Equal((0, 0), (joystick.Throttle, DrivingInput.Instance.Throttle));
    }

    [Fact]
    public void Joystick_appears_at_the_start_of_each_battle()
    {
        using var world = new RoomBattle(isTouch: true);
        for (var battle = 0; battle < 2; battle++)
        {
            if (battle > 0) Scenes.Find("GameResults")!.Get<ResultsPage>()!.OnClickPlayButton();
            world.AdvanceUntil(static () => GameManager.IsReady && Battle.Vehicles.Own != null, maxSeconds: 40);
            Assert.False(Hud.digitalJoy!.Node.IsOn);
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 40);
            Assert.True(Hud.digitalJoy!.Node.IsOn);
            Battle.End.Leave();
            world.AdvanceUntil(static () => Scenes.Name == AppConstant.SceneGameResults, maxSeconds: 10);
        }
    }

    [Theory]
    [InlineData(UserSettings.JoystickXDefault, 1100)]
    [InlineData(650, 500)] // the joystick is on the right
    public void Full_aim_assist_holds_the_camera_until_another_finger_turns_it(int joystickX, float x)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true, isTouch: true);
        UserSettings.Instance.Options.AimAssist = AimAssistMode.Full;
        UserSettings.Instance.JoystickX = joystickX;
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var enemy = battlefield.AddVehicle(Tanks.Bertha, 510, 230, isMine: false, isTeamA: false);
        var playerCamera = battlefield.PlayerCamera;
        battlefield.BeginBattle(ownVehicle, enemy);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        battlefield.Advance(1);
        Game.MovePointer(GetScreenPosition(Hud.fireButton!));
        Game.PressPointer();
        Game.Touch(1, GetScreenPosition(Hud.digitalJoy!.Node));
        battlefield.Advance(0.5);
        Assert.Equal((true, enemy), (playerCamera.Targets.IsCameraAssisted, playerCamera.Targets.CameraAssistEnemy));

        Game.Touch(2, new(x, 600));
        battlefield.Advance(Battlefield.StepSeconds);
        Assert.False(playerCamera.Targets.IsCameraAssisted);
        var startHeading = playerCamera.Node.Angles.Y;
        for (var swipeDistance = 0; swipeDistance <= 200; swipeDistance += 20)
        {
            Game.Touch(2, new(x + swipeDistance, 600));
            battlefield.Advance(Battlefield.StepSeconds);
        }
        var degreesTurned = Angles.ToSigned(playerCamera.Node.Angles.Y - startHeading);
        Assert.True(degreesTurned > 20, "the player can't fire with one finger and turn the camera with another");
    }

    [Fact]
    public void Robot_can_strafe_by_touch_and_a_tap_on_a_closing_menu_does_not_fire()
    {
        using var world = new RoomBattle(isTouch: true, vehicleId: Tanks.Seth.GetTankID());
        UserSettings.Instance.JoystickX = 650; // the joystick is on the right, so taps on the left fire
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.Advance(1);
        var (ownVehicle, stats) = (Battle.Vehicles.Own!, GameStats.Instance.GetMyPlayerStats());
        var (startPosition, rightDirection) = (ownVehicle.Node.Position, ownVehicle.Node.Right);
        Game.Touch(1, GetScreenPosition(Scenes.Find("StrafeRight")!));
        world.Advance(5);
        Game.LiftFinger(1);
        world.Advance(0.5);
        var stopPosition = ownVehicle.Node.Position;
        Assert.True(Vector3.Dot(stopPosition - startPosition, rightDirection) > 10, "the robot doesn't strafe");
        world.Advance(1);
        Assert.True(Vector3.Distance(stopPosition, ownVehicle.Node.Position) < 1, "the robot doesn't stop");

        Game.Touch(1, GetScreenPosition(Scenes.Find("StrafeLeft")!));
        world.Advance(1);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        stopPosition = ownVehicle.Node.Position;
        world.Advance(1);
        Assert.True(Vector3.Distance(stopPosition, ownVehicle.Node.Position) < 1, "the robot doesn't stop when the menu opens");
        Game.LiftFinger(1);
        world.PressKey(Key.Escape);
        world.Advance(1);

        PanelGameChat.Instance!.OnClickCommandsButton();
        world.Advance(0.1);
        var messagePosition = GetScreenPosition(Hud.Chat.MessageList.Child(1));
        Tap();
        Assert.False(Hud.Chat.MessageList.IsOn);
        Tap();
        Assert.Equal(0, stats.Shots);
        world.Advance(0.4);
        Tap();
        Assert.True(stats.Shots > 0, "taps never fire there");

        void Tap()
        {
            Game.Touch(1, messagePosition);
            world.Advance(0.06);
            Game.LiftFinger(1);
            world.Advance(0.06);
        }
    }

    [Fact]
    public void Rearranged_touch_buttons_are_saved_and_do_not_affect_mouse_players()
    {
        var folder = Directory.CreateTempSubdirectory();
        Vector2 newPosition, defaultPosition;
        using (var world = new RoomBattle(folder.FullName, isTouch: true))
        {
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
            world.Advance(1);
            defaultPosition = GetScreenPosition(Hud.fireButton!);
            Tap("Menu");
            Tap(UiText.ArrangeButtons.Name);
            var editedButton = Scenes.Find("Board")!.Find("Fire")!;
            Assert.Equal(defaultPosition, GetScreenPosition(editedButton));
            Scenes.Find("ArrangeControls")!.Get<InGameControlsEditor>()!.OnClickConfirm();
            Assert.True(ControlSetting.AreAllDefault(UserSettings.Instance), "a button has moved although the player changed nothing");
            world.Advance(0.5);

            Tap(UiText.ArrangeButtons.Name);
            Drag(GetScreenPosition(editedButton), GetScreenPosition(editedButton) + new Vector2(-300, 200));
            Drag(GetScreenPosition(editedButton), new(5000, 300)); // the button stops at the edge of the screen
            Assert.InRange(editedButton.Area.TopRight.X, 1500, 1600);
            Assert.True(Scenes.Find("ArrangeControls")!.Find("EditorSwitch")!.Get<LayoutIndicator>()!.IsEdited);
            Drag(GetScreenPosition(editedButton), newPosition = new(1000, 400));
            Scenes.Find("ArrangeControls")!.Find(UiText.Done.Name)!.Get<Button>()!.Clicked!();
            world.Advance(0.5);
            Assert.True(Scenes.Find("Options")!.Find("EditorSwitch")!.Get<LayoutIndicator>()!.IsEdited);

            Tap(UiText.Resume.Name);
            world.Advance(1);
            Assert.Equal(newPosition, GetScreenPosition(Hud.fireButton!));
            Game.MovePointer(newPosition);
            Game.PressPointer();
            world.Advance(1);
            Assert.True(GameStats.Instance.GetMyPlayerStats().Shots > 0, "the moved button doesn't fire");
        }
        using (var world = new RoomBattle(folder.FullName, isTouch: false))
        {
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
            Assert.NotEqual(newPosition, GetScreenPosition(Hud.fireButton!));
        }
        using (var world = new RoomBattle(folder.FullName, isTouch: true))
        {
            world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
            Assert.Equal(newPosition, GetScreenPosition(Hud.fireButton!));
            Tap("Menu");
            Tap(UiText.ArrangeButtons.Name);
            Tap(UiText.Reset.Name);
            Scenes.Find("ArrangeControls")!.Get<InGameControlsEditor>()!.Hide(); // closes the editor without pressing "Done"
            world.Advance(0.5);
            Tap(UiText.Resume.Name);
            world.Advance(1);
            Assert.Equal(defaultPosition, GetScreenPosition(Hud.fireButton!));
        }
        folder.Delete(recursive: true);

        static void Tap(string name)
        {
            Game.Tap(name);
            Game.Advance(0.5);
        }

        static void Drag(Vector2 start, Vector2 end)
        {
            Game.MovePointer(start);
            Game.PressPointer();
            Game.Advance(0.05);
            Game.MovePointer(end);
            Game.Advance(0.05);
            Game.ReleasePointer();
            Game.Advance(0.05);
        }
    }

    [Theory]
    [InlineData(300)]
    [InlineData(1100)]
    public void Spectator_can_turn_the_camera_with_either_hand(float x)
    {
        using var battlefield = new Battlefield(hasPlayerCamera: true, hasScreen: true, isTouch: true);
        var ownVehicle = battlefield.AddVehicle(Tanks.Mosquito);
        var friend = battlefield.AddVehicle(Tanks.Reaper, x: 530, isMine: false);
        battlefield.BeginBattle(ownVehicle, friend);
        battlefield.Battle.PlayerControls.Setup(ownVehicle);
        ownVehicle.Explode();
        Hud.ArrangeTouchControls(); // sets up the joystick again, as the game does after the player has rearranged the buttons
        battlefield.Advance(0.5);
        var startHeading = battlefield.PlayerCamera.Node.Angles.Y;
        for (var swipeDistance = 0; swipeDistance <= 200; swipeDistance += 20)
        {
            Game.Touch(1, new(x + swipeDistance, 600));
            battlefield.Advance(Battlefield.StepSeconds);
        }
        Assert.True(Angles.ToSigned(battlefield.PlayerCamera.Node.Angles.Y - startHeading) > 20);
    }

    [Fact]
    public void Button_lights_up_while_it_is_touched()
    {
        using var game = GameHost.Start(new() { UsesTouch = true });
        var button = HudButtons.BuildFireButton();
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), button });
        game.Advance(0.1);
        var (background, normalColor) = (button.Get<RoundedPanel>()!, button.Get<RoundedPanel>()!.Color);
        Game.Touch(1, button.Area.Centre);
        game.Advance(0.1);
        Assert.True(background.Color.G > normalColor.G + 0.2f);
        Game.LiftFinger(1);
        game.Advance(0.5);
        Assert.Equal(normalColor, background.Color);
    }

    /// <summary>x and y are the position of the touch relative to the centre of the joystick, as multiples of half its width.</summary>
    [Theory]
    [InlineData(JoyTypeEnum.Digital, 0.8f, 0.46f, 1, 1)]
    [InlineData(JoyTypeEnum.Digital, 0.8f, 0.29f, 1, 0)]
    [InlineData(JoyTypeEnum.Digital, 0, -0.9f, 0, -1)]
    [InlineData(JoyTypeEnum.Digital, 0.2f, 0.2f, 0, 0)] // almost at the centre
    [InlineData(JoyTypeEnum.Digital, 2, 2.1f, 0, 0)] // the touch began outside the joystick
    [InlineData(JoyTypeEnum.Analog, 0.5f, 0, 0.5f, 0)]
    [InlineData(JoyTypeEnum.Analog, 0, 2, 0, 1)]
    public void Joystick_has_eight_directions_or_analog_speed(JoyTypeEnum joystickType, float x, float y, float steer, float accel)
    {
        using var game = GameHost.Start(new() { UsesTouch = true });
        UserSettings.Instance.Options.JoyType = joystickType;
        var joystick = new DriveJoystick { Knob = new("Knob", size: new(40)) };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Pad", size: new(200)) { joystick, joystick.Knob } });
        game.Advance(0.02);
        game.MovePointer(new(800 + 100 * x, 450 + 100 * y));
        game.PressPointer();
        game.Advance(0.02);
        Assert.Equal((steer, accel), (joystick.Steering, joystick.Throttle));
        game.ReleasePointer();
        game.Advance(0.02);
        Assert.Equal((0, 0, Vector3.Zero), (joystick.Steering, joystick.Throttle, joystick.Knob.LocalPosition));
    }
}
