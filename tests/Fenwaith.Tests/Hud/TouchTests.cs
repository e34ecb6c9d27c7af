using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class TouchTests
{
    private static GameHost Game => GameHost.Running!;
    private static GameManager Battle => RoomBattle.Battle;
    private static GameHudController Hud => GameGuiManager.Instance!.gameHudController;

    private static Vector2 At(Node control) => new(control.Position.X, control.Position.Y);

    [Fact]
    public void Fingers_drive_turn_the_view_and_fire_all_at_once()
    {
        using var world = new RoomBattle(isTouch: true);
        world.Until(static () => GameManager.IsReady && Battle.IsGameStarted, atMost: 30);
        world.Advance(1);
        var (own, stats, pad) = (Battle.GetMyTankController()!, GameStats.Instance.GetMyPlayerStats(), Hud.digitalJoy!);
        var begin = own.Node.Position;
        Game.MovePointer(At(pad.Node) + new Vector2(0, 80));
        Game.PressPointer();
        world.Advance(2);
        Assert.True(own.Node.ToLocal(begin).Z < -3, "the pad does not drive ahead");

        var view = Battle.playerCamera!.Node.Angles.Y;
        Game.Touch(1, new(1100, 600));
        for (var x = 1100; x <= 1300; x += 20)
        {
            Game.Touch(1, new(x, 600));
            world.Advance(RoomBattle.Step);
        }
        Assert.True(MathUtils.ClampAngleWithin180(Battle.playerCamera.Node.Angles.Y - view) > 20, "a finger does not turn the view");
        Game.Lift(1);
        world.Advance(0.1);
        Assert.Equal(0, stats.Shots); // a stroke is no tap

        Game.Touch(1, At(Hud.fireButton!));
        world.Advance(0.5);
        Game.Lift(1);
        world.Advance(0.1);
        Assert.True(stats.Shots > 0 && pad.axisVertical > 0.5f, "who drives can't fire");
        world.Advance(8);
        var shots = stats.Shots;
        Game.Touch(1, new(1100, 600));
        world.Advance(0.1);
        Game.Lift(1);
        world.Advance(0.3);
        Assert.True(stats.Shots > shots, "a tap does not fire");

        Game.Touch(1, At(Hud.menuButton!));
        world.Advance(0.1);
        Game.Lift(1);
        world.Advance(0.3);
        Assert.True(Battle.IsActiveWindowGameMenu());
        Assert.Equal((0, 0), (pad.axisVertical, JoyManager.Instance.Accel));
    }

    /// <summary>Places around the middle of the pad, in halves of its width.</summary>
    [Theory]
    [InlineData(JoyTypeEnum.Digital, 0.8f, 0.46f, 1, 1)]
    [InlineData(JoyTypeEnum.Digital, 0.8f, 0.29f, 1, 0)]
    [InlineData(JoyTypeEnum.Digital, 0, -0.9f, 0, -1)]
    [InlineData(JoyTypeEnum.Digital, 0.2f, 0.2f, 0, 0)] // hardly moved
    [InlineData(JoyTypeEnum.Digital, 2, 2.1f, 0, 0)] // went down elsewhere
    [InlineData(JoyTypeEnum.Analog, 0.5f, 0, 0.5f, 0)]
    [InlineData(JoyTypeEnum.Analog, 0, 2, 0, 1)]
    public void The_pad_knows_eight_directions_or_any_speed(JoyTypeEnum kind, float x, float y, float steer, float accel)
    {
        using var game = GameHost.Start(new() { IsTouch = true });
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
