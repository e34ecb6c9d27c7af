namespace Fenwaith.Content;

/// <summary>The title screen. It is shown when the game starts, until the first scene has been loaded.</summary>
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
