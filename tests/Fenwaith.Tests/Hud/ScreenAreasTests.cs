using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ScreenAreasTests
{
    [Fact]
    public void Markers_move_above_names_and_above_each_other()
    {
        var areas = new ScreenAreas();
        var markerSize = new Vector2(60, 40);
        areas.Take(new(100, 100, 0), new(80, 20));
        areas.TakeMarkerAreas();
        areas.Take(new(100, 130, 0), new(80, 20)); // markers ignore what's added after them
        var firstMarker = areas.PlaceMarker(new(100, 105, 0), markerSize);
        var secondMarker = areas.PlaceMarker(firstMarker, markerSize);
        Assert.Equal((130, 170), (firstMarker.Y, secondMarker.Y));

        areas.Clear();
        Assert.False(areas.IsTaken(firstMarker, markerSize));
        areas.TakeMarkerAreas();
        Assert.True(areas.IsTaken(firstMarker, markerSize));
    }
}
