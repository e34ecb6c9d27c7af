using System.IO;
using System.Threading;
using Fenwaith.Game;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Six whole games with their menus and one server, on a bad line: players who talk, and go into battle together.</summary>
public sealed class TalkTests : IDisposable
{
    private const int Players = 6;

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-talk-");
    private readonly ServerHost _server;
    private readonly MemoryNet _net = new(seed: 5) { Delay = 0.04, Loss = 0.1 };
    private readonly RoomServer _rooms;
    private readonly Clients _games;
    private readonly string[] _names;

    public TalkTests()
    {
        _server = new(new() { Folder = _folder.FullName });
        _rooms = new(_net.Listen(_server.Port), new() { Accounts = new AnyAccount() });
        _games = new(Players, hasContent: true, server: string.Create(CultureInfo.InvariantCulture, $"127.0.0.1:{_server.Port}"))
        {
            BetweenFrames = now =>
            {
                _net.Now = now;
                _rooms.Step(now);
                Thread.Sleep(1); // the backend answers in its own time
            },
        };
        for (var i = 0; i < Players; i++) _games[i].Do(OpenMenu, _net);
        Until("all are in the menu", () => Enumerable.Range(0, Players).All(i => _games[i].Ask(Others).Split(',').Length == Players - 1 && _games[i].Ask(IsSignedIn)));
        _names = [.. Enumerable.Range(0, Players).Select(i => _games[i].Ask(Name))];
    }

    private Client Ann => _games[0];
    private Client Bob => _games[1];
    private Client Eve => _games[2];

    public void Dispose()
    {
        _games.Dispose();
        _rooms.Dispose();
        _server.Dispose();
        _folder.Delete(recursive: true);
    }

    [Fact]
    public void Players_talk_and_find_a_mate()
    {
        var (ann, bob, eve) = (_names[0], _names[1], _names[2]);
        for (var i = 0; i < Players; i++) _games[i].Do(Look);
        Ann.Do(Say, "Hello all");
        Until("the others hear it", () => Bob.Ask(Public) == $"{ann}: hello all" && Eve.Ask(Public) == $"{ann}: hello all");
        Bob.Do(Say, "hi");
        Until("it goes on", () => Ann.Ask(Public) == $"{ann}: hello all|{bob}: hi");
        Assert.Equal($"{ann}: hello all|{bob}: hi", Bob.Ask(Public)); // own lines come once

        Ann.Do(AskToTalk, bob);
        Until("Bob is asked", () => Bob.Ask(IsAskedToTalk, ann));
        Bob.Do(Read, ann);
        Until("he agrees", () => Ann.Ask(IsAccepted, bob));
        Ann.Do(Whisper, (bob, "psst"));
        Until("he hears it", () => Bob.Ask(Talk, ann) == $"{ann}: psst");

        Ann.Do(Invite, bob);
        Until("Bob is invited", () => Bob.Ask(Mate) == $"{ann} invites");
        Eve.Do(Invite, bob);
        Until("Eve comes too late", () => Eve.Ask(Mate) == "");
        Bob.Do(Accept);
        Until("a platoon stands", () => Ann.Ask(Mate) == $"{bob} leads no" && Bob.Ask(Mate) == $"{ann} follows no");
        Assert.Equal("", Eve.Ask(Mate));
    }

    [Fact]
    public void Two_platoons_meet_in_one_battle_and_come_back_as_platoons()
    {
        for (var first = 0; first < 4; first += 2) Found(_games[first], _games[first + 1], _names[first], _names[first + 1]);
        Ann.Do(Play);
        Until("the first platoon waits for a battle", () => Ann.Ask(Room) != "" && Ann.Ask(Room) == Bob.Ask(Room));
        _games[2].Do(Play);
        Until("the second comes to it", () => _games[2].Ask(Room) == Ann.Ask(Room) && _games[3].Ask(Room) == Ann.Ask(Room));
        Assert.Equal([true, true, false], [Ann.Ask(Platoon) == Bob.Ask(Platoon), _games[2].Ask(Platoon) == _games[3].Ask(Platoon), Ann.Ask(Platoon) == _games[2].Ask(Platoon)]);

        for (var i = 0; i < 4; i++) _games[i].Do(GoBack);
        Until("all are platoons again", () => Enumerable.Range(0, 4).All(i => _games[i].Ask(IsTogether)) && Ann.Ask(Mate) == $"{_names[1]} leads no");

        void Found(Client leader, Client mate, string leading, string following)
        {
            leader.Do(Invite, following);
            Until("an invitation comes", () => mate.Ask(Mate) == $"{leading} invites");
            mate.Do(Accept);
            Until("a platoon stands", () => leader.Ask(Mate) == $"{following} leads no");
            leader.Do(Ready);
            mate.Do(Ready);
            Until("both are ready", () => leader.Ask(Mate) == $"{following} leads yes");
        }
    }

    [Fact]
    public void Two_who_invite_each_other_are_a_platoon_and_one_who_goes_leaves_none_behind()
    {
        var (ann, bob) = (_names[0], _names[1]);
        Ann.Do(Invite, bob);
        Bob.Do(Invite, ann);
        Until("they have found each other", () => (Ann.Ask(Mate), Bob.Ask(Mate)) is var (one, other) && one.Contains(" no") && other.Contains(" no") && one.Contains("leads") != other.Contains("leads"));
        Bob.Do(Leave);
        Until("Ann is alone", () => Ann.Ask(Mate) == "");
    }

