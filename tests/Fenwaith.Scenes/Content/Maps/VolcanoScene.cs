using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class VolcanoScene : MapTour
{
    private protected override MapDesign Map { get; } = new Volcano();

    private protected override Viewpoint[] Viewpoints { get; } =
    [
        new("dam",       94, 176,   8,  6, 4),
        new("island",   212, 168,  17,  6, 4),
        new("low-road", 404, 110,  11,  6, 4),
        new("river",    122, 250, 106, 10, 4),
    ];
}
