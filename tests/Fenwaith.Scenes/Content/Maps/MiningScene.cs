using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class MiningScene : MapTour
{
    private protected override MapDesign Map { get; } = new Mining();

    private protected override Viewpoint[] Viewpoints { get; } =
    [
        new("haul-road", 64, 150, 13, 6, 4),
        new("digger",   262, 200, 48, 6, 4),
        new("cut",      434, 140, -2, 6, 4),
        new("stump",    196, 176, 49, 6, 4),
    ];
}
