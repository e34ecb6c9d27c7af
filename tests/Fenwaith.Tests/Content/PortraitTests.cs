using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PortraitTests
{
    [Fact]
    public void Vehicle_image_shows_the_whole_vehicle_on_a_transparent_background()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(VehiclePortraits).Assembly] });
        var image = Library.Find<Picture>(Tanks.Seth.ImagePath)!;
        var opacity = Enumerable.Range(0, image.Width * image.Height).Select(i => image.Pixels[i * 4 + 3]).ToArray();
        Assert.Equal(255, opacity[image.Height / 3 * image.Width + image.Width / 2]);
        Assert.InRange(opacity.Average(static alpha => alpha), 30, 128);
        Assert.All(Enumerable.Range(0, image.Width), x => Assert.Equal(0, opacity[x] + opacity[^(x + 1)]));
        Assert.Null(Library.Find<Picture>("UNITS/010101_Nobody-icon"));
    }
}
