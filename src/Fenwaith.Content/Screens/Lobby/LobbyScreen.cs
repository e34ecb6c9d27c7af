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
        var lobby = new BattleLobby
        {
            StatusPanel = CreateStatus(UiText.BotCountdown),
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
            screen.WithChildren(BuildWaitingPanel(lobby), lobby.Tips.Node),
        };
    }

    private static Node BuildWaitingPanel(BattleLobby lobby)
    {
        const float gapAboveTips = 16;
        return new Node("Waiting") { lobby.StatusPanel }.Fill().WithChildren(
            Pages.BuildHeader(UiText.Battle, lobby.OnClickBackButton),
            Layout.Row(Layout.Text(lobby.MapName), BuildPing(lobby), BuildMusicButton()).Gap(18)
                .PinToCorner(PinPoint.TopRight).Named("Corner"),
            BuildStatus(lobby.StatusPanel, slotWidth: 40)
                .Pin(PinPoint.Bottom, insetY: Theme.ScreenMargin + LobbyTips.Height + gapAboveTips));
    }

    /// <summary>Creates what shows how many players have arrived, and when the battle begins. Bot hosts use it too.</summary>
    /// <param name="countdownText">The text beside the countdown. It says what happens when the countdown ends.</param>
    internal static LobbyPanel CreateStatus(Phrase countdownText) => new()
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

    /// <summary>Arranges the elements of the status: a headline, a mark for each player, their number and the time left.</summary>
    /// <param name="status">What updates the elements. It has to be added to the screen separately.</param>
    internal static Node BuildStatus(LobbyPanel status, float slotWidth)
    {
        var slots = status.SlotMarks.Select(slot => new Node("Place") { slot }.Size(slotWidth, 10));
        var playerCount = Layout.Row().Gap(12).Named("Count").WithChildren(
            Icons.BuildIcon(IconSet.Friends, 26, Theme.MutedText),
            Layout.Text(status.PlayerCountLabel));
        var timeLeft = Layout.Row().Gap(10).Named("Time").WithChildren(
            Icons.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
            Layout.Text(status.TimeCaptionLabel),
            Layout.Text(status.TimeLabel));
        return Layout.Column().Gap(16).CrossAlign(Alignment.Centre).Named("State").WithChildren(
            Layout.Text(status.HeadlineLabel),
            status.RoomInfoNode.WithChildren(
                Layout.Row([.. slots]).Gap(slotWidth / 5).Named("Places"),
                Layout.Column().Gap(12).CrossAlign(Alignment.Centre).WithChildren(
                    Layout.Row(playerCount, timeLeft).Gap(34),
                    status.AdviceNode)));
    }

    /// <summary>The player's ping, with a dot whose colour shows how good the connection is. The number always has the same colour.</summary>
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
