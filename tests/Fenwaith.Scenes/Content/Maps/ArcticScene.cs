using Fenwaith.Content;

namespace Fenwaith.Tests;

public sealed class ArcticScene : MapTour
{
    private protected override MapDesign Map { get; } = new Arctic();

    private protected override Viewpoint[] Viewpoints { get; } =
    [
        new("middle",  218, 244, 68, 6,   6),
        new("cliff",   256, 332,  0, 5, -12),
        new("ship",    202,  72, 34, 5,   2),
        new("station", 256, 196,  0, 6,  -1),
    ];
}
