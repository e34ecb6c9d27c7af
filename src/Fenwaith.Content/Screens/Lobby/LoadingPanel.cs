namespace Fenwaith.Content;

/// <summary>Both sides while the land is made ready. They mirror each other, so that the vehicles look to the middle.</summary>
internal static class LoadingPanel
{
    private const float SideWidth = 560, PictureWidth = 116;

    public static Node Build()
    {
        var (own, enemies) = (Side(Words.YourSide, Theme.Friend, isOwn: true), Side(Words.Enemies, Theme.Enemy, isOwn: false));
        var panel = new Node("Loading").Fill().With(new LoadingPaneluUI
        {
            OwnSide = own, Enemies = enemies, TeammateRow = new(static () => Player(Theme.Friend, isOwn: true)), RivalRow = new(static () => Player(Theme.Enemy, isOwn: false)),
            OwnNameColor = Theme.Action, Adorn = ShowVehicle,
        }).And(
            Frames.Scrim(), Dialogs.Escape(static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Kit.Text(Frames.Text(Words.BattleBegins, Theme.Big, weight: FontWeight.Bold, hasShade: true)).Pin(0.5f, 1, 0, 40),
            Kit.Row(own, enemies).Gap(60).Across(-1).Pin(0.5f, 1, 0, 128).Named("Sides"));
        panel.IsOn = false;
        return panel;
    }

    private static Node Side(Phrase title, Color color, bool isOwn) => Kit.Column(Kit.Text(title, Theme.Lead, color, FontWeight.SemiBold, side: isOwn ? -1 : 1)).Gap(8).Wide(SideWidth);

    private static Node Player(Color color, bool isOwn)
    {
        var side = isOwn ? -1 : 1;
        var (tier, tank) = (Parts.Tier(new Label()), Kit.Text(Frames.Text("", Theme.Small, Theme.Soft)).Named("Tank"));
        var words = Kit.Column(Kit.Name("", Theme.Body, side: side).Named("Name"), isOwn ? Kit.Row(tier, tank) : Kit.Row(Kit.Space(), tank, tier)).Gap(4).Grow();
        var picture = new Node("Picture", scale: new(isOwn ? 1 : -1, 1, 1)) { new Image() }.Size(PictureWidth, PictureWidth * 2 / 3);
        return Kit.Row(isOwn ? [picture, words] : [words, picture]).Gap(18).Pad(26, 0).High(82)
            .With(new Plate { Radius = 12, Color = ((Color)0x121824).Fade(0.78f), Line = Theme.Rim, LineBottom = Theme.RimBottom }).And(Edge(color, isOwn ? 0 : 1)).Named("Player");
    }

    /// <summary>The side's colour along the outer end of the row.</summary>
    private static Node Edge(Color color, int end)
    {
        var edge = new Node("Edge", size: new(5, 0)) { new Plate { Radius = 2, Color = color } };
        (edge.Area.AnchorLow, edge.Area.AnchorHigh, edge.Area.Pivot) = (new(end, 0), new(end, 1), new(end, 0.5f));
        (edge.Area.OffsetLow, edge.Area.OffsetHigh) = (new(end == 0 ? 6 : -6, 12), new(0, -12));
        return edge;
    }

    private static void ShowVehicle(Node row, Tank tank)
    {
        row.Find("Picture")!.Get<Image>()!.Picture = Library.Find<Picture>(tank.PicturePath);
        var tier = row.Find("Tier")!;
        (tier.Get<Label>()!.Text, tier.Get<Plate>()!.Color) = (Theme.Roman(tank.Tier), Theme.League(tank.Tier));
    }
}
