using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The desert from above and from the places where battles begin.</summary>
public sealed class DesertScene : LandTour
{
    private protected override Land Land { get; } = new Desert();

    private protected override Spot[] Spots { get; } = [new("south", 250, 40, 0, 6, 4), new("west", 42, 250, 90, 6, 4), new("outpost", 250, 150, 0, 6, 4), new("river", 330, 262, -90, 5, 3)];
}
