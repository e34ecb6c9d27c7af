using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class PortraitTests
{
    [Fact]
    public void Vehicle_image_shows_the_whole_vehicle_on_a_transparent_background()
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Portraits).Assembly] });
        var picture = Library.Find<Picture>(Tanks.Seth.PicturePath)!;
        var opacity = Enumerable.Range(0, picture.Width * picture.Height).Select(i => picture.Pixels[i * 4 + 3]).ToArray();
        Assert.Equal(255, opacity[picture.Height / 3 * picture.Width + picture.Width / 2]);
        Assert.InRange(opacity.Average(static value => value), 30, 128);
        Assert.All(Enumerable.Range(0, picture.Width), x => Assert.Equal(0, opacity[x] + opacity[^(x + 1)]));
        Assert.Null(Library.Find<Picture>("UNITS/010101_Nobody-icon"));
    }
}
