namespace Fenwaith.Content;

/// <summary>The page that compares the player's vehicle with another vehicle, which is selected in a grid at the bottom.</summary>
public static class ComparisonScreen
{
    private const float SideWidth = 430, CardHeight = 424;

    public static Node Build()
    {
        VehicleInfoDynauUI page = null!;
        var marks = new Dictionary<int, Node>();
        var comparison = Pages.Fading("RobotComparsion", out var slide, dimness: 1,
            Dialogs.Header(Words.CompareVehicles, static () => VehicleInfoDynauUI.Instance?.GoBack()),
            Kit.Row().Gap(20).Pin(0.5f, 0.5f, 0, 130).Named("Sides").And(
                Vehicle(Words.YourVehicle, isOther: false, out var own),
                Figures(out var figures),
                Vehicle(Words.ComparedWith, isOther: true, out var other)),
            Grid(tankId => page.Compare(tankId), marks).Pin(0.5f, 0, 0, Theme.ScreenMargin));
        page = new()
        {
            Slide = slide,
            Selected = own,
            Compared = other,
            Stats = figures,
            Marks = marks,
        };
        return comparison.With(page);
    }

    private static Node Vehicle(Phrase role, bool isOther, out ComparedVehicle vehicle)
    {
        var picture = Parts.VehiclePicture(Tanks.Mosquito, 330, isMirrored: isOther);
        var shine = SelectionGlow.Build(165);
        var card = Kit.Column().Gap(10).CrossAlign(0).Pad(24, 22).Size(SideWidth, CardHeight).Card().Named(role.Name).And(
            Kit.Text(role, Theme.Small, Theme.Soft, side: 0),
            Kit.Space(),
            new Node("Vehicle") { shine, picture.Fill() }.Size(330, 220),
            Kit.Space(),
            Kit.Row().Gap(12).And(
                Parts.Tier(out var tier),
                Kit.Text(out var name, Theme.Lead, weight: FontWeight.SemiBold)),
            Kit.Row().Gap(12).And(
                Kit.Text(Words.Rating, Theme.Small, Theme.Soft),
                Kit.Text(out var rating, Theme.Lead, weight: FontWeight.SemiBold)));
        vehicle = new()
        {
            TankName = name,
            Tier = tier,
            VR = rating,
            Picture = picture.Get<BackgroundLoader>()!,
            Shine = shine,
        };
        return card.With(vehicle);
    }

    private static Node Figures(out ComparedStat[] figures)
    {
        var column = Kit.Column().Gap(17).Pad(6, 0).Align(0).Size(640, CardHeight).Named("Figures");
        figures = new ComparedStat[VehicleSummary.Count];
        for (var i = 0; i < figures.Length; i++) column.Add(Figure(VehicleSummary.Names[i], out figures[i]));
        return column;
    }

    private static Node Figure(Phrase name, out ComparedStat figure)
    {
        var (ownBar, otherBar) = (new GrowingBar(), new GrowingBar());
        var part = Kit.Column().Gap(6).And(
            Kit.Row(
                Kit.Text(out var own, Theme.Lead, side: -1, weight: FontWeight.SemiBold).Width(130),
                Kit.Text(name, Theme.Small, Theme.Soft, side: 0).Grow(),
                Kit.Text(out var other, Theme.Lead, side: 1, weight: FontWeight.SemiBold).Width(130)),
            Kit.Row(Half(ownBar, isLeft: true), Half(otherBar, isLeft: false)).Gap(6));
        figure = new()
        {
            Own = own,
            Other = other,
            OwnBar = ownBar,
            OtherBar = otherBar,
            DefaultColor = Theme.Text.Shade(0.86f),
            BetterColor = Theme.Good,
        };
        return part.With(figure);
    }

    /// <summary>One half of a bar that compares two vehicles. It grows outwards from the centre of the page.</summary>
    private static Node Half(GrowingBar bar, bool isLeft)
    {
        bar.Value.Add(new RoundBox { Radius = 4.5f });
        ReadOnlySpan<Node> parts = isLeft ? [bar.Empty, bar.Value] : [bar.Value, bar.Empty];
        return Kit.Row(parts).Gap(0).Height(9).Sunken(4.5f).Grow().Named("Bar");
    }

    /// <summary>A grid of all vehicles, with one row for each nation.</summary>
    private static Node Grid(Action<int> chosen, Dictionary<int, Node> marks)
    {
        var grid = Kit.Column().Gap(8).Pad(16, 14).Width(1600 - 2 * Theme.ScreenMargin).With(Frames.Panel()).Named("Grid");
        foreach (var nation in new[] { TankNation.Russia, TankNation.Germany, TankNation.US })
        {
            var row = Kit.Row(GarageScreen.Pennant(Paints.Of(nation), 40), Kit.Space(4)).Gap(6)
                .Named(nation.ToString());
            foreach (var tank in Tanks.ForPlayers.Where(tank => tank.Nation == nation))
                row.Add(Icon(tank, chosen)
                    .And(marks[tank.GetTankID()] = Parts.Chosen(radius: 10)));
            grid.Add(row);
        }
        var done = Buttons.Main(Words.Done, static () => VehicleInfoDynauUI.Instance?.GoBack(), IconSet.Check, height: 78);
        return grid.And(done.Width(300).Pin(1, 0, 16, 14));
    }

    private static Node Icon(Tank tank, Action<int> chosen)
    {
        var ground = new RoundBox { Radius = 10, Color = Color.White.Fade(0.05f) };
        return Kit.Column(Parts.VehiclePicture(tank, 90)).CrossAlign(0).Align(0).Size(103, 78)
            .Clickable(() => chosen(tank.GetTankID()), ground).Named(tank.Name);
    }
}
