using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>The jungle ruins.</summary>
public sealed class AztecsScene : LandTour
{
    private protected override Land Land { get; } = new Aztecs();

    private protected override Spot[] Spots { get; } =
    [
        new("start", 194, 46, -4, 6, 3), new("flag", 244, 76, 12), new("road", 256, 156, -10), new("bridge", 212, 238, 60), new("river", 316, 250, -84, 5, 2), new("lagoon", 462, 250, -80, 6), new("ford", 428, 196, -24, 6, 5),
        new("aqueduct", 58, 158, 14), new("temple", 150, 134, 0, 6, -4), new("north", 318, 466, 186, 6, 3),
    ];
}
