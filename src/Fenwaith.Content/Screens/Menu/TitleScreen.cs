namespace Fenwaith.Content;

/// <summary>The title screen, shown when the game starts, while the first scene loads.</summary>
public static class TitleScreen
{
    public static Node Build()
    {
        var name = Frames.Text("FENWAITH", Theme.Huge, weight: FontWeight.Bold);
        name.Spacing = 16;
        return new("Title")
        {
            new ScreenLayer(),
            Frames.Background(),
            Kit.Column(Kit.Text(name), Parts.Waiting()).Gap(24).CrossAlign(0),
        };
    }
}
