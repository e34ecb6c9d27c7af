namespace Fenwaith.Content;

/// <summary>
/// The page with the player's statistics. The panel shows rank, leaderboard position and figures on the left, and medals on the right.
/// </summary>
public static class StatisticsScreen
{
    private const float PanelWidth = 980, FiguresWidth = 330, ThreeLinesHeight = 58;

    public static Node Build()
    {
        var progressBar = new RoundedPanel();
        (Node Tile, MedalItem Item)[] medals = [.. Medals.Select(CreateMedalTile)];
        var page = new StatisticsController
        {
            Slide = new(),
            RankBadge = RankBadges.CreateBadge(84, progressBar),
            NickName = Frames.CreateLabel("", Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold),
            RankValue = Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, alignment: -1),
            BattleValue = CreateFigureLabel(),
            WinValue = CreateFigureLabel(),
            KillValue = CreateFigureLabel(),
            TankValue = CreateFigureLabel(),
            MedalItems = [.. medals.Select(static medal => medal.Item)],
            leaderboard_panel = CreateLeaderboardPosition(),
        };
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
            Layout.Row().Gap(18).WithChildren(
                page.RankBadge.Node,
                Layout.Column().Gap(7).Grow().WithChildren(
                    Layout.Text(page.NickName),
                    Layout.Text(page.RankValue),
                    UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor))),
            BuildLeaderboardPosition(page.leaderboard_panel),
            Layout.Text(UiText.RankAmongPlayers, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            BuildFigureRow(UiText.Battles, page.BattleValue),
            BuildFigureRow(UiText.Victories, page.WinValue),
            BuildFigureRow(UiText.VehiclesDestroyed, page.KillValue),
            BuildFigureRow(UiText.Damage, page.TankValue),
            Layout.Space());
        return Pages.BuildSlidingPage("StatisticsPanel", page, previewArea: null,
            Dialogs.BuildPageHeader(UiText.Statistics, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.CreateStretchedRow(leftColumn, BuildMedalGrid(medals.Select(static medal => medal.Tile))).Gap(30).Pad(24)
                .With(Frames.CreatePanel()).Named("Record").PinToSide(isRight: true, PanelWidth).SlideFrom(new(PanelWidth + 60, 0)));
    }

    /// <summary>A position on the leaderboard, and by how much it has changed.</summary>
    internal static LeaderBoardController CreateLeaderboardPosition(bool isClanRanking = false) => new()
    {
        IsClanRanking = isClanRanking,
        MyOrder = Frames.CreateLabel("", Theme.HugeFontSize, alignment: -1, weight: FontWeight.Bold),
        PlusText = Frames.CreateLabel("", Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold),
        ArrowUp = UiElements.BuildIcon(IconSet.TrendUp, 24, Theme.SuccessColor),
        ArrowDown = UiElements.BuildIcon(IconSet.TrendDown, 24, Theme.DangerColor),
    };

    internal static Node BuildLeaderboardPosition(LeaderBoardController position) => Layout.Row().Gap(9).Named("Place").WithChildren(
        Layout.Text(position.MyOrder),
        position.ArrowUp,
        position.ArrowDown,
        Layout.Text(position.PlusText));

    internal static Label CreateFigureLabel(Color? color = null) =>
        Frames.CreateLabel("", color: color, alignment: 1, weight: FontWeight.SemiBold);

    internal static Node BuildFigureRow(Phrase name, Label value) =>
        Layout.Row(Layout.Text(name, Theme.BodyFontSize, Theme.MutedText), Layout.Space(), Layout.Text(value)).Named(name.Name);

    // ---- medals ----

    internal static readonly ImmutableArray<(MedalType Type, VectorIcon Icon, Phrase Name, Phrase Description, int StepCount)> Medals =
    [
        (MedalType.Executioner, IconSet.Skull,  UiText.Executioner, UiText.ExecutionerCondition, 1),
        (MedalType.AceGunner,   IconSet.Scope,  UiText.AceGunner,   UiText.AceGunnerCondition,   1),
        (MedalType.TankKiller,  IconSet.Crown,  UiText.DroneKiller, UiText.DroneKillerCondition, 1),
        (MedalType.Defender,    IconSet.Shield, UiText.Defender,    UiText.DefenderCondition,    1),
        (MedalType.Battles,     IconSet.Flag,   UiText.Battles,     UiText.MedalEveryBattles,    100),
        (MedalType.Wins,        IconSet.Trophy, UiText.Victories,   UiText.MedalEveryVictories,  50),
        (MedalType.Kills,       IconSet.Flame,  UiText.Destroyer,   UiText.MedalEveryDestroyed,  250),
        (MedalType.TankCount,   IconSet.Garage, UiText.Collector,   UiText.MedalEveryOwned,      5),
        (MedalType.Damage,      IconSet.Shell,  UiText.Damage,      UiText.MedalEveryDamage,     5000000),
    ];

    [ContentCheck]
    internal static IEnumerable<string> FindUnnamedMedals() => Enum.GetValues<MedalType>()
        .Except(Medals.Select(static medal => medal.Type))
        .Select(static type => $"The medal {type} has no name and no sign: add a row for it to {nameof(StatisticsScreen)}.");

    /// <summary>The tiles of all medals, three in each row.</summary>
    private static Node BuildMedalGrid(IEnumerable<Node> tiles)
    {
        var grid = Layout.Column(Layout.Text(UiText.Medals, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Gap(10).Grow();
        foreach (var row in tiles.Chunk(3)) grid.Add(Layout.CreateStretchedRow(row).Gap(10).Grow());
        return grid;
    }

    /// <summary>The tile of a medal. It is grey until the player wins the medal.</summary>
    private static (Node Tile, MedalItem Item) CreateMedalTile(
        (MedalType Type, VectorIcon Icon, Phrase Name, Phrase Description, int StepCount) medal)
    {
        var icon = new Icon { Shape = medal.Icon };
        var ring = new RoundedPanel { Radius = 33 };
        var nameLabel = Frames.CreateLabel(medal.Name, Theme.SmallFontSize, weight: FontWeight.SemiBold);
        var countLabel = Frames.CreateLabel("", Theme.TitleFontSize, weight: FontWeight.SemiBold);
        var description = medal.Description.Format(NumberFormatter.FormatGrouped(medal.StepCount));
        var item = new MedalItem
        {
            TypeOfMedal = medal.Type,
            MaxStepCount = medal.StepCount,
            MedalCount = countLabel,
            SetHighlighted = SetHighlighted,
        };
        var background = new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.05f) };
        var tile = Layout.Column().Gap(5).CrossAlign(0).Align(0).With(background).Width(1).Grow().Named(medal.Name.Name).WithChildren(
            new Node("Medal") { ring, new Node("Sign") { icon }.Fill(17) }.Size(66, 66),
            Layout.Text(countLabel),
            Layout.Text(nameLabel),
            Layout.Column(Layout.BuildWrappedText(description, Theme.TinyFontSize, Theme.MutedText, alignment: 0), Layout.Space())
                .Width(160).Height(ThreeLinesHeight));
        return (tile, item);

        void SetHighlighted(bool isOn)
        {
            icon.Color = isOn ? Theme.Gold : Theme.FaintText;
            ring.Color = isOn ? Theme.Gold.Fade(0.18f) : Theme.FaintText.Fade(0.15f);
            countLabel.Color = isOn ? Theme.TextColor : Theme.FaintText;
            nameLabel.Color = isOn ? Theme.TextColor : Theme.MutedText;
        }
    }
}
