using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Notifications about other players appear everywhere in the hangar, and disappear when they are out of date.</summary>
public sealed class NotificationTests
{
    private const string SenderName = "Mira";

    [Fact]
    public void Platoon_notifications_last_until_the_platoon_ends()
    {
        using var game = StartGame();
        Social.Instance.PlatoonActions.Invitations.Receive(SenderName, AppConstant.VersionCommCenter);
        Social.Instance.PlatoonActions.Invitations.Accept();
        var previousCount = GetUnreadCount(ActualChatPanel.Platoon);
        Social.Instance.Platoon.SetTeammateReady(true);
        Assert.Equal(previousCount + 1, GetUnreadCount(ActualChatPanel.Platoon));
        Social.Instance.Platoon.Leave();
        Assert.Equal(0, GetUnreadCount(ActualChatPanel.Platoon));
    }

    [Fact]
    public void Friend_in_the_platoon_is_kept_if_the_block_list_is_full()
    {
        using var game = StartGame();
        Social.Instance.Contacts.AddFriend(SenderName);
        Social.Instance.PlatoonActions.Invitations.Receive(SenderName, AppConstant.VersionCommCenter);
        Social.Instance.PlatoonActions.Invitations.Accept();
        for (var i = 0; i < Contacts.MaxBlocked; i++) Social.Instance.Contacts.Block($"Troll{i}");
        Social.Instance.Contacts.Block(SenderName);
        Assert.Equal((SenderName, SenderName), (Social.Instance.Platoon.TeammateNick, Assert.Single(Social.Instance.Contacts.Friends)));
        Social.Instance.Contacts.Unblock("Troll0");
        Social.Instance.Contacts.Block(SenderName);
        Assert.Equal("", Social.Instance.Platoon.TeammateNick);
        Assert.Empty(Social.Instance.Contacts.Friends);
    }

    [Fact]
    public void Expired_invitation_shows_who_sent_it()
    {
        using var game = StartGame();
        Social.Instance.PlatoonActions.Invitations.Receive(SenderName, AppConstant.VersionCommCenter);
        game.Advance(31);
        Social.Instance.PlatoonActions.Update();
        Assert.Equal(("", 1), (Social.Instance.Platoon.TeammateNick, GetUnreadCount(ActualChatPanel.Platoon)));
        Assert.Equal(
            UiText.InvitedToPlatoon.Format(SenderName), Assert.Single(Social.Instance.Notices.In(ActualChatPanel.Platoon).Messages).Content);
    }

    /// <summary>Other messages may stay unread for days, so they must not keep the icon blinking.</summary>
    [Fact]
    public void Notification_icon_is_animated_only_while_an_invitation_is_open()
    {
        using var game = StartGame();
        Scenes.Root.Add(UnreadBadge.BuildMessagesButton());
        var iconRing = Scenes.Find("Ring")!;
        for (var i = 0; i < 2; i++)
        {
            game.Advance(1);
            Assert.False(iconRing.IsLive);
            Social.Instance.PlatoonActions.Invitations.Receive(SenderName, AppConstant.VersionCommCenter);
            game.Advance(29);
            Assert.True(iconRing.IsLive);
            game.Advance(2);
            Social.Instance.PlatoonActions.Update();
        }
        Assert.Equal(1, Social.Instance.ChatTabs.UnreadCount); // the player missed the invitation, but still sees the icon
    }

    [Fact]
    public void Clan_notifications_cover_rank_and_wars_and_are_cleared_with_the_clan()
    {
        using var game = StartGame();
        ReceiveClan(ClanRoles.Soldier);
        ReceiveClan(ClanRoles.Commander);
        string[] expectedNotices = [UiText.YouJoinedClan.Format("Foxes"), UiText.YourClanRank.Format(UiText.Commander)];
        Assert.Equal(expectedNotices, Social.Instance.Notices.In(ActualChatPanel.Clan).Messages.Select(static message => message.Content));

        ReceiveWar(WarStates.Processing);
        RequestController.PasteSystemMessage(UiText.WarResultsPending, ActualChatPanel.BrigadeBattle);
        ReceiveWar(WarStates.VictoryInvited, enemyTag: "---"); // the other clan has been disbanded in the meantime
        ReceiveWar(WarStates.VictoryInvited, enemyTag: "---");
        var notice = Assert.Single(Social.Instance.Notices.In(ActualChatPanel.BrigadeBattle).Messages);
        Assert.Equal(UiText.WarIsOver.Format("WLF", UiText.Defeat), notice.Content);
        Assert.Equal(3, Social.Instance.ChatTabs.UnreadCount);

        Social.Instance.Clan.Receive(Replies.NoClan);
        Assert.Equal(0, Social.Instance.ChatTabs.UnreadCount);
        Assert.Empty(Social.Instance.Notices.In(ActualChatPanel.Clan).Messages); // the chat of the player's next clan starts without these notices
    }

