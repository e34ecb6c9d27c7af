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
        var playerRow = Layout.Row().Gap(18).WithChildren(
            RankBadges.BuildBadge(84, out var rank, progressBar),
            Layout.Column().Gap(7).Grow().WithChildren(
                Layout.Text(out var nameLabel, Theme.TitleFontSize, alignment: -1, weight: FontWeight.SemiBold),
                Layout.Text(out var levelLabel, Theme.SmallFontSize, Theme.MutedText, alignment: -1),
                UiElements.BuildProgressBar(progressBar, Theme.PrimaryColor)));
        var leftColumn = Layout.Column().Gap(15).Width(FiguresWidth).WithChildren(
            playerRow,
            BuildLeaderboardPosition(out var leaderboard),
            Layout.Text(UiText.RankAmongPlayers, Theme.SmallFontSize, Theme.MutedText),
            Frames.BuildDivider(),
            BuildFigureRow(UiText.Battles, out var battlesLabel),
            BuildFigureRow(UiText.Victories, out var victoriesLabel),
            BuildFigureRow(UiText.VehiclesDestroyed, out var destroyedLabel),
            BuildFigureRow(UiText.Damage, out var damageLabel),
            Layout.Space());

        var header = Dialogs.BuildPageHeader(UiText.Statistics, static () => StatisticsController.Instance?.GoBack());
        header.SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var panel = Layout.CreateStretchedRow(leftColumn, BuildMedalTiles(out var medals)).Gap(30).Pad(24).With(Frames.CreatePanel())
            .Named("Record");
        panel.PinToSide(isRight: true, PanelWidth).SlideFrom(new(PanelWidth + 60, 0), out var panelAnimator);
        var page = Pages.BuildSlidingPage("StatisticsPanel", out var pageAnimator, [headerAnimator, panelAnimator], previewArea: null,
            header, panel);
        return page.With(new StatisticsController
        {
            Slide = pageAnimator,
            RankBadge = rank,
            NickName = nameLabel,
            RankValue = levelLabel,
            BattleValue = battlesLabel,
            WinValue = victoriesLabel,
            KillValue = destroyedLabel,
            TankValue = damageLabel,
            MedalItems = medals,
            leaderboard_panel = leaderboard,
        });
    }

    /// <summary>A position on the leaderboard, and by how much it has changed.</summary>
    internal static Node BuildLeaderboardPosition(out LeaderBoardController position, bool isClanRanking = false)
    {
        var row = Layout.Row().Gap(9).Named("Place").WithChildren(
            Layout.Text(out var positionLabel, Theme.HugeFontSize, alignment: -1, weight: FontWeight.Bold),
            UiElements.BuildIcon(IconSet.TrendUp, 24, Theme.SuccessColor).AssignTo(out var upArrow),
            UiElements.BuildIcon(IconSet.TrendDown, 24, Theme.DangerColor).AssignTo(out var downArrow),
            Layout.Text(out var changeLabel, Theme.LeadFontSize, Theme.SuccessColor, weight: FontWeight.SemiBold));
        position = new()
        {
            IsClanRanking = isClanRanking,
            MyOrder = positionLabel,
            PlusText = changeLabel,
            ArrowUp = upArrow,
            ArrowDown = downArrow,
        };
        return row;
    }

    private static Node BuildFigureRow(Phrase name, out Label value) => Layout.Row().Named(name.Name).WithChildren(
        Layout.Text(name, Theme.BodyFontSize, Theme.MutedText),
        Layout.Space(),
        Layout.Text(out value, alignment: 1, weight: FontWeight.SemiBold));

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

    /// <summary>Tiles for all medals, three in each row.</summary>
    private static Node BuildMedalTiles(out List<MedalItem> medals)
    {
        List<MedalItem> items = [];
        var column = Layout.Column(Layout.Text(UiText.Medals, Theme.LeadFontSize, weight: FontWeight.SemiBold)).Gap(10).Grow();
        foreach (var rowMedals in Medals.Chunk(3))
        {
            var tiles = rowMedals.Select(medal => BuildMedalTile(medal.Type, medal.Icon, medal.Name, medal.Description,
                medal.StepCount, items));
            column.Add(Layout.CreateStretchedRow([.. tiles]).Gap(10).Grow());
        }
        medals = items;
        return column;
    }

    /// <summary>The tile of a medal. It is grey until the player wins the medal.</summary>
    private static Node BuildMedalTile(
        MedalType type, VectorIcon icon, Phrase name, Phrase description, int stepCount, List<MedalItem> medals)
    {
        var iconWidget = new Icon { Shape = icon };
        var ring = new RoundedPanel { Radius = 33 };
        var nameLabel = Frames.CreateLabel(name, Theme.SmallFontSize, weight: FontWeight.SemiBold);
        var background = new RoundedPanel { Radius = 10, Color = Color.White.Fade(0.05f) };
        var descriptionText = Layout.BuildWrappedText(description.Format(NumberFormatter.FormatGrouped(stepCount)), Theme.TinyFontSize,
            Theme.MutedText, alignment: 0);
        var tile = Layout.Column().Gap(5).CrossAlign(0).Align(0).With(background).Width(1).Grow().Named(name.Name).WithChildren(
            new Node("Medal") { ring, new Node("Sign") { iconWidget }.Fill(17) }.Size(66, 66),
            Layout.Text(out var countLabel, Theme.TitleFontSize, weight: FontWeight.SemiBold),
            Layout.Text(nameLabel),
            Layout.Column(descriptionText, Layout.Space()).Width(160).Height(ThreeLinesHeight));
        medals.Add(new() { TypeOfMedal = type, MaxStepCount = stepCount, MedalCount = countLabel, SetHighlighted = SetHighlighted });
        return tile;

        void SetHighlighted(bool isOn)
        {
            iconWidget.Color = isOn ? Theme.Gold : Theme.FaintText;
            ring.Color = isOn ? Theme.Gold.Fade(0.18f) : Theme.FaintText.Fade(0.15f);
            countLabel.Color = isOn ? Theme.TextColor : Theme.FaintText;
            nameLabel.Color = isOn ? Theme.TextColor : Theme.MutedText;
        }
    }
}
