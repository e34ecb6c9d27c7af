using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class GarageCameraTests
{
    [Theory]
    [InlineData(0, 0.125f)] // at the start of the movement
    [InlineData(4, 5)]
    [InlineData(8, 10)]
    [InlineData(12, 10)]
    [InlineData(16, 5)]
    public void Camera_movement_is_fastest_halfway(float way, float speed)
    {
        var parameters = new CameraMovementParameters { MotionSmoothing = false, Acceleration = 10 };
        Assert.Equal(
            way + speed * 0.01f, parameters.GetNextPosition(way, from: 0, to: 20, seconds: 0.01f), tolerance: 0.001f);
        Assert.Equal(20, parameters.GetNextPosition(19.9f, from: 0, to: 20, seconds: 0.01f));
    }

    [Fact]
    public void Garage_camera_moves_between_vehicles_and_stops_at_both_ends()
    {
        using var game = TestGame.Start();
        var camera = new Node("Camera");
        CameraPath[] paths = [Way(from: 0), Way(from: 10), Way(from: 20)];
        var set = new GaragePaths { pathAnimators = paths };
        var node = new Node("Set") { set, camera };
        foreach (var path in paths) node.Add(new Node("Path") { path });
        Scenes.Root.Add(node);
        set.SetCamera(camera);

        set.Setup(3);
        Assert.Equal(30, Place());
        set.NextTank();
        Assert.Equal(30, Place());
        set.PreviousTank();
        Assert.Equal(20, Place());
        set.Setup(0);
        set.PreviousTank();
        Assert.Equal(0, Place());
        set.NextTank();
        Assert.True(set.IsPlayOtherPath());
        Assert.Equal(10, Place());

        static CameraPath Way(float from) => new() { Points = [new(from, 0, 0), new(from + 10, 0, 0)] };

        float Place()
        {
            game.Advance(1.5);
            return camera.Position.X;
        }
    }
}
