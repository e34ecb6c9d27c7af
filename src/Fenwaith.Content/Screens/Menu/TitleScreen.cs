namespace Fenwaith.Content;

/// <summary>The title screen. It is shown when the game starts, until the first scene has been loaded.</summary>
public static class TitleScreen
{
    public static Node Build()
    {
        var title = Labels.CreateLabel("FENWAITH", Theme.HugeFontSize, weight: FontWeight.Bold);
        title.Spacing = 16;
        return new("Title")
        {
            new ScreenLayer(),
            Backdrops.BuildBackground(),
            Layout.Column(Layout.Text(title), ProgressBars.BuildLoadingIndicator()).Gap(24).CrossAlign(Alignment.Centre),
        };
    }
}
