namespace Fenwaith.Content;

/// <summary>The player's vehicle against any other: the figures meet in the middle, the grid below picks the other one.</summary>
public static class ComparisonScreen
{
    private const float SideWidth = 430, Height = 424;

    public static Node Build()
    {
        VehicleInfoDynauUI page = null!;
        var marks = new Dictionary<int, Node>();
        var sides = Kit.Row(Vehicle(Words.YourVehicle, isOther: false, out var own), Figures(out var figures), Vehicle(Words.ComparedWith, isOther: true, out var other))
            .Gap(20).Pin(0.5f, 0.5f, 0, 130).Named("Sides");
        var comparison = Pages.Fading("RobotComparsion", out var slide, dimness: 1,
            Dialogs.Head(Words.CompareVehicles, static () => VehicleInfoDynauUI.Instance?.GoBack()), sides, Grid(tankId => page.Compare(tankId), marks).Pin(0.5f, 0, 0, Theme.ScreenMargin));
        return comparison.With(page = new() { Slide = slide, Selected = own, Compared = other, Figures = figures, Marks = marks });
    }

    private static Node Vehicle(Phrase role, bool isOther, out ComparedVehicle vehicle)
    {
        var (name, tier, rating) = (Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), new Label(), Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold));
        var (picture, shine) = (Parts.VehiclePicture(Tanks.Mosquito, 330, isMirrored: isOther), Shine.Build(165));
        return Kit.Column(
            Kit.Text(role, Theme.Small, Theme.Soft, side: 0), Kit.Space(), new Node("Vehicle") { shine, picture.Fill() }.Size(330, 220), Kit.Space(),
            Kit.Row(Parts.Tier(tier), Kit.Text(name)).Gap(12), Kit.Row(Kit.Text(Words.Rating, Theme.Small, Theme.Soft), Kit.Text(rating)).Gap(12))
            .Gap(10).Across(0).Pad(24, 22).Size(SideWidth, Height).Card()
            .With(vehicle = new() { TankName = name, Tier = tier, VR = rating, Picture = picture.Get<WhenPrepared>()!, Shine = shine }).Named(role.Name);
    }

    private static Node Figures(out ComparedFigure[] figures)
    {
        var column = Kit.Column().Gap(17).Pad(6, 0).Along(0).Size(640, Height).Named("Figures");
        figures = new ComparedFigure[VehicleFigures.Count];
        for (var i = 0; i < figures.Length; i++)
        {
            var (own, other) = (Frames.Text("", Theme.Lead, side: -1, weight: FontWeight.SemiBold), Frames.Text("", Theme.Lead, side: 1, weight: FontWeight.SemiBold));
            var (ownBar, otherBar) = (new GrowingBar(), new GrowingBar());
            figures[i] = new() { Own = own, Other = other, OwnBar = ownBar, OtherBar = otherBar, Usual = Theme.Text.Shade(0.86f), Better = Theme.Good };
            column.Add(Kit.Column(
                Kit.Row(Kit.Text(own).Wide(130), Kit.Text(VehicleFigures.Names[i], Theme.Small, Theme.Soft, side: 0).Grow(), Kit.Text(other).Wide(130)),
                Kit.Row(Half(ownBar, isLeft: true), Half(otherBar, isLeft: false)).Gap(6)).Gap(6).With(figures[i]));
        }
        return column;
    }

    /// <summary>Grows from the middle of the page outwards.</summary>
    private static Node Half(GrowingBar bar, bool isLeft)
    {
        bar.Value.Add(new Plate { Radius = 4.5f });
        ReadOnlySpan<Node> parts = isLeft ? [bar.Empty, bar.Value] : [bar.Value, bar.Empty];
        return Kit.Row(parts).Gap(0).High(9).Sunken(4.5f).Grow().Named("Bar");
    }

    /// <summary>One row for each nation, behind its flag.</summary>
    private static Node Grid(Action<int> chosen, Dictionary<int, Node> marks)
    {
        var grid = Kit.Column().Gap(8).Pad(16, 14).Wide(1600 - 2 * Theme.ScreenMargin).With(Frames.Panel()).Named("Grid");
        foreach (var nation in new[] { TankNation.Russia, TankNation.Germany, TankNation.US })
        {
            var row = Kit.Row(GarageScreen.Pennant(Paints.Of(nation), 40), Kit.Space(4)).Gap(6).Named(nation.ToString());
            foreach (var tank in Tanks.ForPlayers)
                if (tank.Nation == nation) row.Add(Icon(tank, chosen).And(marks[tank.GetTankID()] = Parts.Chosen(radius: 10)));
            grid.Add(row);
        }
        return grid.And(Buttons.Main(Words.Done, static () => VehicleInfoDynauUI.Instance?.GoBack(), Signs.Check, height: 78).Wide(300).Pin(1, 0, 16, 14));
    }

    private static Node Icon(Tank tank, Action<int> chosen) => Kit.Column(Parts.VehiclePicture(tank, 90)).Across(0).Along(0).Size(103, 78)
        .Press(() => chosen(tank.GetTankID()), new Plate { Radius = 10, Color = Color.White.Fade(0.05f) }).Named(tank.Name);
}