    [Fact]
    public void Nobody_is_harmed_by_calls_in_other_names_and_nonsense()
    {
        var (ann, bob, eve) = (_names[0], _names[1], _names[2]);
        Ann.Do(Invite, bob);
        Until("Bob is invited", () => Bob.Ask(Mate) == $"{ann} invites");
        Bob.Do(Accept);
        Until("a platoon stands", () => Ann.Ask(Mate) == $"{bob} leads no");
        foreach (var call in Eve.Ask(Calls).Split(','))
            foreach (var text in (string[])[$"{bob}*%&%*{ann}*%&%*Ready", $"{bob}**%**{ann}", $"{bob}*#%#*{ann}*#%#*boo", $"{bob}&{ann}#Private room#x#1", "*%&%*", new string('x', 3000)])
            {
                Eve.Do(Shout, (call, text));
                _games.Advance(0.25);
            }
        Assert.Equal(($"{bob} leads no", $"{ann} follows no", "", ""), (Ann.Ask(Mate), Bob.Ask(Mate), Ann.Ask(Public), Bob.Ask(Talk, ann)));
        Assert.Equal((AppConstant.SceneMainMenu, true), (Ann.Ask(Scene), Ann.Ask(Others).Contains(eve, StringComparison.Ordinal)));
    }

    private void Until(string what, Func<bool> isSo)
    {
        for (var end = Environment.TickCount64 + 30_000; !isSo(); _games.Advance(0.1))
            if (Environment.TickCount64 > end) throw new TimeoutException($"Not in time: {what}. {string.Join(" / ", Enumerable.Range(0, Players).Select(i => _games[i].Ask(State)))}");
    }

    // ---- inside a player's game ----

    private static void OpenMenu(MemoryNet net)
    {
        GameNetwork.Net = net;
        GameServer.HasAccounts = true;
        (UserSettings.Instance.IsSelectVoiceLanguage, UserSettings.Instance.LastNewsDateHour) = (true, int.MaxValue);
        Scenes.Load(AppConstant.SceneMainMenu);
    }

    private static void Look() => ChatPanelController.Instatce!.Open(ActualChatPanel.Public);

    private static string Name() => UserSettings.Instance.PlayerName;
    private static bool IsSignedIn() => BackEndManager.IsReady && BackEndManager.Instance!.IsBestBackupUploaded;
    private static string Others() => string.Join(',', ChatManager.GetUserList().Select(static player => player.Name));
    private static string Shown(IEnumerable<ChatMessage> lines) => string.Join('|', lines.Select(static line => $"{line.Login}: {line.Content}"));

    private static void Say(string text) => Assert.True(ChatManager.SendAllChatMessage(text));
    private static string Public() => Shown(PublicMessages.Messages);

    private static void AskToTalk(string nick) => RequestController.SendPrivateRequest(nick);
    private static bool IsAskedToTalk(string nick) => PrivateUserCollection.Find(nick) is { ISender: false, NewMessage: true };
    private static void Read(string nick) => RequestController.ReadPrivate(PrivateUserCollection.Find(nick)!);
    private static bool IsAccepted(string nick) => PrivateUserCollection.Find(nick) is { Accepted: true };
    private static void Whisper((string To, string Text) line) => Assert.True(RequestController.SendPrivateMessage(PrivateUserCollection.Find(line.To)!, line.Text));
    private static string Talk(string nick) => Shown(PrivateUserCollection.Find(nick)?.Messages ?? []);

    private static void Invite(string nick) => PlatoonController.Invite(nick);
    private static void Accept() => PlatoonController.Accept();
    private static void Leave() => PlatoonController.Leave();
    private static void Ready() => PlatoonController.ToggleReady();
    private static void Play() => ChatManager.Instance!.OnClickMakeTeamPlay();
    private static string Room() => Scenes.Name == AppConstant.SceneLobby ? GameNetwork.GetJoinedRoomName() : "";
    private static int Platoon() => TeamPlay.TeamPlayId;
    private static bool IsTogether() => PlatoonController.IsInPlatoon && PlatoonController.IsSynchro;

    private static void GoBack()
    {
        GameNetwork.DisconnectFromServer();
        AppManager.LoadMenuScene();
    }

    private static string Mate() => PlatoonController.PlatoonFriendName == "" ? "" : $"{PlatoonController.PlatoonFriendName} " + (
        PlatoonController.IsInvited ? "invites" : !PlatoonController.IsInPlatoon ? "is invited" : $"{(PlatoonController.IsMaster ? "leads" : "follows")} {(PlatoonController.IsReady && PlatoonController.IsFriendReady ? "yes" : "no")}");

    private static string Scene() => Scenes.Name;
    private static string Calls() => string.Join(',', typeof(LobbyCalls).GetFields().Select(static field => field.Name));

    /// <summary>What no honest game would call.</summary>
    private static void Shout((string Call, string Text) what)
    {
        if (GameNetwork.Client.TryFind(1, out var view)) view.Call("Hear", what.Call, what.Text);
    }

    private static string State() => $"{Name()} in {Scenes.Name}, room {GameNetwork.GetJoinedRoomName()} with {Others()}, signed in {IsSignedIn()}, mate {Mate()}, public {Public()}";
}
