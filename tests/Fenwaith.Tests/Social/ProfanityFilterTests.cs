using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class ProfanityFilterTests
{
    [Theory]
    [InlineData("Hunter")]
    [InlineData("Scunthorpe")]
    [InlineData("Peacock")]
    [InlineData("Yamashita")]
    [InlineData("Dickens")]
    [InlineData("a classic assassin with a grapefruit")]
    [InlineData("в барсуке нет ничего смешного, команда")]
    [InlineData("не хлебать и не колебаться")]
    [InlineData("иди на холм")]
    public void Harmless_words_are_allowed(string text) => Assert.True(IsClean(text));

    [Theory]
    [InlineData("xFuckx99")]
    [InlineData(" CUNT ")]
    [InlineData("what a cock")]
    [InlineData("Пошёл на хер, танк")]
    [InlineData("blyat")]
    [InlineData("ты уёбок")]
    public void Vulgar_words_are_found(string text) => Assert.False(IsClean(text));

    [Theory]
    [InlineData("a banana split", "Banana")]
    [InlineData("пошли в Самолет", "Самолёт")]
    [InlineData("GO HOME, rookie", "go home ")]
    public void Forbidden_words_are_found_in_any_spelling(string text, string forbiddenWord) => Assert.False(IsClean(text, forbiddenWord));

    [Theory]
    [InlineData(0)]
    [InlineData(-400)]
    public void Repeated_vulgar_language_bans_from_the_chat_for_three_days_even_after_a_clock_change(int clockChangeDays)
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        for (var i = 0; i < 10; i++) VulgarWordList.GetCheckedSentence("blyat");
        Clock.Local += TimeSpan.FromDays(clockChangeDays);
        Assert.Equal([false, false, true], new[] { 0, 71, 1 }.Select(CanChatAfter));

        static bool CanChatAfter(int hours)
        {
            Clock.Local += TimeSpan.FromHours(hours);
            Social.Instance.ChatBan.Refresh();
            return Social.Instance.ChatBan.CanUseChat;
        }
    }

    [Fact]
    public void Player_can_write_again_when_the_ban_ends_while_the_chat_is_open()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        for (var i = 0; i < 10; i++) VulgarWordList.GetCheckedSentence("blyat");
        Assert.NotNull(Social.Instance.ChatBan.Reason);
        Clock.Local += TimeSpan.FromHours(72);
        Assert.Null(Social.Instance.ChatBan.Reason);
        Social.Instance.ChatBan.Update();
        Assert.True(Social.Instance.ChatBan.CanUseChat);
    }

    [Fact]
    public void Repeated_spam_bans_for_three_days_and_is_counted_from_zero_afterwards()
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        Scenes.Root.Add(TestGame.CreateBackEnd());
        SpamChat();
        Assert.True(Social.Instance.ChatBan.CanUseChat);
        SpamChat();
        Assert.False(Social.Instance.ChatBan.CanUseChat);
        Clock.Local += TimeSpan.FromHours(73);
        Social.Instance.ChatBan.Refresh();
        SpamChat();
        Assert.True(Social.Instance.ChatBan.CanUseChat);

        void SpamChat()
        {
            game.Advance(31);
            for (var i = 0; i < 3; i++) Social.Instance.PublicChat.Send("hello all");
        }
    }

    private static bool IsClean(string text, string forbiddenWord = "")
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        Social.Instance.ChatBan.OffensiveWords.Add(forbiddenWord);
        return VulgarWordList.GetCheckedSentence(text);
    }
}
