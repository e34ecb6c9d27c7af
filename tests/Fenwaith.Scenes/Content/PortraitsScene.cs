using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the small image of every vehicle, which is used in lists and on cards.</summary>
public sealed class PortraitsScene : VisualScene
{
    private const int Columns = 7;

    public override Node Build()
    {
        var page = Layout.Column().Gap(12);
        foreach (var row in Tanks.All.Chunk(Columns)) page.Add(Layout.Row([.. row.Select(BuildCard)]).Gap(12));
        return new("Portraits") { new Node("Screen") { new ScreenLayer(), Backdrops.BuildBackground(), page } };
    }

    private static Node BuildCard(Tank tank) => Layout.Column().Gap(4).Pad(8).CrossAlign(Alignment.Centre).WithPanel().WithChildren(
        VehicleViews.BuildImage(tank, 190),
        VehicleViews.BuildName(tank, Theme.TinyFontSize));

    public override IEnumerator<Wait> Play()
    {
        yield return TakeScreenshot("all");
    }
}
