using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Shows the jungle map with its ruins.</summary>
public sealed class AztecsScene : MapTour
{
    private protected override MapDesign Map { get; } = new Aztecs();

    private protected override Viewpoint[] Viewpoints { get; } =
    [
        new("aqueduct", 58, 158,  14),
        new("river",   316, 250, -84, 5,  2),
        new("ford",    428, 196, -24, 6,  5),
        new("temple",  150, 134,   0, 6, -4),
    ];
}
