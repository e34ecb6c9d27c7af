namespace Fenwaith.Content;

/// <summary>The page that compares the player's vehicle with another vehicle, which is selected in a grid at the bottom.</summary>
public static class ComparisonScreen
{
    private const float CardWidth = 430, CardHeight = 424;

    public static Node Build()
    {
        VehicleInfoDynauUI page = null!;
        var selectionMarks = new Dictionary<int, Node>();
        var comparison = Pages.BuildFadingPage("RobotComparsion", out var animator, overlayOpacity: 1,
            Dialogs.BuildPageHeader(UiText.CompareVehicles, static () => VehicleInfoDynauUI.Instance?.GoBack()),
            Layout.Row().Gap(20).Pin(0.5f, 0.5f, 0, 130).Named("Sides").WithChildren(
                BuildVehicleCard(UiText.YourVehicle, isOtherVehicle: false, out var ownVehicle),
                BuildStats(out var stats),
                BuildVehicleCard(UiText.ComparedWith, isOtherVehicle: true, out var otherVehicle)),
            BuildVehicleGrid(tankId => page.Compare(tankId), selectionMarks).Pin(0.5f, 0, 0, Theme.ScreenMargin));
        page = new()
        {
            Slide = animator,
            SelectedVehicle = ownVehicle,
            OtherVehicle = otherVehicle,
            Stats = stats,
            VehicleMarkers = selectionMarks,
        };
        return comparison.With(page);
    }

    private static Node BuildVehicleCard(Phrase role, bool isOtherVehicle, out ComparedVehicle vehicle)
    {
        var image = UiElements.BuildVehicleImage(Tanks.Mosquito, 330, isMirrored: isOtherVehicle);
        var glow = SelectionGlow.Build(165);
        var card = Layout.Column().Gap(10).CrossAlign(0).Pad(24, 22).Size(CardWidth, CardHeight).WithPanel().Named(role.Name).WithChildren(
            Layout.Text(role, Theme.SmallFontSize, Theme.MutedText, alignment: 0),
            Layout.Space(),
            new Node("Vehicle") { glow, image.Fill() }.Size(330, 220),
            Layout.Space(),
            Layout.Row().Gap(12).WithChildren(
                UiElements.BuildTier(out var tierView),
                Layout.Text(out var nameLabel, Theme.LeadFontSize, weight: FontWeight.SemiBold)),
            Layout.Row().Gap(12).WithChildren(
                Layout.Text(UiText.Rating, Theme.SmallFontSize, Theme.MutedText),
                Layout.Text(out var ratingLabel, Theme.LeadFontSize, weight: FontWeight.SemiBold)));
        vehicle = new()
        {
            TankName = nameLabel,
            Tier = tierView,
            RatingLabel = ratingLabel,
            Picture = image.Get<BackgroundLoader>()!,
            ShineEffect = glow,
        };
        return card.With(vehicle);
    }

    private static Node BuildStats(out ComparedStat[] stats)
    {
        var column = Layout.Column().Gap(17).Pad(6, 0).Align(0).Size(640, CardHeight).Named("Figures");
        stats = new ComparedStat[VehicleSummary.StatCount];
        for (var i = 0; i < stats.Length; i++) column.Add(BuildStat(VehicleSummary.StatNames[i], out stats[i]));
        return column;
    }

    private static Node BuildStat(Phrase name, out ComparedStat stat)
    {
        var (ownBar, otherBar) = (new GrowingBar(), new GrowingBar());
        var node = Layout.Column().Gap(6).WithChildren(
            Layout.Row(
                Layout.Text(out var ownLabel, Theme.LeadFontSize, alignment: -1, weight: FontWeight.SemiBold).Width(130),
                Layout.Text(name, Theme.SmallFontSize, Theme.MutedText, alignment: 0).Grow(),
                Layout.Text(out var otherLabel, Theme.LeadFontSize, alignment: 1, weight: FontWeight.SemiBold).Width(130)),
            Layout.Row(BuildHalfBar(ownBar, isLeft: true), BuildHalfBar(otherBar, isLeft: false)).Gap(6));
        stat = new()
        {
            OwnValue = ownLabel,
            Other = otherLabel,
            OwnBar = ownBar,
            OtherBar = otherBar,
            DefaultColor = Theme.TextColor.Shade(0.86f),
            BetterValueColor = Theme.SuccessColor,
        };
        return node.With(stat);
    }

    /// <summary>One half of a bar that compares two vehicles. It grows outwards from the centre of the page.</summary>
    private static Node BuildHalfBar(GrowingBar bar, bool isLeft)
    {
        bar.Value.Add(new RoundedPanel { Radius = 4.5f });
        ReadOnlySpan<Node> children = isLeft ? [bar.Empty, bar.Value] : [bar.Value, bar.Empty];
        return Layout.Row(children).Gap(0).Height(9).WithSunkenBackground(4.5f).Grow().Named("Bar");
    }

    /// <summary>A grid of all vehicles, with one row for each nation.</summary>
    private static Node BuildVehicleGrid(Action<int> onVehicleSelected, Dictionary<int, Node> selectionMarks)
    {
        var grid = Layout.Column().Gap(8).Pad(16, 14).Width(1600 - 2 * Theme.ScreenMargin).With(Frames.CreatePanel()).Named("Grid");
        foreach (var nation in new[] { TankNation.Russia, TankNation.Germany, TankNation.US })
        {
            var row = Layout.Row(GarageScreen.BuildFlag(VehiclePaints.GetPaints(nation), 40), Layout.Space(4)).Gap(6)
                .Named(nation.ToString());
            foreach (var tank in Tanks.PlayableTanks.Where(tank => tank.Nation == nation))
                row.Add(BuildVehicleTile(tank, onVehicleSelected)
                    .WithChildren(selectionMarks[tank.GetTankID()] = UiElements.BuildSelectionOutline(radius: 10)));
            grid.Add(row);
        }
        var doneButton = Buttons.BuildPrimaryButton(UiText.Done, static () => VehicleInfoDynauUI.Instance?.GoBack(), IconSet.Check,
            height: 78);
        return grid.WithChildren(doneButton.Width(300).Pin(1, 0, 16, 14));
    }

    private static Node BuildVehicleTile(Tank tank, Action<int> onVehicleSelected)
    {
        var background = new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.05f) };
        return Layout.Column(UiElements.BuildVehicleImage(tank, 90)).CrossAlign(0).Align(0).Size(103, 78)
            .MakeClickable(() => onVehicleSelected(tank.GetTankID()), background).Named(tank.Name);
    }
}
