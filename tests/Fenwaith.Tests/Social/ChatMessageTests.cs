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
    public void Player_name_has_the_same_colour_in_all_games(string login, string color) =>
        Assert.Equal(color, ChatMessage.GetColorByLogin(login));

    [Theory]
    [InlineData(" Bob *#%#* hello ", "<color=#83b183ff>Bob</color> : hello\n")]
    [InlineData("Bob*#%#*hi\nAnn : yes", "<color=#83b183ff>Bob</color> : hi Ann : yes\n")]
    [InlineData("Bob*#%#*</color><color=red>hi", "<color=#83b183ff>Bob</color> : <\u2060/color><\u2060color=red>hi\n")]
    [InlineData("System*#%#*your account expires", "<color=#bec2aaff>System</color> : your account expires\n")] // a player called System
    [InlineData("Bob*#%#*hi*#%#*7", null)]
    [InlineData("Bob*#%#* ", null)]
    [InlineData("hello", null)]
    public void Chat_message_stays_on_one_line_and_cannot_contain_markup(string record, string? shown) =>
        Assert.Equal(shown, ChatMessage.Read(record)?.GetMessage());

    [Fact]
    public void System_messages_have_their_own_colour() =>
        Assert.Equal("<color=yellow>System : chat is closed</color>\n", ChatMessage.FromSystem("chat is closed").GetMessage());

    [Theory]
    [InlineData("we lead 5:1 :)", ": )")]
    [InlineData("nice **%** shot", "*")]
    public void Notice_about_a_rejected_message_names_the_characters_to_leave_out(string text, string signs)
    {
        using var game = GameHost.Start();
        Assert.False(RequestController.CanBeSent(text, ActualChatPanel.Public));
        Assert.Equal(
            $"this can't be sent: please leave out {signs}", RequestController.NoticesOf(ActualChatPanel.Public).Single().Content);
    }

    [Fact]
    public void Own_messages_are_shown_once_and_in_order_when_the_servers_list_arrives()
    {
        using var game = GameHost.Start();
        ChatMessage[] said = [ChatMessage.CreateOwn("one"), ChatMessage.CreateOwn("two")];
        foreach (var line in said) PublicMessages.AddMessage(line);
        var own = ChatManager.OwnName;
        ChatLine[] lines =
            [new(own, "two", 1), new("Bob", "hi", 2), new(own, "one", 3), new("Bob", "yes?", 4), new(own, "two", 5)];
        foreach (var count in new[] { 4, 5 }) // the first "two" is from yesterday
        {
            said[count - 4].IsUnconfirmed = false;
            game.Advance(seconds: 1);
            PublicMessages.PasteMessagesFromBackend(lines[..count]);
            var shown = PublicMessages.Messages.OrderBy(static line => line.ReceivedAt)
                .Select(static line => line.Content);
            Assert.Equal(["two", "hi", "one", "yes?", "two"], shown);
        }
    }

    [Fact]
    public void Messages_of_blocked_players_do_not_displace_others()
    {
        using var game = GameHost.Start();
        UserSettings.Instance.BlackListForChat = "Gus" + UserRelations.separate;
        ChatLine[] lines =
            [.. Enumerable.Range(1, 60).Select(static id => new ChatLine(id % 30 == 1 ? "Bob" : "Gus", $"{id}", id))];
        PublicMessages.PasteMessagesFromBackend(lines);
        Assert.Equal(["1", "31"], PublicMessages.Messages.Select(static line => line.Content));
    }

    [Fact]
    public void System_messages_follow_a_change_of_language()
    {
        using var game = GameHost.Start();
        RequestController.PasteSystemMessage(Words.WarResultsPending, ActualChatPanel.BrigadeBattle);
        RequestController.PasteSystemMessage(Words.WarIsOver.With("RF", Words.Victory), ActualChatPanel.BrigadeBattle);
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        RequestController.RemoveSystemMessage(Words.WarResultsPending);
        var told = Assert.Single(RequestController.NoticesOf(ActualChatPanel.BrigadeBattle));
        Assert.Equal($"Война с [RF] окончена: {Words.Victory.Russian}", told.Content);
    }
}
