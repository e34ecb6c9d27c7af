using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Notifications about other players appear everywhere in the hangar, and disappear when they are out of date.</summary>
public sealed class NotificationTests
{
    private const string Mira = "Mira";

    [Fact]
    public void Platoon_notifications_last_until_the_platoon_ends()
    {
        using var game = Open();
        PlatoonController.HandleInvitation(Mira, AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        var before = News(ActualChatPanel.Platoon);
        PlatoonController.SetMateReady(true);
        Assert.Equal(before + 1, News(ActualChatPanel.Platoon));
        PlatoonController.Leave();
        Assert.Equal(0, News(ActualChatPanel.Platoon));
    }

    [Fact]
    public void Friend_in_the_platoon_is_kept_if_the_block_list_is_full()
    {
        using var game = Open();
        UserRelations.AddFriend(Mira);
        PlatoonController.HandleInvitation(Mira, AppConstant.VersionCommCenter);
        PlatoonController.Accept();
        for (var number = 0; number < UserRelations.MaxBlacklist; number++) UserRelations.AddToBlacklist($"Troll{number}");
        UserRelations.AddToBlacklist(Mira);
        Assert.Equal((Mira, Mira), (PlatoonController.PlatoonFriendName, Assert.Single(UserRelations.Friends)));
        UserRelations.RemoveFromBlacklist("Troll0");
        UserRelations.AddToBlacklist(Mira);
        Assert.Equal("", PlatoonController.PlatoonFriendName);
        Assert.Empty(UserRelations.Friends);
    }

    [Fact]
    public void Expired_invitation_shows_who_sent_it()
    {
        using var game = Open();
        PlatoonController.HandleInvitation(Mira, AppConstant.VersionCommCenter);
        game.Advance(31);
        PlatoonController.Frame();
        Assert.Equal(("", 1), (PlatoonController.PlatoonFriendName, News(ActualChatPanel.Platoon)));
        Assert.Equal(
            Words.WantsPlatoon.With(Mira), Assert.Single(RequestController.NoticesOf(ActualChatPanel.Platoon)).Content);
    }

    /// <summary>Other messages may stay unread for days, so they must not keep the icon blinking.</summary>
    [Fact]
    public void Notification_icon_is_animated_only_while_an_invitation_is_open()
    {
        using var game = Open();
        Scenes.Root.Add(MessagesScreen.Button());
        var ring = Scenes.Find("Ring")!;
        for (var times = 0; times < 2; times++)
        {
            game.Advance(1);
            Assert.False(ring.IsLive);
            PlatoonController.HandleInvitation(Mira, AppConstant.VersionCommCenter);
            game.Advance(29);
            Assert.True(ring.IsLive);
            game.Advance(2);
            PlatoonController.Frame();
        }
        Assert.Equal(1, NotificationController.UnreadCount); // the player missed the invitation, but still sees the icon
    }

    [Fact]
    public void Clan_notifications_cover_rank_and_wars_and_are_cleared_with_the_clan()
    {
        using var game = Open();
        ReceiveClan(ClanRoles.Soldier);
        ReceiveClan(ClanRoles.Commander);
        string[] told = [Words.YouAreInClan.With("Foxes"), Words.YourRankIs.With(Words.Commander)];
        Assert.Equal(told, RequestController.NoticesOf(ActualChatPanel.Clan).Select(static line => line.Content));

        ReceiveWar(WarStates.Processing);
        RequestController.PasteSystemMessage(Words.WarResultsPending, ActualChatPanel.BrigadeBattle);
        ReceiveWar(WarStates.VictoryInvited, enemy: "---"); // the other clan has been disbanded in the meantime
        ReceiveWar(WarStates.VictoryInvited, enemy: "---");
        var notice = Assert.Single(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle));
        Assert.Equal(Words.WarIsOver.With("WLF", Words.Defeat), notice.Content);
        Assert.Equal(3, NotificationController.UnreadCount);

        ClanManager.SetClanList(Answers.NoClan);
        Assert.Equal(0, NotificationController.UnreadCount);
        Assert.Empty(RequestController.NoticesOf(ActualChatPanel.Clan)); // the chat of the player's next clan starts without these notices
    }

