namespace Fenwaith.Content;

/// <summary>The panel that is shown while a battle waits for players: both teams, and between them the time until the start.</summary>
internal sealed class WaitingPanel
{
    public WaitingPanel()
    {
        var progress = new Node("Progress") { Frames.CreateSunkenBackground(4), Frames.CreateStretchedNode("Bar", ProgressBar) };
        Node = Layout.Column().With(Teams).Pin(0.5f, 1, 0, BattleScreen.ScoreBottom).Named("Waiting").WithChildren(
            Layout.CreateStretchedRow().Gap(20).Pad(30, 18).With(Frames.CreateWindowBackground()).WithChildren(
                Teams.OwnTeamRows,
                Layout.Column().Gap(14).CrossAlign(0).Align(0).Width(230).WithChildren(
                    Layout.Text(Caption),
                    Layout.Text(Countdown).Named("Countdown"),
                    progress.Size(200, 8)),
                Teams.EnemyTeamRows),
            // the tip is still shown here, because many players haven't finished reading it when the map has loaded
            BattleBeginsScreen.BuildTip());
        Node.IsOn = Countdown.Node.IsOn = false;
    }

    public Node Node { get; }
    public Label Caption { get; } = Frames.CreateLabel(UiText.WaitingForPlayers, Theme.LeadFontSize);
    public Label Countdown { get; } = Frames.CreateNumberLabel("", Theme.HugeFontSize, Theme.PrimaryColor);
    public RoundedPanel ProgressBar { get; } = new() { Radius = 4, Color = Theme.PrimaryColor };

    public PanelTeamListuUI Teams { get; } = new()
    {
        OwnTeamRows = BuildTeamColumn(UiText.YourTeam, GameConfig.myteamColor),
        EnemyTeamRows = BuildTeamColumn(UiText.Enemies, GameConfig.enemyColor),
        templateTeammate = new(BuildPlayerRow),
        templateRival = new(BuildPlayerRow),
    };

    private static Node BuildTeamColumn(Phrase name, Color color) =>
        Layout.Column(Layout.Text(name, Theme.SmallFontSize, color, FontWeight.Bold)).Gap(6).Width(330);

    private static Node BuildPlayerRow() => Layout.Row(
        Layout.BuildName("", Theme.SmallFontSize).Grow().Named("Name"),
        Layout.Text(Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, alignment: 1)).Named("Tank"));
}
