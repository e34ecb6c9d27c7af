using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The volcano.</summary>
public sealed class VolcanoScene : LandTour
{
    private protected override Land Land { get; } = new Volcano();

    private protected override Spot[] Spots { get; } =
    [
        new("start-south", 166, 56, 23, 6, 4), new("start-north", 346, 456, -156, 6, 4), new("base", 300, 84, -68, 6, 4), new("dam", 94, 176, 8, 6, 4), new("island", 212, 168, 17, 6, 4),
        new("low-road", 404, 110, 11, 6, 4), new("lookout", 362, 136, -36, 6, 4), new("river", 122, 250, 106, 10, 4), new("fall", 72, 206, -21, 6, 4), new("west-bank", 112, 108, -27, 6, 4),
        new("overview", 150, 30, 27, 45, 16),
    ];
}
