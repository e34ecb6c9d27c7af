namespace Fenwaith.Content;

/// <summary>The lobby, in which players wait for others after pressing Play. <see cref="BattleBeginsScreen"/> follows it.</summary>
public static class LobbyScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var music = new Speaker { Sound = Library.Find<Sound>(Recordings.HangarMusicPath), Loops = true };
        var mapName = Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, hasOutline: true);
        var (stage, vehicle) = LobbyStage.Build();
        var screen = new Node("Screen") { new ScreenLayer(), Backdrops.BuildEdgeGradients(topHeight: 150, bottomHeight: 420) };
        var lobby = new LobbyManageruUI
        {
            lobbyPanel = CreatePanel(UiText.BotCountdown),
            Tips = LobbyTips.Build(),
            WaitingNodes = [stage, screen],
            music = music,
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
            screen.WithChildren(BuildWaitingPanel(lobby), lobby.Tips.Node),
        };
    }

    private static Node BuildWaitingPanel(LobbyManageruUI lobby)
    {
        const float gapAboveTips = 16;
        return new Node("Waiting") { lobby.lobbyPanel }.Fill().WithChildren(
            Pages.BuildHeader(UiText.Battle, lobby.OnClickBackButton),
            Layout.Row(Layout.Text(lobby.MapName), BuildPing(lobby), BuildMusicButton()).Gap(18)
                .PinToCorner(PinPoint.TopRight).Named("Corner"),
            BuildState(lobby.lobbyPanel, slotWidth: 40)
                .Pin(PinPoint.Bottom, insetY: Theme.ScreenMargin + LobbyTips.Height + gapAboveTips));
    }

    /// <summary>Creates the state of the lobby, whose elements <see cref="BuildState"/> arranges. Bot hosts use it too.</summary>
    /// <param name="countdownText">The text beside the countdown. It says what happens when the countdown ends.</param>
    internal static LobbyPanel CreatePanel(Phrase countdownText) => new()
    {
        HeadlineLabel = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold, hasOutline: true),
        RoomInfoNode = Layout.Column().Gap(16).CrossAlign(Alignment.Centre).Named("Room"),
        AdviceNode = BuildAdvice(),
        SlotMarks = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new RoundedPanel { Radius = 5 })],
        TakenSlotColor = Theme.PrimaryColor,
        FreeSlotColor = Color.White.Fade(0.16f),
        PlayerCountLabel = Labels.CreateLabel("", Theme.LeadFontSize, weight: FontWeight.SemiBold),
        TimeCaptionLabel = Labels.CreateLabel(countdownText, Theme.LeadFontSize),
        TimeLabel = Labels.CreateNumberLabel("", Theme.LeadFontSize),
    };

    /// <summary>Advice for friends. It is hidden until the lobby shows it.</summary>
    private static Node BuildAdvice()
    {
        var advice = Layout.Text(UiText.FriendsMayBeEnemies, Theme.BodyFontSize, Theme.MutedText);
        advice.IsOn = false;
        return advice;
    }

    internal static Node BuildState(LobbyPanel panel, float slotWidth)
    {
        var slots = panel.SlotMarks.Select(slot => new Node("Place") { slot }.Size(slotWidth, 10));
        return Layout.Column().Gap(16).CrossAlign(Alignment.Centre).Named("State").WithChildren(
            Layout.Text(panel.HeadlineLabel),
            panel.RoomInfoNode.WithChildren(
                Layout.Row([.. slots]).Gap(slotWidth / 5).Named("Places"),
                Layout.Column().Gap(12).CrossAlign(Alignment.Centre).WithChildren(
                    Layout.Row().Gap(34).WithChildren(
                        Layout.Row(Icons.BuildIcon(IconSet.Friends, 26, Theme.MutedText), Layout.Text(panel.PlayerCountLabel))
                            .Gap(12).Named("Count"),
                        Layout.Row().Gap(10).Named("Time").WithChildren(
                            Icons.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
                            Layout.Text(panel.TimeCaptionLabel),
                            Layout.Text(panel.TimeLabel))),
                    panel.AdviceNode)));
    }

    /// <summary>The player's ping, with a dot whose colour shows how good the connection is.</summary>
    private static Node BuildPing(LobbyManageruUI lobby)
    {
        var dot = new RoundedPanel { Radius = 6, Color = Theme.FaintText };
        var slowConnectionText = Layout.Text(UiText.SlowConnection, Theme.SmallFontSize, Theme.DangerColor);
        var label = Labels.CreateNumberLabel("", Theme.SmallFontSize, Theme.MutedText, hasOutline: true);
        return Layout.Row(slowConnectionText, new Node("Dot") { dot }.Size(12, 12), Layout.Text(label)).Gap(9).Named("Ping").With(
            new PingController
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
        var soundSwitch = new LobbySounduUI { MusicOffIcon = offIcon };
        return Buttons.BuildIconButton("Music", IconSet.Note, soundSwitch.OnClickSoundSwitch, Pages.HeaderHeight).With(soundSwitch)
            .WithChildren(offIcon);
    }
}
