namespace Fenwaith.Content;

/// <summary>
/// The lobby, in which players wait for others after they have pressed Play. <see cref="BattleBeginsScreen"/> follows it.
/// </summary>
public static class LobbyScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var music = new Speaker { Sound = Library.Find<Sound>(Recordings.HangarMusicPath), Loops = true };
        var mapName = Frames.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, hasOutline: true);
        var stage = LobbyStage.Build(out var vehicle);
        var waitingPanel = BuildWaitingPanel(mapName);
        var tips = LobbyTips.Build();
        var screen = new Node("Screen") { new ScreenLayer(), Frames.BuildEdgeGradients(150, 420), waitingPanel, tips };
        return new("Lobby")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            stage,
            music,
            new LobbyManageruUI
            {
                lobbyPanel = waitingPanel.Get<LobbyPanel>()!,
                Tips = tips.Get<TipsAndTricsController>()!,
                WaitingNodes = [stage, screen],
                music = music,
                MapName = mapName,
                Vehicle = vehicle,
            },
            screen,
        };
    }

    private static Node BuildWaitingPanel(Label mapName)
    {
        var stateNode = BuildState(out var panel, slotWidth: 40, UiText.BotCountdown);
        return new Node("Waiting") { panel }.Fill().WithChildren(
            Dialogs.BuildPageHeader(UiText.Battle, static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Layout.Row(Layout.Text(mapName), BuildPing(), BuildMusicButton()).Gap(18).PinToCorner(1, 1).Named("Corner"),
            stateNode.Pin(0.5f, 0, 0, Theme.ScreenMargin + LobbyTips.Height + 16));
    }

    /// <summary>Shows what the lobby is waiting for, and how many players have joined.</summary>
    /// <param name="countdownText">The text beside the countdown. It says what happens when the countdown ends.</param>
    internal static Node BuildState(out LobbyPanel panel, float slotWidth, Phrase countdownText)
    {
        var countdownLabel = Frames.CreateLabel(countdownText, Theme.LeadFontSize);
        RoundedPanel[] slots = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new RoundedPanel { Radius = 5 })];
        var slotNodes = slots.Select(slot => new Node("Place") { slot }.Size(slotWidth, 10));
        var node = Layout.Column().Gap(16).CrossAlign(0).Named("State").WithChildren(
            Layout.Text(out var headlineLabel, Theme.HeadFontSize, weight: FontWeight.Bold, hasOutline: true),
            Layout.Column().Gap(16).CrossAlign(0).Named("Room").AssignTo(out var roomNode).WithChildren(
                Layout.Row([.. slotNodes]).Gap(slotWidth / 5).Named("Places"),
                Layout.Column().Gap(12).CrossAlign(0).WithChildren(
                    Layout.Row().Gap(34).WithChildren(
                        Layout.Row().Gap(12).Named("Count").WithChildren(
                            UiElements.BuildIcon(IconSet.Friends, 26, Theme.MutedText),
                            Layout.Text(out var playerCountLabel, Theme.LeadFontSize, weight: FontWeight.SemiBold)),
                        Layout.Row().Gap(10).Named("Time").WithChildren(
                            UiElements.BuildIcon(IconSet.Clock, 24, Theme.MutedText),
                            Layout.Text(countdownLabel),
                            Layout.BuildNumber(out var timeLabel, Theme.LeadFontSize))),
                    Layout.Text(UiText.FriendsMayBeEnemies, Theme.BodyFontSize, Theme.MutedText).AssignTo(out var advice))));
        advice.IsOn = false;
        panel = new()
        {
            HeadlineLabel = headlineLabel,
            RoomInfoNode = roomNode,
            AdviceNode = advice,
            SlotMarks = slots,
            TakenSlotColor = Theme.PrimaryColor,
            FreeSlotColor = Color.White.Fade(0.16f),
            PlayerCountLabel = playerCountLabel,
            TimeCaptionLabel = countdownLabel,
            TimeLabel = timeLabel,
        };
        return node;
    }

    private static Node BuildPing()
    {
        var dot = new RoundedPanel { Radius = 6, Color = Theme.FaintText };
        var row = Layout.Row().Gap(9).Named("Ping").WithChildren(
            Layout.Text(UiText.SlowConnection, Theme.SmallFontSize, Theme.DangerColor).AssignTo(out var slowConnectionText),
            new Node("Dot") { dot }.Size(12, 12),
            Layout.BuildNumber(out var label, Theme.SmallFontSize, Theme.MutedText));
        label.HasOutline = true;
        return row.With(
            new PingController { imageDot = dot, textBadPing = slowConnectionText },
            new PingLabel { Label = label, GoodColor = Theme.MutedText, MediumColor = Theme.MutedText, BadColor = Theme.MutedText });
    }

    private static Node BuildMusicButton()
    {
        var offIcon = new Node("Off") { new Icon { Shape = IconSet.StrikeThrough, Color = Theme.DangerColor } }.Fill(12);
        var soundSwitch = new LobbySounduUI { MusicOffIcon = offIcon };
        return Buttons.BuildIconButton("Music", IconSet.Note, soundSwitch.OnClickSoundSwitch, Dialogs.HeaderHeight).With(soundSwitch)
            .WithChildren(offIcon);
    }
}
