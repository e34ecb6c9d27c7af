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
    public void Camera_movement_is_fastest_halfway(float position, float expectedSpeed)
    {
        var parameters = new CameraMovementParameters { MotionSmoothing = false, Acceleration = 10 };
        Assert.Equal(
            position + expectedSpeed * 0.01f, parameters.GetNextPosition(position, start: 0, end: 20, seconds: 0.01f), tolerance: 0.001f);
        Assert.Equal(20, parameters.GetNextPosition(19.9f, start: 0, end: 20, seconds: 0.01f));
    }

    [Fact]
    public void Garage_camera_moves_between_vehicles_and_stops_at_both_ends()
    {
        using var game = TestGame.StartGame();
        var camera = new Node("Camera");
        CameraPath[] paths = [CreatePath(startX: 0), CreatePath(startX: 10), CreatePath(startX: 20)];
        var garagePaths = new GaragePaths { pathAnimators = paths };
        var garageNode = new Node("Set") { garagePaths, camera };
        foreach (var path in paths) garageNode.Add(new Node("Path") { path });
        Scenes.Root.Add(garageNode);
        garagePaths.SetCamera(camera);

        garagePaths.Setup(3);
        Assert.Equal(30, GetCameraX());
        garagePaths.NextTank();
        Assert.Equal(30, GetCameraX());
        garagePaths.PreviousTank();
        Assert.Equal(20, GetCameraX());
        garagePaths.Setup(0);
        garagePaths.PreviousTank();
        Assert.Equal(0, GetCameraX());
        garagePaths.NextTank();
        Assert.True(garagePaths.IsPlayOtherPath());
        Assert.Equal(10, GetCameraX());

        static CameraPath CreatePath(float startX) => new() { Points = [new(startX, 0, 0), new(startX + 10, 0, 0)] };

        float GetCameraX()
        {
            game.Advance(1.5);
            return camera.Position.X;
        }
    }

    /// <summary>The showroom can open before the model of its vehicle is ready. The selected vehicle is still visible then.</summary>
    [Fact]
    public void Showroom_camera_keeps_its_distance_until_the_vehicle_is_loaded()
    {
        using var game = TestGame.StartGame();
        var centre = new Node("Centre", position: new(0, 1, 0));
        var camera = new Node("Camera") { new CameraRouteRotator { Centre = centre } };
        Scenes.Root.Add(new Node("View") { centre, camera });
        game.Advance(1);
        Assert.InRange(Vector3.Distance(camera.Position, centre.Position), 8, 12);
    }
}
