namespace Fenwaith.Content;

/// <summary>The page that compares the player's vehicle with one that is selected in a grid.</summary>
public static class ComparisonScreen
{
    private const float CardWidth = 430, CardHeight = 424, StatsWidth = 640, ValueWidth = 130;

    public static Node Build(UserSettings profile)
    {
        var page = new VehicleComparisonPage
        {
            Profile = profile,
            SelectedVehicle = CreateVehicleCard(UiText.YourVehicle, isMirrored: false),
            OtherVehicle = CreateVehicleCard(UiText.ComparedWith, isMirrored: true),
            Stats = [.. VehicleSummary.StatNames.Select(CreateStat)],
            VehicleMarkers = Tanks.PlayableTanks.ToDictionary(static tank => tank.Id,
                static _ => Frames.BuildSelectionOutline(radius: 10)),
        };
        return Pages.BuildFadingPage("RobotComparsion", page, overlayOpacity: 1,
            Pages.BuildHeader(UiText.CompareVehicles, page.GoBack),
            Layout.Row().Gap(20).Pin(PinPoint.Centre, insetY: 130).Named("Sides").WithChildren(
                page.SelectedVehicle.Node,
                Layout.Column([.. page.Stats.Select(static stat => stat.Node)]).Gap(17).Pad(6, 0)
                    .Align(Alignment.Centre).Size(StatsWidth, CardHeight).Named("Figures"),
                page.OtherVehicle.Node),
            VehicleGrid.Build(page).Pin(PinPoint.Bottom, insetY: Theme.ScreenMargin));
    }

    /// <param name="isMirrored">Whether the vehicle faces left. Both vehicles face each other.</param>
    private static ComparedVehicle CreateVehicleCard(Phrase role, bool isMirrored)
    {
        var image = VehicleViews.BuildImage(Tanks.Mosquito, width: 330, isMirrored: isMirrored); // replaced when the page opens
        var vehicle = new ComparedVehicle
        {
            TankName = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Tier = VehicleViews.CreateTier(),
            RatingLabel = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
            Picture = image.Get<BackgroundLoader>()!,
            ShineEffect = SelectionGlow.Build(radius: 165),
        };
        var card = Layout.Column().Gap(10).CrossAlign(Alignment.Centre).Pad(24, 22).Size(CardWidth, CardHeight)
            .WithPanel().Named(role.Name);
        return vehicle.PlaceOn(card.WithChildren(
            Layout.Text(role, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre),
            Layout.Space(),
            new Node("Vehicle") { vehicle.ShineEffect, image.Fill() }.Size(330, 220),
            Layout.Space(),
            Layout.Row(vehicle.Tier.Node, Layout.Text(vehicle.TankName)).Gap(12),
            Layout.Row(Layout.Text(UiText.Rating, Theme.SmallFontSize, Theme.MutedText), Layout.Text(vehicle.RatingLabel)).Gap(12)));
    }

    private static ComparedStat CreateStat(Phrase name)
    {
        var stat = new ComparedStat
        {
            OwnValue = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.Start, weight: FontWeight.SemiBold),
            OtherValue = Labels.CreateLabel("", Theme.LeadFontSize, alignment: Alignment.End, weight: FontWeight.SemiBold),
            OwnBar = new(),
            OtherBar = new(),
            DefaultColor = Theme.TextColor.Shade(0.86f),
            BetterValueColor = Theme.SuccessColor,
        };
        return stat.PlaceOn(Layout.Column().Gap(6).WithChildren(
            Layout.Row(
                Layout.Text(stat.OwnValue).Width(ValueWidth),
                Layout.Text(name, Theme.SmallFontSize, Theme.MutedText, alignment: Alignment.Centre).Grow(),
                Layout.Text(stat.OtherValue).Width(ValueWidth)),
            Layout.Row(BuildHalfBar(stat.OwnBar, isLeft: true), BuildHalfBar(stat.OtherBar, isLeft: false)).Gap(6)));
    }

    /// <summary>One half of a bar that compares two vehicles. It grows outwards from the centre of the page.</summary>
    private static Node BuildHalfBar(GrowingBar bar, bool isLeft)
    {
        bar.Value.Add(new RoundedPanel { Radius = 4.5f });
        ReadOnlySpan<Node> children = isLeft ? [bar.Empty, bar.Value] : [bar.Value, bar.Empty];
        return Layout.Row(children).Gap(0).Height(9).WithSunkenBackground(radius: 4.5f).Grow().Named("Bar");
    }
}
