namespace Fenwaith.Content;

/// <summary>From the Play button into the battle: waiting for players in the hangar. <see cref="BattleBeginsScreen"/> follows.</summary>
public static class LobbyScreen
{
    [Scene(AppConstant.SceneLobby)]
    internal static Node Build()
    {
        var music = new Speaker { Sound = Library.Find<Sound>(Recordings.HangarMusic), Loops = true };
        var mapName = Frames.Text("", Theme.Small, Theme.Soft, hasShade: true);
        var stage = LobbyStage.Build(out var vehicle);
        var (waiting, tips) = (Waiting(mapName), LobbyTips.Build());
        var screen = new Node("Screen") { new ScreenLayer(), Frames.Veils(150, 420), waiting, tips };
        return new("Lobby")
        {
            new Node("BackEndManager") { new BackEndManager() },
            new ProfileLoader(), stage, music,
            new LobbyManageruUI
            {
                lobbyPanel = waiting.Get<LobbyPanel>()!, Tips = tips.Get<TipsAndTricsController>()!, Scenery = [stage, screen], music = music, MapName = mapName, Vehicle = vehicle,
            },
            screen,
        };
    }

    private static Node Waiting(Label mapName)
    {
        var state = State(out var panel, placeWidth: 40, Words.BotsComeIn).Pin(0.5f, 0, 0, 66 + LobbyTips.Height);
        return new Node("Waiting").Fill().With(panel).And(Dialogs.Head(Words.Battle, static () => LobbyManageruUI.Instance?.OnClickBackButton()), Corner(mapName), state);
    }

    /// <summary>What is awaited, and how many have come.</summary>
    /// <param name="awaited">What comes when the time beside it is over.</param>
    internal static Node State(out LobbyPanel panel, float placeWidth, Phrase awaited)
    {
        var (headline, count, time) = (Frames.Text("", Theme.Head, weight: FontWeight.Bold, hasShade: true), Frames.Text("", Theme.Lead, weight: FontWeight.SemiBold), Frames.Number("", Theme.Lead));
        var label = Frames.Text(awaited, Theme.Lead);
        Plate[] places = [.. Enumerable.Range(0, AppConstant.MaxGamePlayers).Select(static _ => new Plate { Radius = 5 })];
        var room = Kit.Column(
            Kit.Row([.. places.Select(plate => new Node("Place") { plate }.Size(placeWidth, 10))]).Gap(placeWidth / 5).Named("Places"),
            Kit.Row(
                Kit.Row(Parts.Sign(Signs.Friends, 26, Theme.Soft), Kit.Text(count)).Gap(12).Named("Count"),
                Kit.Row(Parts.Sign(Signs.Clock, 24, Theme.Soft), Kit.Text(label), Kit.Text(time)).Gap(10).Named("Time")).Gap(34)).Gap(22).Across(0).Named("Room");
        panel = new()
        {
            Headline = headline, Room = room, Places = places, TakenColor = Theme.Action, FreeColor = Color.White.Fade(0.16f), PlayerCount = count, Awaited = label, Time = time,
        };
        return Kit.Column(Kit.Text(headline), room).Gap(22).Across(0).Named("State");
    }

    private static Node Corner(Label mapName) => Kit.Row(Kit.Text(mapName), Ping(), Music()).Gap(18).Pin(1, 1, Theme.ScreenMargin, Theme.ScreenMargin).Named("Corner");

    private static Node Ping()
    {
        var (dot, label) = (new Plate { Radius = 6, Color = Theme.Faint }, Frames.Number("", Theme.Small, Theme.Soft));
        label.HasShade = true;
        var slow = Kit.Text(Words.SlowConnection, Theme.Small, Theme.Bad);
        return Kit.Row(slow, new Node("Dot") { dot }.Size(12, 12), Kit.Text(label)).Gap(9).Named("Ping").With(
            new PingController { imageDot = dot, textBadPing = slow }, new PingLabel { Label = label, GoodColor = Theme.Soft, UsualColor = Theme.Soft, BadColor = Theme.Soft });
    }

    private static Node Music()
    {
        var off = new Node("Off") { new Sign { Sketch = Signs.Struck, Color = Theme.Bad } }.Fill(12);
        var music = new LobbySounduUI { OffSign = off };
        return Buttons.Small("Music", Signs.Note, music.OnClickSoundSwitch, Dialogs.HeadHeight).With(music).And(off);
    }
}
