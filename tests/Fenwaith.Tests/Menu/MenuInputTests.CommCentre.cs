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
        using var game = Open();
        UserRelations.AddFriend("Bob");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        var lists = new List<UserList>();
        Scenes.Root.GetBelow(lists);
        lists.First(static list => list.Node.IsLive).Choose("Bob");
        ChatPanelController.Instatce.HidePanel();
        game.Advance(1.5, Frame);

        var play = CentreOf(MenuManager.Instance!.Node.Find("Play")!);
        Click(game, MenuManager.Instance.Node.Find("Messages")!);
        game.Advance(0.7, Frame);
        Click(game, play);
        Assert.Equal(["Bob"], UserRelations.Friends);
        game.Advance(0.3, Frame);
        Click(game, play);
        Assert.Empty(UserRelations.Friends);
    }

    [Fact]
    public void Message_field_is_focused_when_a_private_chat_opens()
    {
        using var game = Open();
        PublicChatTab.StartPrivateChat("Bob");
        Write("psst");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        ChatPanelController.Instatce.Open(ActualChatPanel.Private);
        Write("still there?");
        PublicChatTab.StartPrivateChat("Ann");
        Write("hello");
        Assert.Equal(["psst", "still there?"], LinesTo("Bob"));
        Assert.Equal(["hello"], LinesTo("Ann"));

        void Write(string line)
        {
            game.Advance(1, Frame);
            game.Type(line);
            game.Advance(0.1, Frame);
            Press(game, Key.Enter);
        }

        static IEnumerable<string> LinesTo(string nick) =>
            PrivateUserCollection.Find(nick)!.Messages.Select(static line => line.Content);
    }

    [Fact]
    public void Repeated_message_causes_a_warning_and_the_player_can_write_another()
    {
        using var game = Open();
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        Click(game, ChatPanelController.Instatce.Panes[ActualChatPanel.Public].Find("Entry")!);
        // The empty text stands for a player who presses Enter once too often.
        foreach (var line in new[] { "hi", "hi", "hi", "", "hide this", "ok" })
        {
            game.Type(line);
            game.Advance(0.1, Frame);
            Press(game, Key.Enter);
        }
        Assert.Equal(["hi", "hi", "hide this", "ok"], PublicMessages.Messages.Select(static line => line.Content));
        Assert.Equal(
            [Words.LastRepeatWarning.English, Words.WriteFirst.English],
            RequestController.NoticesOf(ActualChatPanel.Public).Select(static line => line.Content));
    }

    [Fact]
    public void Player_list_does_not_move_under_the_pointer_when_others_arrive()
    {
        using var game = Open();
        foreach (var nick in (string[])["Ann", "Bob", "Cat"]) UserRelations.AddFriend(nick);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        game.Advance(1, Frame);
        var lists = new List<UserList>();
        Scenes.Root.GetBelow(lists);
        var list = lists.First(static list => list.Node.IsLive);
        var first = CentreOf(list.Rows.Node.Find("Person")!);
        game.MovePointer(first);
        game.Advance(0.5, Frame);
        UserRelations.BusyFriends.Add("Ann");
        game.Advance(0.5, Frame);
        Click(game, first);
        Assert.Equal("Cat", list.SelectedUser);
        game.MovePointer(default);
        game.Advance(0.5, Frame);
        Assert.Equal(("Ann", "Cat"), (list[0].UserName, list.SelectedUser));
    }

    [Fact]
    public void Chat_keeps_its_scroll_position_until_the_player_writes()
    {
        using var game = Open();
        var panel = ChatPanelController.Instatce!;
        panel.Open(ActualChatPanel.Public);
        Say("before", 60);
        var view = panel.Panes[ActualChatPanel.Public].Find("Chat")!.Get<ChatView>()!;
        var scroll = view.Text.Node.GetAbove<ScrollArea>()!;
        scroll.ScrollPosition = new(0, 0.5f);
        Say("after", 60);
        Assert.DoesNotContain("after", view.Text.Text);
        Click(game, panel.Panes[ActualChatPanel.Public].Find("Entry")!);
        game.Type("hello");
        Press(game, Key.Enter);
        game.Advance(1, Frame);
        Assert.Contains("hello", view.Text.Text.Split('\n')[0]);
        scroll.ScrollPosition = new(0, 0.99f); // the player has scrolled back almost to the newest message
        Say("a line that is much longer than the others, so that it pushes them down", 10);
        Say("later", 1);
        Assert.Contains("later", view.Text.Text.Split('\n')[0]);

        void Say(string text, int times)
        {
            game.Advance(0.5, Frame);
            for (; times > 0; times--) PublicMessages.AddMessage(new("Bob", text));
            game.Advance(0.5, Frame);
        }
    }

    [Fact]
    public void Messages_received_during_a_battle_are_shown_when_the_private_chat_opens()
    {
        using var game = Open();
        string[] lines = ["one more battle?", "call me when you are back"];
        var letters = Records.JoinRecords(lines.Select(static (line, place) =>
            Records.Join(Separator.Field, "Bob", "2026-12-24 20:00:00", NoteCodes.Private, line, $"{place}", "0", "0")));
        NotificationController.PasteNotifications(letters);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Notification);
        game.Advance(1, Frame);
        Click(game, Scenes.Find("Note")!);
        game.Advance(1, Frame);
        Click(game, Scenes.Find(Words.OpenChat.Name)!);
        game.Advance(1, Frame);
        game.Type("here I am");
        Press(game, Key.Enter);
        NotificationController.PasteNotifications(letters); // the game requests the inbox regularly, and gets the same messages again
        game.Advance(1, Frame);

        var views = new List<ChatView>();
        ChatPanelController.Instatce.Panes[ActualChatPanel.Private].GetBelow(views);
        var said = views.Find(static view => view.IsLive)!.Text.Text.Split('\n').Select(static line => line.Split(" : "));
        Assert.Equal(["here i am", lines[1], lines[0]], said.Where(static line => line.Length == 2).Select(static line => line[1]));
    }

    [Fact]
    public void Inbox_can_shrink_while_its_rows_are_being_drawn()
    {
        using var game = Open();
        ChatPanelController.Instatce!.Open(ActualChatPanel.Notification);
        Take(3);
        game.Advance(1, Frame);
        Take(2);
        // The server's response arrives after the rows were counted, but before they are drawn.
        MenuManager.Instance!.After(0, static () => Take(1));
        game.Advance(1, Frame);
        Assert.Single(NotificationController.Notes);

        static void Take(int count) => NotificationController.PasteNotifications(
            Records.JoinRecords(Enumerable.Range(1, count).Select(static number =>
                Records.Join(Separator.Field, "Bob", "2026-12-24 20:00:00", NoteCodes.Private, "hello", $"{number}", "0", "0"))));
    }

    [Fact]
    public void Clan_cannot_declare_war_twice_on_the_same_enemy()
    {
        using var game = Open();
        ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{ClanRoles.General}*%&%*");
        ChatPanelController.Instatce!.Open(ActualChatPanel.BrigadeBattle);
        game.Advance(1, Frame);
        Click(game, Scenes.Find(Words.DeclareWar.Name)!);
        var opponents = Scenes.Find("Opponents")!;
        var lists = new List<UserList>();
        opponents.GetBelow(lists);
        Assert.True(IsOffered([new("Wolves", "WLF", HasStar: false, [])]));
        // The server's response arrives just as the player clicks.
        BrigadeBattlesController.PasteClans([new("Owls", "OWL", HasStar: false, [])]);
        Click(game, opponents.Find(Words.DeclareWar.Name)!);
        Assert.False(IsOffered([]));

        bool IsOffered(ClanItem[] clans)
        {
            BrigadeBattlesController.PasteClans(clans);
            game.Advance(1, Frame);
            if (clans.Length > 0) lists[0].Choose("Wolves [WLF]");
            game.Advance(1, Frame);
            return opponents.Find(Words.DeclareWar.Name, liveOnly: true) != null;
        }
    }

    [Fact]
    public void Player_is_marked_in_the_clan_list_and_can_leave_the_clan_there()
    {
        using var game = Open();
        var own = $"{ChatManager.OwnName}*#%#*{ClanRoles.Soldier}*%&%*";
        ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*Ann*#%#*{ClanRoles.General}*%&%*{own}");
        ChatPanelController.Instatce!.Open(ActualChatPanel.Clan);
        game.Advance(1, Frame);
        var labels = new List<Label>();
        Scenes.Root.GetBelow(labels);
        Assert.Equal([ChatManager.OwnName], labels.Where(IsMarked).Select(static label => label.Text));

        var lists = new List<UserList>();
        ChatPanelController.Instatce.Panes[ActualChatPanel.Clan].GetBelow(lists);
        lists.Find(static list => list.IsLive)!.Choose(ChatManager.OwnName);
        game.Advance(1, Frame);
        Assert.True(Scenes.Find(Words.LeaveClan.Name) is { IsLive: true });

        static bool IsMarked(Label label) =>
            label.IsLive && label.Color == Theme.Action && label.Node.GetAbove<PlayerRow>() != null;
    }

    [Fact]
    public void Recruiters_can_invite_players_from_the_clan_page_only_while_they_have_that_rank()
    {
        using var game = Open();
        UserRelations.AddFriend("Ann");
        UserRelations.AddFriend("Bob");
        TakeRank(ClanRoles.Recruiter);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Clan);
        game.Advance(1, Frame);
        var pane = ChatPanelController.Instatce.Panes[ActualChatPanel.Clan];
        Click(game, pane.Find(Words.InviteOthers.Name, liveOnly: true)!);
        var lists = new List<UserList>();
        pane.GetBelow(lists);
        var people = lists.Find(static list => list.IsLive)!;
        people.Choose("Bob"); // Bob is already a member
        game.Advance(1, Frame);
        Assert.Null(pane.Find(Words.InviteToClan.Name, liveOnly: true));
        people.Choose("Ann");
        game.Advance(1, Frame);
        Assert.NotNull(pane.Find(Words.InviteToClan.Name, liveOnly: true));
        TakeRank(ClanRoles.Soldier);
        game.Advance(1, Frame);
        Assert.Null(pane.Find(Words.InviteToClan.Name, liveOnly: true));
        Assert.NotNull(pane.Find(Words.LeaveClan.Name, liveOnly: true));

        static void TakeRank(int rank) =>
            ClanManager.SetClanList($"Foxes*#%#*FOX*#%#*0*%&%*{ChatManager.OwnName}*#%#*{rank}*%&%*Bob*#%#*{ClanRoles.Soldier}*%&%*");
    }
}
