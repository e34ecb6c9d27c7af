using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class FirstDriveTests
{
    [Fact]
    public void A_newcomer_drives_off_at_once_with_the_camera_behind()
    {
        using var game = GameHost.Start(new() { Content = [typeof(Land).Assembly, typeof(StillToCome).Assembly] });
        Scenes.Load(AppConstant.SceneGames[0]);
        game.Advance(2);
        var own = GameManager.Instance!.GetMyTankController()!;
        var start = own.Node.Position;
        Assert.True(own.Node.Up.Y > 0.95f, $"{own.Node.Position} {own.Node.Angles} {Terrain.Active!.HeightAt(own.Node.Position)}");
        Assert.InRange(start.Y - Terrain.Active!.HeightAt(start), -0.3f, 0.3f);
        game.Press(Key.W);
        game.Advance(3);
        Assert.True(Vector3.Distance(start, own.Node.Position) > 8);
        var camera = Scenes.MainCamera!.Node;
        Assert.True(Vector3.Dot(camera.Forward, own.Node.Forward) > 0.9f, $"{camera.Angles} {own.Node.Angles}");
        Assert.InRange(Vector3.Distance(camera.Position, own.Node.Position), 5, 12);
    }
}
