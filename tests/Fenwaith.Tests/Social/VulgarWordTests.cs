using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class VulgarWordTests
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
    public void Harmless_words_pass(string text) => Assert.True(IsClean(text));

    [Theory]
    [InlineData("xFuckx99")]
    [InlineData(" CUNT ")]
    [InlineData("what a cock")]
    [InlineData("Пошёл на хер, танк")]
    [InlineData("blyat")]
    public void Foul_language_is_found(string text) => Assert.False(IsClean(text));

    [Theory]
    [InlineData("a banana split", "Banana")]
    [InlineData("пошли в Самолет", "Самолёт")]
    [InlineData("GO HOME, rookie", "go home ")]
    public void So_is_what_moderators_forbid_however_they_write_it(string text, string forbidden) => Assert.False(IsClean(text, forbidden));

    private static bool IsClean(string text, string forbidden = "")
    {
        using var game = GameHost.Start(new GameOptions { Content = [typeof(Land).Assembly] });
        VulgarWordList.AddWord(forbidden);
        return VulgarWordList.GetCheckedSentence(text);
    }
}
