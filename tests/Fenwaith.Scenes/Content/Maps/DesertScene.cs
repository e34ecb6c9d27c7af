using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The desert from above and from the places where battles begin.</summary>
public sealed class DesertScene : LandTour
{
    private protected override Land Land { get; } = new Desert();

    private protected override Spot[] Spots { get; } =
        [new("south", 256, 40, 0, 6, 4), new("north", 256, 470, 180, 6, 4), new("west", 42, 256, 90, 6, 4), new("east", 470, 256, -90, 6, 4), new("middle", 256, 150, 0, 6, 4), new("edge", 460, 460, 45, 6, 4)];
}
