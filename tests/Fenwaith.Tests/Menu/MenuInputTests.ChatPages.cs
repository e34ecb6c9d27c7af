using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed partial class MenuInputTests
{
    /// <summary>The friend chosen last time is still selected, so the button that removes them appears where the Play button was.</summary>
    [Fact]
    public void Accidental_click_on_the_opening_chat_page_removes_no_friend()
    {
        using var game = OpenHangar();
        Social.Instance.Contacts.AddFriend("Bob");
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        game.Advance(1, FrameSeconds);
        var userLists = new List<UserList>();
        Scenes.Root.GetBelow(userLists);
        userLists.First(static userList => userList.Node.IsLive).SelectPlayer("Bob");
        ChatPanelController.Instance.Close();
        game.Advance(1.5, FrameSeconds);

        var playButtonPosition = MenuManager.Instance!.Node.Find("Play")!.Area.Centre;
        Click(game, MenuManager.Instance.Node.Find("Messages")!);
        game.Advance(0.7, FrameSeconds);
        Click(game, playButtonPosition);
        Assert.Equal(["Bob"], Social.Instance.Contacts.Friends);
        game.Advance(0.3, FrameSeconds);
        Click(game, playButtonPosition);
        Assert.Empty(Social.Instance.Contacts.Friends);
    }

    [Fact]
    public void Message_field_is_focused_when_a_private_chat_opens()
    {
        using var game = OpenHangar();
        StartPrivateChat("Bob");
        SendMessage("psst");
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        game.Advance(1, FrameSeconds);
        ChatPanelController.Instance.Open(ActualChatPanel.Private);
        SendMessage("still there?");
        StartPrivateChat("Ann");
        SendMessage("hello");
        Assert.Equal(["psst", "still there?"], GetMessagesTo("Bob"));
        Assert.Equal(["hello"], GetMessagesTo("Ann"));

        void StartPrivateChat(string nick)
        {
            Social.Instance.Contacts.AddFriend(nick);
            ChatPanelController.Instance!.Open(ActualChatPanel.Public);
            var publicPage = ChatPanelController.Instance.Tabs[ActualChatPanel.Public].Content;
            game.Advance(1, FrameSeconds);
            var userLists = new List<UserList>();
            publicPage.GetBelow(userLists);
            userLists.Single().SelectPlayer(nick);
            game.Advance(1, FrameSeconds);
            Click(game, publicPage.Find("Quiet")!.Find(UiText.Chat.Name)!);
        }

        void SendMessage(string message)
        {
            game.Advance(1, FrameSeconds);
            game.Type(message);
            game.Advance(0.1, FrameSeconds);
            Press(game, Key.Enter);
        }

        static IEnumerable<string> GetMessagesTo(string nick) =>
            Social.Instance.PrivateChats.Find(nick)!.Messages.Select(static message => message.Content);
    }

    [Fact]
    public void Repeated_message_causes_a_warning_and_the_player_can_write_another()
    {
        using var game = OpenHangar();
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        game.Advance(1, FrameSeconds);
        Click(game, ChatPanelController.Instance.Tabs[ActualChatPanel.Public].Content.Find("Entry")!);
        // The empty text simulates a player who presses Enter once too often.
        foreach (var message in new[] { "hi", "hi", "hi", "", "hide this", "ok" })
        {
            game.Type(message);
            game.Advance(0.1, FrameSeconds);
            Press(game, Key.Enter);
        }
        Assert.Equal(["hi", "hi", "hide this", "ok"], Social.Instance.PublicChat.Messages.Select(static message => message.Content));
        Assert.Equal(
            [UiText.LastRepetitionWarning.English, UiText.TypeMessageFirst.English],
            Social.Instance.Notices.In(ActualChatPanel.Public).Messages.Select(static message => message.Content));
    }

    [Fact]
    public void Player_list_does_not_move_under_the_pointer_when_others_arrive()
    {
        using var game = OpenHangar();
        foreach (var nick in (string[])["Ann", "Bob", "Cat"]) Social.Instance.Contacts.AddFriend(nick);
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        game.Advance(1, FrameSeconds);
        var userLists = new List<UserList>();
        Scenes.Root.GetBelow(userLists);
        var userList = userLists.First(static userList => userList.Node.IsLive);
        var firstRowPosition = userList.Rows.Node.Find("Person")!.Area.Centre;
        game.MovePointer(firstRowPosition);
        game.Advance(0.5, FrameSeconds);
        Social.Instance.PlayerActivity.BusyFriends.Add("Ann");
        game.Advance(0.5, FrameSeconds);
        Click(game, firstRowPosition);
        Assert.Equal("Cat", userList.SelectedUser);
        game.MovePointer(default);
        game.Advance(0.5, FrameSeconds);
        Assert.Equal(("Ann", "Cat"), (userList[0].UserName, userList.SelectedUser));
    }

    [Fact]
    public void Chat_keeps_its_scroll_position_until_the_player_writes()
    {
        using var game = OpenHangar();
        var panel = ChatPanelController.Instance!;
        panel.Open(ActualChatPanel.Public);
        ReceiveMessages("before", 60);
        var chatView = panel.Tabs[ActualChatPanel.Public].Content.Find("Chat")!.Get<ChatView>()!;
        var scrollArea = chatView.Text.Node.GetAbove<ScrollArea>()!;
        scrollArea.ScrollPosition = new(0, 0.5f);
        ReceiveMessages("after", 60);
        Assert.DoesNotContain("after", chatView.Text.Text);
        Click(game, panel.Tabs[ActualChatPanel.Public].Content.Find("Entry")!);
        game.Type("hello");
        Press(game, Key.Enter);
        game.Advance(1, FrameSeconds);
        Assert.Contains("hello", chatView.Text.Text.Split('\n')[0]);
        scrollArea.ScrollPosition = new(0, 0.99f); // the player has scrolled back almost to the newest message
        ReceiveMessages("a line that is much longer than the others, so that it pushes them down", 10);
        ReceiveMessages("later", 1);
        Assert.Contains("later", chatView.Text.Text.Split('\n')[0]);

        void ReceiveMessages(string text, int count)
        {
            game.Advance(0.5, FrameSeconds);
            for (; count > 0; count--) Social.Instance.PublicChat.Add(new("Bob", text));
            game.Advance(0.5, FrameSeconds);
        }
    }

    [Fact]
    public void Messages_received_during_a_battle_are_shown_when_the_private_chat_opens()
    {
        using var game = OpenHangar();
        string[] lines = ["one more battle?", "call me when you are back"];
        var inboxRecords = Records.JoinRecords(lines.Select(static (line, index) =>
            Records.Join(Separator.Field, "Bob", "2026-12-24 20:00:00", NoteCodes.Private, line, $"{index}", "0", "0")));
        Social.Instance.Inbox.Receive(inboxRecords);
        ChatPanelController.Instance!.Open(ActualChatPanel.Notification);
        game.Advance(1, FrameSeconds);
        Click(game, Scenes.Find("Note")!);
        game.Advance(1, FrameSeconds);
        Click(game, Scenes.Find(UiText.OpenChat.Name)!);
        game.Advance(1, FrameSeconds);
        game.Type("here I am");
        Press(game, Key.Enter);
        Social.Instance.Inbox.Receive(inboxRecords); // the game requests the inbox regularly, and gets the same messages again
        game.Advance(1, FrameSeconds);

        var chatViews = new List<ChatView>();
        ChatPanelController.Instance.Tabs[ActualChatPanel.Private].Content.GetBelow(chatViews);
        var chatLines = chatViews.Find(static chatView => chatView.IsLive)!.Text.Text.Split('\n').Select(static line => line.Split(" : "));
        Assert.Equal(["here i am", lines[1], lines[0]], chatLines.Where(static line => line.Length == 2).Select(static line => line[1]));
    }

    [Fact]
    public void Inbox_can_shrink_while_its_rows_are_being_drawn()
    {
        using var game = OpenHangar();
        ChatPanelController.Instance!.Open(ActualChatPanel.Notification);
        ReceiveMessages(3);
        game.Advance(1, FrameSeconds);
        ReceiveMessages(2);
        // The server's response arrives after the rows were counted, but before they are drawn.
        MenuManager.Instance!.RunAfter(0, static () => ReceiveMessages(1));
        game.Advance(1, FrameSeconds);
        Assert.Single(Social.Instance.Inbox.Notes);

        static void ReceiveMessages(int count) => Social.Instance.Inbox.Receive(
            Records.JoinRecords(Enumerable.Range(1, count).Select(static messageId =>
                Records.Join(Separator.Field, "Bob", "2026-12-24 20:00:00", NoteCodes.Private, "hello", $"{messageId}", "0", "0"))));
    }

    [Fact]
    public void Clan_cannot_declare_war_twice_on_the_same_enemy()
    {
        using var game = OpenHangar();
        Social.Instance.Clan.Receive($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.General}*%&%*");
        ChatPanelController.Instance!.Open(ActualChatPanel.BrigadeBattle);
        game.Advance(1, FrameSeconds);
        Click(game, Scenes.Find(UiText.DeclareWar.Name)!);
        var opponentPage = Scenes.Find("Opponents")!;
        var userLists = new List<UserList>();
        opponentPage.GetBelow(userLists);
        Assert.True(CanDeclareWar([new("Wolves", "WLF", HasStar: false, [])]));
        // The server's response arrives just as the player clicks.
        Social.Instance.Wars.Declaration.SetOpponents([new("Owls", "OWL", HasStar: false, [])]);
        Click(game, opponentPage.Find(UiText.DeclareWar.Name)!);
        Assert.False(CanDeclareWar([]));

        bool CanDeclareWar(ClanItem[] clans)
        {
            Social.Instance.Wars.Declaration.SetOpponents(clans);
            game.Advance(1, FrameSeconds);
            if (clans.Length > 0) userLists[0].SelectPlayer("Wolves [WLF]");
            game.Advance(1, FrameSeconds);
            return opponentPage.Find(UiText.DeclareWar.Name, liveOnly: true) != null;
        }
    }

    [Fact]
    public void Player_is_marked_in_the_clan_list_and_can_leave_the_clan_there()
    {
        using var game = OpenHangar();
        var ownEntry = $"{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*";
        Social.Instance.Clan.Receive($"Foxes*#%#*FOX*#%#*0*%&%*Ann*#%#*{ClanRoles.General}*%&%*{ownEntry}");
        ChatPanelController.Instance!.Open(ActualChatPanel.Clan);
        game.Advance(1, FrameSeconds);
        var labels = new List<Label>();
        Scenes.Root.GetBelow(labels);
        Assert.Equal([ChatManager.OwnName], labels.Where(IsHighlighted).Select(static label => label.Text));

        var userLists = new List<UserList>();
        ChatPanelController.Instance.Tabs[ActualChatPanel.Clan].Content.GetBelow(userLists);
        userLists.Find(static userList => userList.IsLive)!.SelectPlayer(ChatManager.OwnName);
        game.Advance(1, FrameSeconds);
        Assert.True(Scenes.Find(UiText.LeaveClan.Name) is { IsLive: true });

        static bool IsHighlighted(Label label) =>
            label.IsLive && label.Color == Theme.PrimaryColor && label.Node.GetAbove<PlayerRow>() != null;
    }

    [Fact]
    public void Recruiters_can_invite_players_from_the_clan_page_only_while_they_have_that_rank()
    {
        using var game = OpenHangar();
        Social.Instance.Contacts.AddFriend("Ann");
        Social.Instance.Contacts.AddFriend("Bob");
        SetOwnRank(ClanRoles.Recruiter);
        ChatPanelController.Instance!.Open(ActualChatPanel.Clan);
        game.Advance(1, FrameSeconds);
        var clanPage = ChatPanelController.Instance.Tabs[ActualChatPanel.Clan].Content;
        Click(game, clanPage.Find(UiText.InvitePlayers.Name, liveOnly: true)!);
        var userLists = new List<UserList>();
        clanPage.GetBelow(userLists);
        var userList = userLists.Find(static userList => userList.IsLive)!;
        userList.SelectPlayer("Bob"); // Bob is already a member
        game.Advance(1, FrameSeconds);
        Assert.Null(clanPage.Find(UiText.InviteToClan.Name, liveOnly: true));
        userList.SelectPlayer("Ann");
        game.Advance(1, FrameSeconds);
        Assert.NotNull(clanPage.Find(UiText.InviteToClan.Name, liveOnly: true));
        SetOwnRank(ClanRoles.Soldier);
        game.Advance(1, FrameSeconds);
        Assert.Null(clanPage.Find(UiText.InviteToClan.Name, liveOnly: true));
        Assert.NotNull(clanPage.Find(UiText.LeaveClan.Name, liveOnly: true));

        static void SetOwnRank(int rank) =>
            Social.Instance.Clan.Receive($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{rank}*%&%*Bob*#%#*{ClanRoles.Soldier}*%&%*");
    }
}
