using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class MapLimitsTests
{
    [Theory]
    [InlineData(0.8f, 10)] // a kerb
    [InlineData(3, 2.5f)] // a wall
    public void Remote_vehicle_stops_in_front_of_walls_but_not_of_kerbs(float obstacleHeight, float expectedZ)
    {
        using var game = GameHost.Start();
        TestObjects.AddBox(new(0, obstacleHeight / 2, 5.5f), new(20, obstacleHeight, 1));
        var position = MapLimits.LimitMovement(start: new(0, 0.1f, 0), target: new(0, 0.1f, 10), seconds: 0.5f);
        Assert.Equal(expectedZ, position.Z, tolerance: 0.01f);
    }
}
