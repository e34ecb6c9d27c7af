namespace Fenwaith.Content;

/// <summary>The loading screen before a battle. It shows the map and the players of both teams.</summary>
public static class BattleBeginsScreen
{
    private const float TeamWidth = 540, RowHeight = 82;

    // With more players per team, the list would cover the tip at the bottom.
    private const int MaxRowsAboveTip = 6;

    /// <summary>The map of the current battle. Developers can open this screen without one.</summary>
    private static BattleMap CurrentMap => Maps.All[Math.Max(GameConfig.MapId, 0)];

    [Resource(BattleLoading.ScreenTemplate)]
    internal static Node Build()
    {
        var players = GameConfig.startingList is { } list ? list.All.Select(list.GetPlayer) : [];
        return Build(CurrentMap, [.. players.Where(static player => player.TankId != ParticipantRecord.InvalidId)], GameConfig.Player);
    }

    private static Node Build(BattleMap map, IReadOnlyList<BattleParticipant> players, BattleParticipant ownPlayer)
    {
        var teams = players.ToLookup(player => player.IsTeamA == ownPlayer.IsTeamA);
        var ownTeam = BuildTeam(UiText.YourTeam, teams[true], isOwnTeam: true, ownPlayer.ID);
        var enemies = BuildTeam(UiText.Enemies, teams[false], isOwnTeam: false, ownPlayer.ID);
        var background = Backdrops.BuildBackground();
        var screen = new Node("BattleBegins")
        {
            new ScreenLayer(),
            background,
            Backdrops.BuildEdgeGradients(topHeight: 420, bottomHeight: 460),
            Dialogs.BuildEscapeButton(static () => BattleLobby.Instance?.OnClickBackButton()),
            Layout.Column().Gap(2).CrossAlign(Alignment.Centre).Pin(PinPoint.Top, insetY: 20).Named("Title").WithChildren(
                Layout.Text(Labels.CreateLabel(UiText.BattleBegins, Theme.BigFontSize, weight: FontWeight.Bold, hasOutline: true)),
                Layout.Text(Labels.CreateLabel(Phrase.FromLocalizedText(map.Name), Theme.LeadFontSize, Theme.MutedText, hasOutline: true))),
            Layout.Row(ownTeam, enemies).Gap(50).CrossAlign(Alignment.Start).Pin(PinPoint.Top, insetY: 134).Named("Sides"),
        };
        var largestTeamSize = Math.Max(teams[true].Count(), teams[false].Count());
        if (largestTeamSize <= MaxRowsAboveTip) screen.Add(BuildTip(map).Pin(PinPoint.Bottom, insetY: 34));
        // the landscape takes a while to generate
        return screen.With(new BackgroundLoader { Path = map.ImagePath, Show = ShowLandscape });

        void ShowLandscape(string path)
        {
            // The landscape is a scene with its own camera, which is visible as soon as the screen's background is hidden.
            background.IsOn = Library.Find<Template>(path)?.Instantiate() == null;
        }
    }

    internal static Node BuildTip() => BuildTip(CurrentMap);

    private static Node BuildTip(BattleMap map)
    {
        var text = Layout.BuildWrappedText(Phrase.FromLocalizedText(map.Tip), Theme.BodyFontSize, Theme.MutedText);
        return Layout.Row(Icons.BuildIcon(IconSet.Info, 30, Theme.PrimaryColor), text.Grow()).Gap(20).Pad(26, 18).Width(760)
            .With(Frames.CreatePanel()).Named("Tip");
    }

    private static Node BuildTeam(Phrase title, IEnumerable<BattleParticipant> players, bool isOwnTeam, int ownId)
    {
        // The text is lighter than the team's colour, so that it stands out against a bright sky.
        var color = (isOwnTeam ? Theme.Friend : Theme.Enemy).Mix(Color.White, 0.5f);
        var alignment = isOwnTeam ? Alignment.Start : Alignment.End;
        var titleLabel = Labels.CreateLabel(title, Theme.LeadFontSize, color, alignment, FontWeight.SemiBold, hasOutline: true);
        var rows = players.Select(player => BuildPlayerRow(player, isOwnTeam, isOwnPlayer: player.ID == ownId));
        return Layout.Column([Layout.Text(titleLabel), .. rows]).Gap(8).Width(TeamWidth).Named(title.Name);
    }

    /// <summary>A row with a player and their vehicle. All vehicles face the centre of the screen.</summary>
    private static Node BuildPlayerRow(BattleParticipant player, bool isOwnTeam, bool isOwnPlayer)
    {
        var vehicle = Tanks.Get(player.TankId);
        var nameColor = isOwnPlayer ? Theme.PrimaryColor : Theme.TextColor;
        var alignment = isOwnTeam ? Alignment.Start : Alignment.End;
        var nameNode = Layout.BuildName(player.NickName, Theme.BodyFontSize, nameColor, alignment: alignment);
        var tierPlate = VehicleViews.BuildTier(vehicle.Tier);
        var vehicleName = Layout.Text(Phrase.FromText(vehicle.Name), Theme.SmallFontSize, Theme.MutedText);
        var vehicleRow = isOwnTeam ? Layout.Row(tierPlate, vehicleName) : Layout.Row(Layout.Space(), vehicleName, tierPlate);
        var textColumn = Layout.Column(nameNode, vehicleRow.Gap(10)).Gap(4).Grow();
        var vehicleImage = VehicleViews.BuildImage(vehicle, width: 116, isMirrored: !isOwnTeam);
        var row = isOwnTeam ? Layout.Row(vehicleImage, textColumn) : Layout.Row(textColumn, vehicleImage);
        return row.Gap(18).Pad(26, 0).Height(RowHeight).With(Frames.CreatePanel(12)).Named("Player").WithChildren(BuildTeamBar(isOwnTeam));
    }

    private static Node BuildTeamBar(bool isOwnTeam)
    {
        const float width = 5, margin = 6, verticalMargin = 12;
        var background = new RoundedPanel { Radius = 2, Color = isOwnTeam ? Theme.Friend : Theme.Enemy };
        // the edge keeps this width, because it has no contents to adapt to
        return new Node("Edge", size: new(width, 0)) { background }
            .PinToSide(isRight: !isOwnTeam, width: 0, margin, topMargin: verticalMargin, bottomMargin: verticalMargin);
    }
}
