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
        var mapName = Frames.Text("", Theme.Small, Theme.MutedText, hasOutline: true);
        var stage = LobbyStage.Build(out var vehicle);
        var waiting = BuildWaitingPanel(mapName);
        var tips = LobbyTips.Build();
        var screen = new Node("Screen") { new ScreenLayer(), Frames.EdgeGradients(150, 420), waiting, tips };
        return new("Lobby")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(),
            stage,
            music,
            new LobbyManageruUI
            {
                lobbyPanel = waiting.Get<LobbyPanel>()!,
                Tips = tips.Get<TipsAndTricsController>()!,
                Scenery = [stage, screen],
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
            Dialogs.PageHeader(UiText.Battle, static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Layout.Row(Layout.Text(mapName), BuildPing(), BuildMusicButton()).Gap(18).PinToCorner(1, 1).Named("Corner"),
            stateNode.Pin(0.5f, 0, 0, Theme.ScreenMargin + LobbyTips.Height + 16));
    }

    /// <summary>Shows what the lobby is waiting for, and how many players have joined.</summary>
    /// <param name="countdownText">The text beside the countdown. It says what happens when the countdown ends.</param>
    internal static Node BuildState(out LobbyPanel panel, float slotWidth, Phrase countdownText)
    {
        var countdownLabel = Frames.Text(countdownText, Theme.Lead);
        RoundedPanel[] slots = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new RoundedPanel { Radius = 5 })];
        var slotNodes = slots.Select(slot => new Node("Place") { slot }.Size(slotWidth, 10));
        var node = Layout.Column().Gap(16).CrossAlign(0).Named("State").WithChildren(
            Layout.Text(out var headlineLabel, Theme.Head, weight: FontWeight.Bold, hasOutline: true),
            Layout.Column().Gap(16).CrossAlign(0).Named("Room").AssignTo(out var roomNode).WithChildren(
                Layout.Row([.. slotNodes]).Gap(slotWidth / 5).Named("Places"),
                Layout.Column().Gap(12).CrossAlign(0).WithChildren(
                    Layout.Row().Gap(34).WithChildren(
                        Layout.Row().Gap(12).Named("Count").WithChildren(
                            UiElements.Icon(IconSet.Friends, 26, Theme.MutedText),
                            Layout.Text(out var playerCountLabel, Theme.Lead, weight: FontWeight.SemiBold)),
                        Layout.Row().Gap(10).Named("Time").WithChildren(
                            UiElements.Icon(IconSet.Clock, 24, Theme.MutedText),
                            Layout.Text(countdownLabel),
                            Layout.Number(out var timeLabel, Theme.Lead))),
                    Layout.Text(UiText.FriendsMayBeEnemies, Theme.Body, Theme.MutedText).AssignTo(out var advice))));
        advice.IsOn = false;
        panel = new()
        {
            HeadlineLabel = headlineLabel,
            RoomInfo = roomNode,
            AdviceNode = advice,
            SlotMarks = slots,
            TakenSlotColor = Theme.Action,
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
            Layout.Text(UiText.SlowConnection, Theme.Small, Theme.Bad).AssignTo(out var slowConnectionText),
            new Node("Dot") { dot }.Size(12, 12),
            Layout.Number(out var label, Theme.Small, Theme.MutedText));
        label.HasOutline = true;
        return row.With(
            new PingController { imageDot = dot, textBadPing = slowConnectionText },
            new PingLabel { Label = label, GoodColor = Theme.MutedText, MediumColor = Theme.MutedText, BadColor = Theme.MutedText });
    }

    private static Node BuildMusicButton()
    {
        var offIcon = new Node("Off") { new Icon { Shape = IconSet.StrikeThrough, Color = Theme.Bad } }.Fill(12);
        var soundSwitch = new LobbySounduUI { OffIcon = offIcon };
        return Buttons.IconButton("Music", IconSet.Note, soundSwitch.OnClickSoundSwitch, Dialogs.HeaderHeight).With(soundSwitch)
            .WithChildren(offIcon);
    }
}
