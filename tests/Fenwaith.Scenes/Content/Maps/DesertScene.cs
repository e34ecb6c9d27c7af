using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows the desert map from above and from the start positions.</summary>
public sealed class DesertScene : MapTour
{
    private protected override MapDesign Map { get; } = new Desert();

    private protected override Viewpoint[] Viewpoints { get; } =
    [
        new("ribs",     64, 108,   2, 5, 2),
        new("lookout",  92, 196,  97, 6, 5),
        new("outpost", 250, 150,   0, 6, 4),
        new("river",   330, 262, -90, 5, 3),
        new("convoy",   64, 292,   2, 5, 4),
    ];
}
