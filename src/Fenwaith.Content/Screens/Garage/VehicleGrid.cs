namespace Fenwaith.Content;

/// <summary>The grid on the comparison page, with one row of vehicles for each nation.</summary>
internal static class VehicleGrid
{
    private const float Width = 1600 - 2 * Theme.ScreenMargin, TileWidth = 103, TileHeight = 78;

    public static Node Build(VehicleComparisonPage page)
    {
        TankNation[] nations = [TankNation.Russia, TankNation.Germany, TankNation.US];
        var doneButton = Buttons.BuildPrimaryButton(UiText.Done, page.GoBack, IconSet.Check, height: TileHeight);
        return Layout.Column([.. nations.Select(nation => BuildNationRow(page, nation))]).Gap(8).Pad(16, 14).Width(Width)
            .With(Frames.CreatePanel()).Named("Grid").WithChildren(doneButton.Width(300).Pin(PinPoint.BottomRight, 16, 14));
    }

    private static Node BuildNationRow(VehicleComparisonPage page, TankNation nation)
    {
        var tiles = Tanks.PlayableTanks.Where(tank => tank.Nation == nation).Select(tank => BuildVehicleTile(page, tank));
        return Layout.Row(GarageScreen.BuildFlag(VehiclePaints.GetPaints(nation), 40), Layout.Space(4)).Gap(6)
            .Named(nation.ToString()).WithChildren([.. tiles]);
    }

    private static Node BuildVehicleTile(VehicleComparisonPage page, Tank tank)
    {
        var tankId = tank.Id;
        var background = new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.05f) };
        return Layout.Column(VehicleViews.BuildImage(tank, width: 90)).CentreChildren().Size(TileWidth, TileHeight)
            .MakeClickable(() => page.Compare(tankId), background).Named(tank.Name).WithChildren(page.VehicleMarkers[tankId]);
    }
}
