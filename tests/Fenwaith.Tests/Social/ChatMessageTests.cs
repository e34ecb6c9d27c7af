using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ChatMessageTests
{
    [Theory]
    [InlineData("Bob", "#83b183ff")]
    [InlineData("anna", "#80ad80ff")]
    [InlineData("007", "#d9d9f0ff")]
    [InlineData("Ольга", "#95c5e0ff")]
    [InlineData("_", "#808080ff")]
    [InlineData("", "#808080ff")]
    public void Player_name_has_the_same_colour_in_all_games(string playerName, string color) =>
        Assert.Equal(color, ChatMessage.GetColorByLogin(playerName));

    [Theory]
    [InlineData(" Bob *#%#* hello ", "<color=#83b183ff>Bob</color> : hello\n")]
    [InlineData("Bob*#%#*hi\nAnn : yes", "<color=#83b183ff>Bob</color> : hi Ann : yes\n")]
    [InlineData("Bob*#%#*</color><color=red>hi", "<color=#83b183ff>Bob</color> : <\u2060/color><\u2060color=red>hi\n")]
    // A player named System, not a system message.
    [InlineData("System*#%#*your account expires", "<color=#bec2aaff>System</color> : your account expires\n")]
    [InlineData("Bob*#%#*hi*#%#*7", null)]
    [InlineData("Bob*#%#* ", null)]
    [InlineData("hello", null)]
    public void Chat_message_stays_on_one_line_and_cannot_contain_markup(string record, string? expectedText) =>
        Assert.Equal(expectedText, ChatMessage.Read(record)?.GetMessage());

    [Fact]
    public void System_messages_have_their_own_colour() =>
        Assert.Equal("<color=yellow>System : chat is closed</color>\n", ChatMessage.CreateSystemMessage("chat is closed").GetMessage());

    [Theory]
    [InlineData("we lead 5:1 :)", ": )")]
    [InlineData("nice **%** shot", "*")]
    public void Notice_about_a_rejected_message_names_the_characters_to_leave_out(string text, string characters)
    {
        using var game = GameHost.Start();
        Assert.False(OutgoingText.TryAccept(text, Social.Instance.Notices.In(ActualChatPanel.Public)));
        Assert.Equal(
            $"this message can't be sent: please remove {characters}", Social.Instance.Notices.In(ActualChatPanel.Public).Messages.Single().Content);
    }

    [Fact]
    public void Own_messages_are_shown_once_and_in_order_when_the_servers_list_arrives()
    {
        using var game = GameHost.Start();
        var ownName = ChatManager.OwnName;
        ChatMessage[] ownMessages = [ChatMessage.CreateOwnMessage(ownName, "one"), ChatMessage.CreateOwnMessage(ownName, "two")];
        foreach (var message in ownMessages) Social.Instance.PublicChat.Add(message);
        ServerChatMessage[] serverMessages =
            [new(ownName, "two", 1), new("Bob", "hi", 2), new(ownName, "one", 3), new("Bob", "yes?", 4), new(ownName, "two", 5)];
        foreach (var count in new[] { 4, 5 }) // the first message "two" was sent yesterday
        {
            ownMessages[count - 4].OnConfirmed();
            game.Advance(seconds: 1);
            Social.Instance.PublicChat.Receive(serverMessages[..count]);
            var shownTexts = Social.Instance.PublicChat.Messages.OrderBy(static message => message.ReceivedTime)
                .Select(static message => message.Content);
            Assert.Equal(["two", "hi", "one", "yes?", "two"], shownTexts);
        }
    }

    [Fact]
    public void Messages_of_blocked_players_do_not_displace_others()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.BlackListForChat = "Gus" + UserRelations.separate;
        ServerChatMessage[] serverMessages =
            [.. Enumerable.Range(1, 60).Select(static id => new ServerChatMessage(id % 30 == 1 ? "Bob" : "Gus", $"{id}", id))];
        Social.Instance.PublicChat.Receive(serverMessages);
        Assert.Equal(["1", "31"], Social.Instance.PublicChat.Messages.Select(static message => message.Content));
    }

    [Fact]
    public void System_messages_follow_a_change_of_language()
    {
        using var game = GameHost.Start();
        RequestController.PasteSystemMessage(UiText.WarResultsPending, ActualChatPanel.BrigadeBattle);
        RequestController.PasteSystemMessage(UiText.WarIsOver.Format("RF", UiText.Victory), ActualChatPanel.BrigadeBattle);
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        RequestController.RemoveSystemMessage(UiText.WarResultsPending);
        var notice = Assert.Single(Social.Instance.Notices.In(ActualChatPanel.BrigadeBattle).Messages);
        Assert.Equal($"Война с [RF] окончена: {UiText.Victory.Russian}", notice.Content);
    }
}
