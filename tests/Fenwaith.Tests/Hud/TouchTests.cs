using System.IO;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class TouchTests
{
    private static GameHost Game => GameHost.Running!;
    private static GameManager Battle => RoomBattle.Battle;
    private static GameHudController Hud => GameGuiManager.Instance!.gameHudController;

    private static Vector2 At(Node control) => new(control.Position.X, control.Position.Y);

    [Fact]
    public void Touch_controls_can_drive_aim_and_fire_at_the_same_time()
    {
        using var world = new RoomBattle(isTouch: true);
        world.Until(static () => GameManager.IsReady && Battle.GetMyTankController() != null, atMost: 30);
        Game.MovePointer(new(150, 230)); // the player already touches the joystick before the battle starts
        Game.PressPointer();
        world.Until(static () => Battle.IsGameStarted, atMost: 30);
        var own = Battle.GetMyTankController()!;
        var stats = GameStats.Instance.GetMyPlayerStats();
        var pad = Hud.digitalJoy!;
        var begin = own.Node.Position;
        world.Advance(3);
        Assert.True(own.Node.ToLocal(begin).Z < -3, "the joystick doesn't drive the vehicle");

        var view = Battle.playerCamera!.Node.Angles.Y;
        Game.Touch(1, new(1100, 600));
        for (var x = 1100; x <= 1300; x += 20)
        {
            Game.Touch(1, new(x, 600));
            world.Advance(RoomBattle.Step);
        }
        var turned = MathUtils.ClampAngleWithin180(Battle.playerCamera.Node.Angles.Y - view);
        Assert.True(turned > 20, "swiping doesn't turn the camera");
        Game.LiftFinger(1);
        world.Advance(0.1);
        Assert.Equal(0, stats.Shots); // a swipe must not fire

        Game.Touch(1, At(Hud.fireButton!));
        world.Advance(0.5);
        Assert.True(stats.Shots > 0 && pad.axisVertical > 0.5f, "the player can't fire while driving");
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

        Game.Touch(1, At(Hud.menuButton!));
        world.Advance(0.1);
        Game.LiftFinger(1);
        world.Advance(0.3);
        Assert.True(Battle.IsActiveWindowGameMenu());
        Assert.Equal((0, 0), (pad.axisVertical, JoyManager.Instance.Accel));
    }

    [Fact]
    public void Joystick_appears_at_the_start_of_each_battle()
    {
        using var world = new RoomBattle(isTouch: true);
        for (var battle = 0; battle < 2; battle++)
        {
            if (battle > 0) Scenes.Find("GameResults")!.Get<GameResultsManageruUI>()!.OnClickPlayButton();
            world.Until(static () => GameManager.IsReady && Battle.GetMyTankController() != null, atMost: 40);
            Assert.False(Hud.digitalJoy!.Node.IsOn);
            world.Until(RoomBattle.IsFighting, atMost: 40);
            Assert.True(Hud.digitalJoy!.Node.IsOn);
            Battle.UserQuitTheGame();
            world.Until(static () => Scenes.Name == AppConstant.SceneGameResults, atMost: 10);
        }
    }

    [Theory]
    [InlineData(UserSettings.JoystickXDefault, 1100)]
    [InlineData(650, 500)] // the joystick is on the right
    public void Full_aim_assist_holds_the_camera_until_another_finger_turns_it(int padX, float x)
    {
        using var field = new Battlefield(hasView: true, hasScreen: true, isTouch: true);
        UserSettings.Instance.AutomaticGunSight = AutoAimSwitcher.Full;
        UserSettings.Instance.JoystickX = padX;
        var own = field.AddVehicle(Tanks.Mosquito);
        var enemy = field.AddVehicle(Tanks.Bertha, 510, 230, isMine: false, isTeamA: false);
        var view = field.PlayerView;
        field.Begin(own, enemy);
        field.Battle.SetupMyTank(own);
        field.Advance(1);
        Game.MovePointer(At(Hud.fireButton!));
        Game.PressPointer();
        Game.Touch(1, At(Hud.digitalJoy!.Node));
        field.Advance(0.5);
        Assert.Equal((true, enemy), (view.IsAutoAim, view.SelectedAutoAimTank));

        Game.Touch(2, new(x, 600));
        field.Advance(Battlefield.Step);
        Assert.False(view.IsAutoAim);
        var before = view.Node.Angles.Y;
        for (var moved = 0; moved <= 200; moved += 20)
        {
            Game.Touch(2, new(x + moved, 600));
            field.Advance(Battlefield.Step);
        }
        var turned = MathUtils.ClampAngleWithin180(view.Node.Angles.Y - before);
        Assert.True(turned > 20, "the player can't fire with one finger and turn the camera with another");
    }

    [Fact]
    public void Robot_can_strafe_by_touch_and_a_tap_on_a_closing_menu_does_not_fire()
    {
        using var world = new RoomBattle(isTouch: true, vehicle: Tanks.Seth.GetTankID());
        UserSettings.Instance.JoystickX = 650; // the joystick is on the right, so taps on the left fire
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Advance(1);
        var (own, stats) = (Battle.GetMyTankController()!, GameStats.Instance.GetMyPlayerStats());
        var (begin, right) = (own.Node.Position, own.Node.Right);
        Game.Touch(1, At(Scenes.Find("StrafeRight")!));
        world.Advance(5);
        Game.LiftFinger(1);
        world.Advance(0.5);
        var there = own.Node.Position;
        Assert.True(Vector3.Dot(there - begin, right) > 10, "the robot doesn't strafe");
        world.Advance(1);
        Assert.True(Vector3.Distance(there, own.Node.Position) < 1, "the robot doesn't stop");

        Game.Touch(1, At(Scenes.Find("StrafeLeft")!));
        world.Advance(1);
        world.Press(Key.Escape);
        world.Advance(0.5);
        there = own.Node.Position;
        world.Advance(1);
        Assert.True(Vector3.Distance(there, own.Node.Position) < 1, "the robot doesn't stop when the menu opens");
        Game.LiftFinger(1);
        world.Press(Key.Escape);
        world.Advance(1);

        PanelGameChat.Instance!.OnClickCommandsButton();
        world.Advance(0.1);
        var message = At(Hud.chatButtons!.Child(1));
        Tap();
        Assert.False(Hud.chatButtons.IsOn);
        Tap();
        Assert.Equal(0, stats.Shots);
        world.Advance(0.4);
        Tap();
        Assert.True(stats.Shots > 0, "taps never fire there");

        void Tap()
        {
            Game.Touch(1, message);
            world.Advance(0.06);
            Game.LiftFinger(1);
            world.Advance(0.06);
        }
    }

    [Fact]
    public void Rearranged_touch_buttons_are_saved_and_do_not_affect_mouse_players()
    {
        var folder = Directory.CreateTempSubdirectory();
        Vector2 place, usual;
        using (var world = new RoomBattle(folder.FullName, isTouch: true))
        {
            world.Until(RoomBattle.IsFighting, atMost: 30);
            world.Advance(1);
            usual = At(Hud.fireButton!);
            Tap("Menu");
            Tap(Words.Arrange.Name);
            var moved = Scenes.Find("Board")!.Find("Fire")!;
            Assert.Equal(usual, At(moved));
            Scenes.Find("ArrangeControls")!.Get<InGameControlsEditor>()!.OnClickConfirm();
            Assert.True(ControlLayout.IsDefault, "a button has moved although the player changed nothing");
            world.Advance(0.5);

            Tap(Words.Arrange.Name);
            Drag(At(moved), At(moved) + new Vector2(-300, 200));
            Drag(At(moved), new(5000, 300)); // the button stops at the edge of the screen
            Assert.InRange(moved.Area.Corner(2).X, 1500, 1600);
            Assert.True(Scenes.Find("ArrangeControls")!.Find("EditorSwitch")!.Get<SwitchEditor>()!.EditorOn);
            Drag(At(moved), place = new(1000, 400));
            Scenes.Find("ArrangeControls")!.Find(Words.Done.Name)!.Get<Button>()!.Clicked!();
            world.Advance(0.5);
            Assert.True(Scenes.Find("Options")!.Find("EditorSwitch")!.Get<SwitchEditor>()!.EditorOn);

            Tap(Words.Resume.Name);
            world.Advance(1);
            Assert.Equal(place, At(Hud.fireButton!));
            Game.MovePointer(place);
            Game.PressPointer();
            world.Advance(1);
            Assert.True(GameStats.Instance.GetMyPlayerStats().Shots > 0, "the moved button doesn't fire");
        }
        using (var world = new RoomBattle(folder.FullName, isTouch: false))
        {
            world.Until(RoomBattle.IsFighting, atMost: 30);
            Assert.NotEqual(place, At(Hud.fireButton!));
        }
        using (var world = new RoomBattle(folder.FullName, isTouch: true))
        {
            world.Until(RoomBattle.IsFighting, atMost: 30);
            Assert.Equal(place, At(Hud.fireButton!));
            Tap("Menu");
            Tap(Words.Arrange.Name);
            Tap(Words.Reset.Name);
            Scenes.Find("ArrangeControls")!.Get<InGameControlsEditor>()!.Hide(); // closes the editor without pressing "Done"
            world.Advance(0.5);
            Tap(Words.Resume.Name);
            world.Advance(1);
            Assert.Equal(usual, At(Hud.fireButton!));
        }
        folder.Delete(recursive: true);

        static void Tap(string name)
        {
            Game.Tap(name);
            Game.Advance(0.5);
        }

        static void Drag(Vector2 from, Vector2 to)
        {
            Game.MovePointer(from);
            Game.PressPointer();
            Game.Advance(0.05);
            Game.MovePointer(to);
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
        using var field = new Battlefield(hasView: true, hasScreen: true, isTouch: true);
        var own = field.AddVehicle(Tanks.Mosquito);
        var friend = field.AddVehicle(Tanks.Reaper, x: 530, isMine: false);
        field.Begin(own, friend);
        field.Battle.SetupMyTank(own);
        own.DestroyTank();
        Hud.SetupDigitalJoy(); // the game also does this after the player has rearranged the buttons
        field.Advance(0.5);
        var before = field.PlayerView.Node.Angles.Y;
        for (var moved = 0; moved <= 200; moved += 20)
        {
            Game.Touch(1, new(x + moved, 600));
            field.Advance(Battlefield.Step);
        }
        Assert.True(MathUtils.ClampAngleWithin180(field.PlayerView.Node.Angles.Y - before) > 20);
    }

    [Fact]
    public void Button_lights_up_while_it_is_touched()
    {
        using var game = GameHost.Start(new() { UsesTouch = true });
        var button = HudButtons.Fire(out _);
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), button });
        game.Advance(0.1);
        var (plate, dark) = (button.Get<RoundBox>()!, button.Get<RoundBox>()!.Color);
        Game.Touch(1, (button.Area.Corner(0) + button.Area.Corner(2)) / 2);
        game.Advance(0.1);
        Assert.True(plate.Color.G > dark.G + 0.2f);
        Game.LiftFinger(1);
        game.Advance(0.5);
        Assert.Equal(dark, plate.Color);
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
    public void Joystick_has_eight_directions_or_analog_speed(JoyTypeEnum kind, float x, float y, float steer, float accel)
    {
        using var game = GameHost.Start(new() { UsesTouch = true });
        UserSettings.Instance.JoyType = kind;
        var pad = new DigitalJoyuUI { CenterJoy = new("Knob", size: new(40)) };
        Scenes.Root.Add(new Node("Screen") { new ScreenLayer(), new Node("Pad", size: new(200)) { pad, pad.CenterJoy } });
        game.Advance(0.02);
        game.MovePointer(new(800 + 100 * x, 450 + 100 * y));
        game.PressPointer();
        game.Advance(0.02);
        Assert.Equal((steer, accel), (pad.axisHorizontal, pad.axisVertical));
        game.ReleasePointer();
        game.Advance(0.02);
        Assert.Equal((0, 0, Vector3.Zero), (pad.axisHorizontal, pad.axisVertical, pad.CenterJoy.LocalPosition));
    }
}
