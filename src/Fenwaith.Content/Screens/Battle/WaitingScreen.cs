namespace Fenwaith.Content;

/// <summary>The panel while a battle waits for players: both teams, and the time until the start.</summary>
internal static class WaitingScreen
{
    public static WaitingPanel Create()
    {
        var panel = new WaitingPanel
        {
            Caption = Labels.CreateLabel(UiText.WaitingForPlayers, Theme.LeadFontSize),
            Countdown = Labels.CreateNumberLabel("", Theme.HugeFontSize, Theme.PrimaryColor),
            ProgressBar = new() { Radius = 4, Color = Theme.PrimaryColor },
            Teams = new TeamLists
            {
                OwnTeamRows = BuildTeamColumn(UiText.YourTeam, GameConfig.myteamColor),
                EnemyTeamRows = BuildTeamColumn(UiText.Enemies, GameConfig.enemyColor),
                TeammateTemplate = new(BuildPlayerRow),
                EnemyTemplate = new(BuildPlayerRow),
            },
        };
        var progress = new Node("Progress") { Frames.CreateSunkenBackground(4), Layout.CreateStretchedNode("Bar", panel.ProgressBar) };
        panel.PlaceOn(Layout.Column().With(panel.Teams).Pin(PinPoint.Top, insetY: ScoreRow.Bottom).Named("Waiting").WithChildren(
            Layout.CreateStretchedRow().Gap(20).Pad(30, 18).With(Frames.CreateWindowBackground()).WithChildren(
                panel.Teams.OwnTeamRows,
                Layout.Column().Gap(14).CentreChildren().Width(230).WithChildren(
                    Layout.Text(panel.Caption),
                    Layout.Text(panel.Countdown).Named("Countdown"),
                    progress.Size(200, 8)),
                panel.Teams.EnemyTeamRows),
            // the tip is still shown here, because many players haven't finished reading it when the map has loaded
            BattleBeginsScreen.BuildTip()));
        panel.Node.IsOn = panel.Countdown.Node.IsOn = false;
        return panel;
    }

    private static Node BuildTeamColumn(Phrase name, Color color) =>
        Layout.Column(Layout.Text(name, Theme.SmallFontSize, color, FontWeight.Bold)).Gap(6).Width(330);

    private static Node BuildPlayerRow() => Layout.Row(
        Layout.BuildName("", Theme.SmallFontSize).Grow().Named("Name"),
        Layout.Text(Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.End)).Named("Tank"));
}