    [Theory]
    [InlineData(WarStates.VictoryChallenger, "#5fd9a4")]
    [InlineData(WarStates.VictoryInvited, "#ff5f52")]
    [InlineData(WarStates.Draw, "#ffcb4d")]
    public void Clan_war_notice_has_the_colour_of_its_result(string status, string color)
    {
        using var game = StartGame();
        ReceiveClan(ClanRoles.Soldier);
        ReceiveWar(WarStates.Processing);
        ReceiveWar(status);
        var notice = Assert.Single(Social.Instance.Notices.In(ActualChatPanel.BrigadeBattle).Messages);
        Assert.StartsWith($"<color={color}>", notice.GetMessage(), StringComparison.Ordinal);
    }

    [Fact]
    public void Player_who_joined_another_clan_during_a_battle_sees_nothing_of_the_old_one()
    {
        using var game = StartGame();
        ReceiveClan(ClanRoles.Commander);
        ReceiveWar(WarStates.Processing);
        Social.Instance.Clan.AddMessage(new(SenderName, "we should disband"));
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 7;
        Social.Instance.Clan.Receive($"Wolves*#%#*WLF*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*");
        Assert.Empty(Social.Instance.Clan.Messages);
        Assert.Empty(Social.Instance.Wars.Schedule.All);
        Assert.Equal(UiText.YouJoinedClan.Format("Wolves"), Assert.Single(Social.Instance.Notices.In(ActualChatPanel.Clan).Messages).Content);
        Assert.Equal(0, UserSettings.Instance.LastOrderInBrigadeLeaderBoard);
    }

    [Fact]
    public void Clan_invitation_is_closed_if_the_player_is_already_a_member()
    {
        using var game = StartGame();
        var invitationText = NoteText.ClanInvitation.FormatText("Foxes");
        Social.Instance.Inbox.Receive(
            $"{SenderName}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.ClanInvitation}*#%#*{invitationText}*#%#*7*#%#*0*#%#*0*%&%*");
        ReceiveClan(ClanRoles.Soldier);
        Phrase? reply = null;
        Social.Instance.ClanActions.Answers.Answer(Social.Instance.Inbox.Notes[0], isAccepted: true, text => reply = text);
        Assert.Equal(UiText.YouAreInThisClan, reply);
        Assert.Empty(Social.Instance.Inbox.Notes);
    }

    [Fact]
    public void Deleted_message_stays_deleted_when_an_older_inbox_arrives()
    {
        using var game = StartGame();
        var inbox = $"{SenderName}*#%#*2026-12-23 19:10:00*#%#*{NoteCodes.Private}*#%#*hello*#%#*7*#%#*0*#%#*0*%&%*";
        Social.Instance.Inbox.Receive(inbox);
        Social.Instance.Inbox.Delete(Social.Instance.Inbox.Notes[0]);
        Social.Instance.Inbox.Receive(inbox);
        Assert.Empty(Social.Instance.Inbox.Notes);
    }

    [Fact]
    public void Number_of_remembered_message_ids_is_limited()
    {
        using var game = StartGame();
        string[] messageIds = [new('7', 100_000), .. Enumerable.Range(1, 2000).Select(static id => $"{id}")];
        var inbox = Records.JoinRecords(messageIds.Select(static id =>
            Records.Join(Separator.Field, SenderName, "2026-12-23 19:10:00", NoteCodes.FromServer, "hello", id)));
        Social.Instance.Inbox.Receive(inbox);
        Social.Instance.ChatTabs.MarkAsRead(ActualChatPanel.Notification);
        Assert.InRange(Preferences.GetText(StaticIdentifiers.message_id_is_view_pref_key).Length, 1000, 5000);
        Social.Instance.Inbox.Receive(inbox);
        // The game remembers the ids of more messages than an inbox can hold.
        Assert.Equal(500, Social.Instance.Inbox.Notes.Count(static message => !message.IsNew));
    }

    private static GameHost StartGame()
    {
        var game = GameHost.Start();
        Scenes.Root.Add(TestGame.CreateBackEnd());
        return game;
    }

    private static int GetUnreadCount(ActualChatPanel page) => Social.Instance.ChatTabs.GetUnreadCount(page);
    private static void ReceiveClan(int rank) => Social.Instance.Clan.Receive($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{rank}*%&%*");

    private static void ReceiveWar(string status, string enemyTag = "WLF") =>
        Social.Instance.Wars.Schedule.Receive($"FOX*#%#*{enemyTag}*#%#*2026-01-05 18:00:00*#%#*Room*#%#*Modern*#%#*1*#%#*{status}*%&%*");
}
