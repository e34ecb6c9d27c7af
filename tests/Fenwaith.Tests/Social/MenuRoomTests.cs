using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Tests games that meet in the network room of the menu. Each game contains only the parts of the menu that use this room.
/// </summary>
public sealed class MenuRoomTests : IDisposable
{
    private const int Port = 7;
    private const string NotAcceptedText = "not accepted your request to platoon";

    private readonly MemoryNet _memoryNetwork = new(seed: 3) { Delay = 0.05 };
    private readonly RoomServer _server;
    private readonly GameClients _games;

    public MenuRoomTests()
    {
        _server = new(_memoryNetwork.Listen(Port), new() { Accounts = new UncheckedAccounts() });
        _games = new(2)
        {
            BeforeFrame = time =>
            {
                _memoryNetwork.Now = time;
                _server.Step(time);
            },
        };
        _games[0].Invoke(OpenMenu, ("Ann", _memoryNetwork));
        _games[1].Invoke(OpenMenu, ("Bob", _memoryNetwork));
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
        Assert.Equal(("Bob", "Ann"), (Ann.Evaluate(GetOtherPlayers), Bob.Evaluate(GetOtherPlayers)));
        Bob.Invoke(LeaveForBattle);
        _games.Advance(1);
        Assert.Equal(("", false), (Ann.Evaluate(GetOtherPlayers), Bob.Evaluate(IsConnected)));
        Bob.Invoke(ReturnToMenu);
        _games.Advance(2);
        Assert.Equal("Bob", Ann.Evaluate(GetOtherPlayers));
        Bob.Invoke(RenameToRob);
        _games.Advance(2);
        Assert.Equal("Rob", Ann.Evaluate(GetOtherPlayers));
    }

    [Fact]
    public void Player_returns_to_the_menu_room_after_losing_the_connection()
    {
        Bob.Invoke(CutConnection);
        _games.Advance(7);
        Assert.False(Bob.Evaluate(IsConnected));
        _games.Advance(7);
        Assert.Equal(("Bob", "Ann"), (Ann.Evaluate(GetOtherPlayers), Bob.Evaluate(GetOtherPlayers)));
    }

    [Fact]
    public void Friend_who_quits_is_shown_as_offline_and_not_as_fighting()
    {
        Ann.Invoke(BefriendBob);
        Bob.Invoke(QuitGame);
        _games.Advance(1);
        Assert.Equal(("", "Bob"), (Ann.Evaluate(GetOtherPlayers), Ann.Evaluate(GetUsersWhoLeft)));
        Bob.Invoke(ReturnToMenu);
        _games.Advance(2);
        Assert.Equal(("Bob", ""), (Ann.Evaluate(GetOtherPlayers), Ann.Evaluate(GetUsersWhoLeft)));
    }

    /// <summary>If many players come and go, the game waits before it checks who has really left.</summary>
    [Fact]
    public void Platoon_joined_after_a_brief_disconnection_is_kept()
    {
        Ann.Invoke(BefriendBob);
        Ann.Invoke(UseUpCallLimit);
        Bob.Invoke(LeaveForBattle);
        _games.Advance(1);
        Bob.Invoke(ReturnToMenu);
        _games.Advance(2);
        Bob.Invoke(PlatoonActions.InviteToPlatoon, "Ann");
        _games.Advance(0.2);
        Ann.Invoke(JoinBobsPlatoon);
        _games.Advance(5);
        Assert.Equal("Bob follows no", Ann.Evaluate(PlatoonActions.GetTeammate));
    }

    [Fact]
    public void Platoon_ends_when_the_teammate_crashes_and_returns_immediately()
    {
        Bob.Invoke(PlatoonActions.InviteToPlatoon, "Ann");
        Ann.Invoke(JoinBobsPlatoon);
        _games.Advance(1);
        Assert.Equal("Ann leads no", Bob.Evaluate(PlatoonActions.GetTeammate));
        Bob.Invoke(CutConnection);
        using var restartedGame = new Client(seed: 3);
        restartedGame.Invoke(OpenMenu, ("Bob", _memoryNetwork));
        for (var step = 0; step < 30; step++)
        {
            _games.Advance(0.1, frameSeconds: 0.1, sleepingIndex: 1);
            restartedGame.RunFrame(0.1);
        }
        Assert.Equal(("Bob,Bob", ""), (Ann.Evaluate(GetOtherPlayers), Ann.Evaluate(PlatoonActions.GetTeammate)));
    }

