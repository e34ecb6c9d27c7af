using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests games that meet in the network room of the menu. Each has only those parts of the menu that use this room.</summary>
public sealed class MenuRoomTests : IDisposable
{
    private const int Port = 7;
    private const string NotAccepted = "not accepted your request to platoon";

    private readonly MemoryNet _net = new(seed: 3) { Delay = 0.05 };
    private readonly RoomServer _server;
    private readonly Clients _games;

    public MenuRoomTests()
    {
        _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        _games = new(2)
        {
            BetweenFrames = now =>
            {
                _net.Now = now;
                _server.Step(now);
            },
        };
        _games[0].Do(OpenMenu, ("Ann", _net));
        _games[1].Do(OpenMenu, ("Bob", _net));
        _games.Advance(1);
    }

    private Client Ann => _games[0];
    private Client Bob => _games[1];

    public void Dispose()
    {
        _games.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void Players_in_the_menu_see_who_arrives_leaves_or_changes_names()
    {
        Assert.Equal(("Bob", "Ann"), (Ann.Ask(Others), Bob.Ask(Others)));
        Bob.Do(Play);
        _games.Advance(1);
        Assert.Equal(("", false), (Ann.Ask(Others), Bob.Ask(IsConnected)));
        Bob.Do(GoToMenu);
        _games.Advance(2);
        Assert.Equal("Bob", Ann.Ask(Others));
        Bob.Do(Rename);
        _games.Advance(2);
        Assert.Equal("Rob", Ann.Ask(Others));
    }

    [Fact]
    public void Player_returns_to_the_menu_room_after_losing_the_connection()
    {
        Bob.Do(CutConnection);
        _games.Advance(7);
        Assert.False(Bob.Ask(IsConnected));
        _games.Advance(7);
        Assert.Equal(("Bob", "Ann"), (Ann.Ask(Others), Bob.Ask(Others)));
    }

    [Fact]
    public void Friend_who_quits_is_shown_as_offline_and_not_as_fighting()
    {
        Ann.Do(BefriendBob);
        Bob.Do(Quit);
        _games.Advance(1);
        Assert.Equal(("", "Bob"), (Ann.Ask(Others), Ann.Ask(Left)));
        Bob.Do(GoToMenu);
        _games.Advance(2);
        Assert.Equal(("Bob", ""), (Ann.Ask(Others), Ann.Ask(Left)));
    }

    /// <summary>If many players come and go, the game checks with a delay who has really left.</summary>
    [Fact]
    public void Platoon_joined_after_a_brief_disconnection_is_kept()
    {
        Ann.Do(BefriendBob);
        Ann.Do(LoseOthers);
        Bob.Do(Play);
        _games.Advance(1);
        Bob.Do(GoToMenu);
        _games.Advance(2);
        Bob.Do(Platoons.Invite, "Ann");
        _games.Advance(0.2);
        Ann.Do(FollowBob);
        _games.Advance(5);
        Assert.Equal("Bob follows no", Ann.Ask(Platoons.Mate));
    }

    [Fact]
    public void Platoon_ends_when_the_teammate_crashes_and_returns_immediately()
    {
        Bob.Do(Platoons.Invite, "Ann");
        Ann.Do(FollowBob);
        _games.Advance(1);
        Assert.Equal("Ann leads no", Bob.Ask(Platoons.Mate));
        Bob.Do(CutConnection);
        using var again = new Client(seed: 3);
        again.Do(OpenMenu, ("Bob", _net));
        for (var frames = 0; frames < 30; frames++)
        {
            _games.Advance(0.1, frame: 0.1, asleep: 1);
            again.Step(0.1);
        }
        Assert.Equal(("Bob,Bob", ""), (Ann.Ask(Others), Ann.Ask(Platoons.Mate)));
    }

    [Fact]
    public void Platoon_invitation_is_reported_as_declined_only_if_the_player_declined()
    {
        foreach (var (answer, told) in ((Action, string)[])
        [
            (Platoons.Leave, "declined"),
            (PlayWithoutPlatoon, NotAccepted),
            (Quit, NotAccepted),
        ])
        {
            Ann.Do(Platoons.Invite, "Bob");
            Bob.Do(ReceiveAnnsInvitation);
            Bob.Do(answer);
            _games.Advance(1);
            Assert.Equal($"player Bob has {told}", Ann.Ask(LastPlatoonNotice));
        }
    }

    [Fact]
    public void Latest_notice_about_a_friends_status_is_correct()
    {
        foreach (var present in (string[])["", "Bob", "", "Bob", "Bob, Cat"])
        {
            for (var looks = 0; looks < 10; looks++)
            {
                Ann.Do(Look, present);
                _games.Advance(0.5);
            }
        }
        Assert.Equal("player Bob is now ONLINE", Ann.Ask(LastNoticeAboutBob));
    }

    // ---- methods that run inside a player's game ----

    private static MemoryNet? _network;
    private static ILink? _link;

    private static void OpenMenu((string Name, MemoryNet Net) player)
    {
        _network = player.Net;
        (GameNetwork.Net, GameServer.GetLocalServerPort) =
            (new TappedNet(player.Net, static link => _link = link), static () => Port);
        UserSettings.Instance.PlayerName = player.Name;
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way") { TestGame.BackEnd(), new SceneLoadingManager() });
        Scenes.Define(AppConstant.SceneMainMenu, static () => new("Menu") { TestGame.BackEnd(), new ChatManager() });
        Scenes.Define("Battle", static () => new("Battle"));
        AppManager.LoadMenuScene();
    }

    private static string Others() => string.Join(',', ChatManager.GetUserList().Select(static player => player.Name));
    private static bool IsConnected() => GameNetwork.IsConnected;
    private static string Left() => string.Join(',', UserRelations.leftUsers);
    private static void CutConnection() => _network!.Cut(_link!);
    private static void BefriendBob() => UserSettings.Instance.FriendListForChat = "Bob" + UserRelations.separate;
    private static void GoToMenu() => AppManager.LoadMenuScene();

    private static void LoseOthers()
    {
        for (var i = 0; i < 4; i++) CallLimiter.Run("left", seconds: 5, static () => { });
    }

    private static void ReceiveAnnsInvitation() => PlatoonController.HandleInvitation("Ann", AppConstant.VersionCommCenter);
    private static void PlayWithoutPlatoon() => PlatoonController.LeaveForSoloBattle();
    private static string LastPlatoonNotice() => RequestController.NoticesOf(ActualChatPanel.Platoon).Last().Content;

    private static void FollowBob()
    {
        PlatoonController.HandleInvitation("Bob", AppConstant.VersionCommCenter);
        Platoons.Accept();
    }

    private static readonly PresenceNotices _presence = new();

    private static void Look(string present) => _presence.UpdateStates(((string[])["Bob", "Cat"]).Select(nick =>
        new UserInfo(nick, present.Contains(nick, StringComparison.Ordinal) ? StaticIdentifiers.ONLINE : StaticIdentifiers.OFFLINE)));

    private static string LastNoticeAboutBob() => RequestController.NoticesOf(ActualChatPanel.Public)
        .Last(static line => line.Content.Contains("Bob", StringComparison.Ordinal)).Content;

    private static void Quit()
    {
        ChatManager.Instance!.Call(LobbyCalls.SendILeftFromApp, "Bob");
        Play();
    }

    private static void Play()
    {
        GameNetwork.DisconnectFromServer();
        Scenes.Load("Battle");
        ChatManager.Instance!.Setup(); // simulates a late response to the sign-in
    }

    private static void Rename()
    {
        UserSettings.Instance.PlayerName = "Rob";
        ChatManager.Instance!.Setup();
    }
}
