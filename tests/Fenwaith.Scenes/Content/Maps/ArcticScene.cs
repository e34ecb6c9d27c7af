using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The ice land.</summary>
public sealed class ArcticScene : LandTour
{
    private protected override Land Land { get; } = new Arctic();

    private protected override Spot[] Spots { get; } =
    [
        new("start", 52, 206, 74, 6, 3), new("flag", 92, 250, 78), new("middle", 218, 244, 68, 6, 6), new("station", 256, 196, 0, 6, -1), new("cliff", 256, 332, 0, 5, -12), new("from-the-shelf", 250, 352, 178, 8, 8),
        new("river", 112, 132, 92, 5, 3), new("ship", 202, 72, 34, 5, 2), new("dish", 166, 176, 26, 5, 4), new("east", 462, 322, -100, 6, 3),
    ];
}