    [Theory]
    [InlineData(WarStates.VictoryChallenger, "#5fd9a4")]
    [InlineData(WarStates.VictoryInvited, "#ff5f52")]
    [InlineData(WarStates.Draw, "#ffcb4d")]
    public void Clan_war_notice_has_the_colour_of_its_result(string status, string color)
    {
        using var game = Open();
        ReceiveClan(ClanRoles.Soldier);
        ReceiveWar(WarStates.Processing);
        ReceiveWar(status);
        var notice = Assert.Single(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle));
        Assert.StartsWith($"<color={color}>", notice.GetMessage(), StringComparison.Ordinal);
    }

    [Fact]
    public void Player_who_joined_another_clan_during_a_battle_sees_nothing_of_the_old_one()
    {
        using var game = Open();
        ReceiveClan(ClanRoles.Commander);
        ReceiveWar(WarStates.Processing);
        ClanManager.Add(new(Mira, "we should disband"));
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 7;
        ClanManager.SetClanList($"Wolves*#%#*WLF*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*");
        Assert.Empty(ClanManager.Messages);
        Assert.Empty(BrigadeBattlesController.Wars);
        Assert.Equal(Words.YouAreInClan.With("Wolves"), Assert.Single(RequestController.NoticesOf(ActualChatPanel.Clan)).Content);
        Assert.Equal(0, UserSettings.Instance.LastOrderInBrigadeLeaderBoard);
    }

    [Fact]
    public void Clan_invitation_is_closed_if_the_player_is_already_a_member()
    {
        using var game = Open();
        var words = NoteText.ClanInvites.With("Foxes");
        NotificationController.PasteNotifications(
            $"{Mira}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.ClanInvitation}*#%#*{words}*#%#*7*#%#*0*#%#*0*%&%*");
        ReceiveClan(ClanRoles.Soldier);
        Phrase? result = null;
        ClanManager.Answer(NotificationController.Notes[0], isWelcome: true, told => result = told);
        Assert.Equal(Words.YouAreMember, result);
        Assert.Empty(NotificationController.Notes);
    }

    [Fact]
    public void Deleted_message_stays_deleted_when_an_older_inbox_arrives()
    {
        using var game = Open();
        var inbox = $"{Mira}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.Private}*#%#*hello*#%#*7*#%#*0*#%#*0*%&%*";
        NotificationController.PasteNotifications(inbox);
        NotificationController.DeleteMessage(NotificationController.Notes[0]);
        NotificationController.PasteNotifications(inbox);
        Assert.Empty(NotificationController.Notes);
    }

    [Fact]
    public void Number_of_remembered_message_ids_is_limited()
    {
        using var game = Open();
        string[] numbers = [new('7', 100_000), .. Enumerable.Range(1, 2000).Select(static number => $"{number}")];
        var inbox = Records.JoinRecords(numbers.Select(static number =>
            Records.Join(Separator.Field, Mira, "2026-12-23 19:10:00", NoteCodes.FromServer, "hello", number)));
        NotificationController.PasteNotifications(inbox);
        NotificationController.SetAsEmpty(ActualChatPanel.Notification);
        Assert.InRange(Preferences.GetText(StaticIdentifiers.message_id_is_view_pref_key).Length, 1000, 5000);
        NotificationController.PasteNotifications(inbox);
        // The game remembers more ids than an inbox can hold.
        Assert.Equal(500, NotificationController.Notes.Count(static note => !note.IsNew));
    }

    private static GameHost Open()
    {
        var game = GameHost.Start();
        Scenes.Root.Add(TestGame.BackEnd());
        return game;
    }

    private static int News(ActualChatPanel tab) => NotificationController.GetUnreadCount(tab);
    private static void ReceiveClan(int rank) => ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{rank}*%&%*");

    private static void ReceiveWar(string status, string enemy = "WLF") =>
        BrigadeBattlesController.SetWars($"FOX*#%#*{enemy}*#%#*2026-01-05 18:00:00*#%#*Room*#%#*Modern*#%#*1*#%#*{status}*%&%*");
}