    [Fact]
    public void Platoon_invitation_is_reported_as_declined_only_if_the_player_declined()
    {
        foreach (var (response, expectedText) in ((Action, string)[])
        [
            (PlatoonActions.LeavePlatoon, "declined"),
            (PlayWithoutPlatoon, NotAcceptedText),
            (QuitGame, NotAcceptedText),
        ])
        {
            Ann.Invoke(PlatoonActions.InviteToPlatoon, "Bob");
            Bob.Invoke(ReceiveAnnsInvitation);
            Bob.Invoke(response);
            _games.Advance(1);
            Assert.Equal($"player Bob has {expectedText}", Ann.Evaluate(GetLastPlatoonNotice));
        }
    }

    [Fact]
    public void Latest_notice_about_a_friends_status_is_correct()
    {
        foreach (var onlineFriends in (string[])["", "Bob", "", "Bob", "Bob, Cat"])
        {
            for (var i = 0; i < 10; i++)
            {
                Ann.Invoke(UpdateFriendStates, onlineFriends);
                _games.Advance(0.5);
            }
        }
        Assert.Equal("player Bob is now ONLINE", Ann.Evaluate(GetLastNoticeAboutBob));
    }

    // ---- methods that run inside a player's game ----

    private static MemoryNet? _gameNetwork;
    private static ILink? _gameConnection;

    private static void OpenMenu((string Name, MemoryNet Network) player)
    {
        _gameNetwork = player.Network;
        (GameNetwork.Net, GameServer.Local) =
            (new LinkCapturingNet(player.Network, static link => _gameConnection = link), new(static () => Port));
        UserSettings.Instance.PlayerName = player.Name;
        Scenes.Define(AppConstant.SceneLoading, static () => new("Way") { TestGame.CreateBackEnd(), new SceneLoadingManager() });
        Scenes.Define(AppConstant.SceneMainMenu, static () => new("Menu") { TestGame.CreateBackEnd(), new ChatManager() });
        Scenes.Define("Battle", static () => new("Battle"));
        GameScenes.LoadMenu();
    }

    private static string GetOtherPlayers() => string.Join(',', ChatManager.GetUserList().Select(static player => player.Name));
    private static bool IsConnected() => GameNetwork.IsConnected;
    private static string GetUsersWhoLeft() => string.Join(',', Social.Instance.PlayerActivity.QuitFriends);
    private static void CutConnection() => _gameNetwork!.CutConnections(_gameConnection!);
    private static void BefriendBob() => UserSettings.Instance.FriendListForChat = "Bob" + UserRelations.separate;
    private static void ReturnToMenu() => GameScenes.LoadMenu();

    private static void UseUpCallLimit()
    {
        for (var i = 0; i < 4; i++) Social.Instance.CallLimiter.RunNowOrLater(LimitedRequest.DepartedPlayers, static () => { });
    }

    private static void ReceiveAnnsInvitation() => Social.Instance.PlatoonActions.Invitations.Receive("Ann", AppConstant.VersionCommCenter);
    private static void PlayWithoutPlatoon() => Social.Instance.Platoon.LeaveForSoloBattle();
    private static string GetLastPlatoonNotice() => Social.Instance.Notices.In(ActualChatPanel.Platoon).Messages.Last().Content;

    private static void JoinBobsPlatoon()
    {
        Social.Instance.PlatoonActions.Invitations.Receive("Bob", AppConstant.VersionCommCenter);
        PlatoonActions.AcceptInvitation();
    }

    private static PresenceNotices? _presenceNotices;

    private static void UpdateFriendStates(string onlineFriends)
    {
        _presenceNotices ??= new(Social.Instance.Notices);
        var friends = ((string[])["Bob", "Cat"]).Select(nick => new UserInfo(
            nick, onlineFriends.Contains(nick, StringComparison.Ordinal) ? StaticIdentifiers.ONLINE : StaticIdentifiers.OFFLINE));
        _presenceNotices.Update(friends, isPlayerOnline: true);
    }

    private static string GetLastNoticeAboutBob() => Social.Instance.Notices.In(ActualChatPanel.Public).Messages
        .Last(static notice => notice.Content.Contains("Bob", StringComparison.Ordinal)).Content;

    private static void QuitGame()
    {
        ChatManager.Instance!.Call(LobbyCalls.GameClosed, "Bob");
        LeaveForBattle();
    }

    private static void LeaveForBattle()
    {
        GameNetwork.DisconnectFromServer();
        Scenes.Load("Battle");
        ChatManager.Instance!.Setup(); // simulates a late response to the sign-in
    }

    private static void RenameToRob()
    {
        UserSettings.Instance.PlayerName = "Rob";
        ChatManager.Instance!.Setup();
    }
}
