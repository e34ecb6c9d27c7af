namespace Fenwaith.Content;

/// <summary>Shows a vehicle's tier, name and picture, in the style that all screens use.</summary>
public static class VehicleViews
{
    public static Node BuildTier(int tier)
    {
        var view = CreateTier();
        view.Show(tier);
        return view.Node;
    }

    /// <summary>A small plate with a tier that can change.</summary>
    public static TierView CreateTier()
    {
        var view = new TierView
        {
            Text = Labels.CreateLabel("", Theme.SmallFontSize, Theme.TierText, weight: FontWeight.SemiBold),
            Background = new() { Radius = 6 },
            LeagueColors = Theme.LeagueColors,
        };
        return view.PlaceOn(new Node("Tier", size: new(38, 25)) { view.Background, view.Text }.Size(38, 25));
    }

    /// <summary>A vehicle's tier and name, in the style that all screens use.</summary>
    public static Node BuildName(Tank tank, int size = Theme.TitleFontSize)
    {
        var name = Labels.CreateLabel(tank.Name, size, weight: FontWeight.SemiBold, alignment: Alignment.Start);
        name.Spacing = size / 24f;
        return Layout.Row(BuildTier(tank.Tier), Layout.Text(name)).Gap(12).Named("VehicleName");
    }

    /// <param name="isMirrored">Whether the vehicle faces left, as enemy vehicles do.</param>
    public static Node BuildImage(Tank tank, float width, float opacity = 1, bool isMirrored = false)
    {
        var image = new Image { Color = Color.White.Fade(opacity), IsEnabled = false };
        var loader = new BackgroundLoader { Path = tank.ImagePath, Show = Show };
        return new Node("Picture", scale: new(isMirrored ? -1 : 1, 1, 1)) { image, loader }.Size(width, width * 2 / 3);

        void Show(string path)
        {
            image.Picture = Library.Find<Picture>(path);
            image.IsEnabled = true;
        }
    }
}
