namespace Fenwaith.Content;

/// <summary>
/// The lobby, in which players wait for others after they have pressed Play. <see cref="BattleBeginsScreen"/> follows it.
/// </summary>
public static class LobbyScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var music = new Speaker { Sound = Library.Find<Sound>(Recordings.HangarMusic), Loops = true };
        var mapName = Frames.Text("", Theme.Small, Theme.Soft, hasShade: true);
        var stage = LobbyStage.Build(out var vehicle);
        var waiting = Waiting(mapName);
        var tips = LobbyTips.Build();
        var screen = new Node("Screen") { new ScreenLayer(), Frames.EdgeShades(150, 420), waiting, tips };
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

    private static Node Waiting(Label mapName)
    {
        var state = BuildState(out var panel, placeWidth: 40, Words.BotsJoinIn);
        return new Node("Waiting") { panel }.Fill().And(
            Dialogs.Header(Words.Battle, static () => LobbyManageruUI.Instance?.OnClickBackButton()),
            Kit.Row(Kit.Text(mapName), Ping(), Music()).Gap(18).PinCorner(1, 1).Named("Corner"),
            state.Pin(0.5f, 0, 0, Theme.ScreenMargin + LobbyTips.Height + 16));
    }

    /// <summary>Shows what the lobby is waiting for, and how many players have joined.</summary>
    /// <param name="awaited">The text beside the countdown. It says what happens when the countdown ends.</param>
    internal static Node BuildState(out LobbyPanel panel, float placeWidth, Phrase awaited)
    {
        var label = Frames.Text(awaited, Theme.Lead);
        RoundBox[] places = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new RoundBox { Radius = 5 })];
        var bars = places.Select(plate => new Node("Place") { plate }.Size(placeWidth, 10));
        var state = Kit.Column().Gap(16).CrossAlign(0).Named("State").And(
            Kit.Text(out var headline, Theme.Head, weight: FontWeight.Bold, hasShade: true),
            Kit.Column().Gap(16).CrossAlign(0).Named("Room").As(out var room).And(
                Kit.Row([.. bars]).Gap(placeWidth / 5).Named("Places"),
                Kit.Column().Gap(12).CrossAlign(0).And(
                    Kit.Row().Gap(34).And(
                        Kit.Row().Gap(12).Named("Count").And(
                            Parts.Icon(IconSet.Friends, 26, Theme.Soft),
                            Kit.Text(out var count, Theme.Lead, weight: FontWeight.SemiBold)),
                        Kit.Row().Gap(10).Named("Time").And(
                            Parts.Icon(IconSet.Clock, 24, Theme.Soft),
                            Kit.Text(label),
                            Kit.Number(out var time, Theme.Lead))),
                    Kit.Text(Words.FriendsMayBeEnemies, Theme.Body, Theme.Soft).As(out var advice))));
        advice.IsOn = false;
        panel = new()
        {
            Headline = headline,
            Room = room,
            Advice = advice,
            Places = places,
            TakenColor = Theme.Action,
            FreeColor = Color.White.Fade(0.16f),
            PlayerCount = count,
            TimeCaption = label,
            Time = time,
        };
        return state;
    }

    private static Node Ping()
    {
        var dot = new RoundBox { Radius = 6, Color = Theme.Faint };
        var row = Kit.Row().Gap(9).Named("Ping").And(
            Kit.Text(Words.SlowConnection, Theme.Small, Theme.Bad).As(out var slow),
            new Node("Dot") { dot }.Size(12, 12),
            Kit.Number(out var label, Theme.Small, Theme.Soft));
        label.HasOutline = true;
        return row.With(
            new PingController { imageDot = dot, textBadPing = slow },
            new PingLabel { Label = label, GoodColor = Theme.Soft, UsualColor = Theme.Soft, BadColor = Theme.Soft });
    }

    private static Node Music()
    {
        var off = new Node("Off") { new Icon { Shape = IconSet.Struck, Color = Theme.Bad } }.Fill(12);
        var music = new LobbySounduUI { OffIcon = off };
        return Buttons.Small("Music", IconSet.Note, music.OnClickSoundSwitch, Dialogs.HeaderHeight).With(music)
            .And(off);
    }
}
