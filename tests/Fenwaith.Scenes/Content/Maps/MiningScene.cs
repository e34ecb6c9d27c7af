using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The mine.</summary>
public sealed class MiningScene : LandTour
{
    private protected override Land Land { get; } = new Mining();

    private protected override Spot[] Spots { get; } =
    [
        new("start-south", 166, 62, 24, 6, 4), new("start-north", 346, 450, -156, 6, 4), new("ramp", 260, 96, 1, 6, 4), new("haul-road", 64, 150, 13, 6, 4), new("floor", 180, 222, 74, 6, 4),
        new("digger", 262, 200, 48, 6, 4), new("cut", 434, 140, -2, 6, 4), new("stump", 204, 178, 49, 6, 4), new("shelf", 346, 78, -14, 6, 4), new("north-shelf", 214, 438, 155, 6, 4),
        new("overview", 110, 40, 41, 45, 16),
    ];
}
