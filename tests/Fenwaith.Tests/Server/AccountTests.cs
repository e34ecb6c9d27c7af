using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class AccountTests
{
    [Fact]
    public async Task Newest_message_is_sent_once_in_the_players_language()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        Assert.Equal("", await Newest(seen: 0));
        await server.Do("""
            INSERT INTO setting (scope, name, value)
            VALUES ('message EN', '9', 'Old'), ('message EN', '10', 'New'), ('message RU', '11', 'Other')
            """);
        Assert.Equal("""{"id":"10","info":"New"}""", await Newest(seen: 9));
        Assert.Equal("", await Newest(seen: 10));

        Task<string> Newest(int seen) =>
            player.Ask(Scripts.BackendMessage, ("lng", "EN"), ("lbm", seen.ToString(CultureInfo.InvariantCulture)));
    }

    /// <summary>Games send the name of the system's language, but operators may write a message's language in any other way.</summary>
    [Theory]
    [InlineData("English", "Hello")]
    [InlineData("en-GB", "Hello")]
    [InlineData("Russian", "Привет")]
    [InlineData("ru_RU", "Привет")]
    [InlineData("German", "Hello")]
    [InlineData("Unknown", "Hello")]
    public async Task Developers_message_is_sent_in_a_language_the_player_understands(string language, string text)
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.Do("""
            INSERT INTO setting (scope, name, value)
            VALUES
                ('message EN', '7', 'Hello https://example.org/news'),
                ('message русский', '7', 'Привет https://example.org/news')
            """);
        var reply = JsonSerializer.Deserialize<Dictionary<string, string>>(await player.Ask(Scripts.BackendMessage, ("lng", language)))!;
        Assert.Equal(("7", text, "https://example.org/news"), (reply["id"], reply["info"], reply["url"]));
    }

    [Fact]
    public async Task Account_names_are_unique_regardless_of_case()
    {
        await using var server = new TestServer();
        var hunter = await server.Join("Hunter");
        Assert.Equal(Answers.True, await hunter.Ask(Scripts.IsExistNick, ("nick", "hunter")));
        Assert.Equal(Answers.True, await hunter.Ask(Scripts.IsExistNick));
        Assert.Equal(Answers.False, await hunter.Ask(Scripts.IsExistNick, ("nick", "Hunter2")));

        var answers = await Task.WhenAll(Enumerable.Range(0, 20).Select(Take));
        Assert.Single(answers, Answers.True);

        Task<string> Take(int number) =>
            hunter.Ask(Scripts.CreateAccount, ("ni", number % 2 == 0 ? "Prey" : "PREY"), ("psw", $"secret{number}"));
    }

    [Fact]
    public async Task Requests_without_the_owners_secret_are_refused()
    {
        await using var server = new TestServer();
        var owner = await server.Join("Owner");
        Assert.Equal(Answers.CompareFirst, await owner.Ask(Scripts.SaveCoins, ("coins", "5")));
        Assert.Equal(Answers.WrongSender, await (owner with { Secret = DeviceSecret.Draw() }).Ask(Scripts.SaveCoins, ("coins", "5")));
        Assert.Equal(Answers.WrongSender, await owner.Ask(Scripts.SaveCoins, ("coins", "many")));
    }

    [Fact]
    public async Task Email_address_changes_only_at_the_owners_request_and_cannot_inject_mail_headers()
    {
        await using var server = new TestServer();
        var owner = await server.Join("Owner");
        Assert.Equal(Answers.Ok, await Change("Owner@example.org"));
        Assert.Equal("", await owner.Ask(Scripts.UploadUserData, ("cs", """{"pnk":"Owner"}"""), ("email", "friend@example.org")));
        string[] damaged =
        [
            "", "owner",
            "\"owner\rBcc: all\"@example.org", "\"owner\nBcc: all\"@example.org",
            "\"owner\u202Ebob\"@example.org", "owner\u200D@example.org",
        ];
        foreach (var address in damaged) Assert.Equal(Answers.False, await Change(address));
        var reply = await owner.Ask(Scripts.LogIn, ("ver", "94"), ("psw", owner.Password));
        Assert.EndsWith(" owner@example.org", reply, StringComparison.Ordinal);

        Task<string> Change(string address) => owner.Ask(Scripts.ChangeEmail, ("nmail", address));
    }
}
