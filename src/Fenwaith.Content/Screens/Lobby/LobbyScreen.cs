namespace Fenwaith.Content;

/// <summary>The lobby, in which players wait for others. <see cref="BattleBeginsScreen"/> follows it.</summary>
public static class LobbyScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var music = new Speaker { Sound = Library.Find<Sound>(Recordings.HangarMusicPath), Loops = true };
        var mapName = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, hasOutline: true);
        var (stage, vehicle) = LobbyStage.Build();
        var (statusPanel, statusNode) = LobbyStatus.Build(UiText.BotCountdown, slotWidth: 40);
        var screen = new Node("Screen") { new ScreenLayer(), Backdrops.BuildEdgeGradients(topHeight: 150, bottomHeight: 420) };
        var lobby = new BattleLobby
        {
            StatusPanel = statusPanel,
            Tips = LobbyTips.Build(),
            WaitingNodes = [stage, screen], // hidden once the battle begins
            Music = music,
            MapName = mapName,
            Vehicle = vehicle,
        };
        return new("Lobby")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            stage,
            music,
            lobby,
            screen.WithChildren(BuildWaitingPanel(lobby, statusNode), lobby.Tips.Node),
        };
    }

    private static Node BuildWaitingPanel(BattleLobby lobby, Node status)
    {
        const float gapAboveTips = 16;
        return new Node("Waiting") { lobby.StatusPanel }.Fill().WithChildren(
            Pages.BuildHeader(UiText.Battle, lobby.OnClickBackButton),
            Layout.Row(Layout.Text(lobby.MapName), BuildPing(lobby), BuildMusicButton()).Gap(18)
                .PinToCorner(PinPoint.TopRight).Named("Corner"),
            status.Pin(PinPoint.Bottom, insetY: Theme.ScreenMargin + LobbyTips.Height + gapAboveTips));
    }

    /// <summary>The player's ping, with a dot whose colour shows how good the connection is.</summary>
    private static Node BuildPing(BattleLobby lobby)
    {
        var dot = new RoundedPanel { Radius = 6, Color = Theme.FaintText };
        var slowConnectionText = Layout.Text(UiText.SlowConnection, Theme.SmallFontSize, Theme.DangerColor);
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText, hasOutline: true);
        return Layout.Row(slowConnectionText, new Node("Dot") { dot }.Size(12, 12), Layout.Text(label)).Gap(9).Named("Ping").With(
            new PingDot
            {
                Dot = dot,
                SlowPlayersText = slowConnectionText,
                FindSlowPlayers = lobby.TrySearchAmongSlowPlayers,
            },
            new PingLabel { Label = label, GoodColor = Theme.MutedText, MediumColor = Theme.MutedText, BadColor = Theme.MutedText });
    }

    private static Node BuildMusicButton()
    {
        var offIcon = new Node("Off") { new Icon { Shape = IconSet.StrikeThrough, Color = Theme.DangerColor } }.Fill(12);
        var soundSwitch = new LobbyMusicSwitch { MusicOffIcon = offIcon };
        return Buttons.BuildIconButton("Music", IconSet.Note, soundSwitch.OnClickSoundSwitch, Pages.HeaderHeight).With(soundSwitch)
            .WithChildren(offIcon);
    }
}
