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
        var player = await server.AddPlayer("Hunter");
        Assert.Equal("", await GetNewestMessage(lastSeenId: 0));
        await server.Execute("""
            INSERT INTO setting (scope, name, value)
            VALUES ('message EN', '9', 'Old'), ('message EN', '10', 'New'), ('message RU', '11', 'Other')
            """);
        Assert.Equal("""{"id":"10","info":"New"}""", await GetNewestMessage(lastSeenId: 9));
        Assert.Equal("", await GetNewestMessage(lastSeenId: 10));

        Task<string> GetNewestMessage(int lastSeenId) =>
            player.Ask(Endpoints.GetDeveloperMessage, ("lng", "EN"), ("lbm", lastSeenId.ToString(CultureInfo.InvariantCulture)));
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
        var player = await server.AddPlayer("Hunter");
        await server.Execute("""
            INSERT INTO setting (scope, name, value)
            VALUES
                ('message EN', '7', 'Hello https://example.org/news'),
                ('message русский', '7', 'Привет https://example.org/news')
            """);
        var json = await player.Ask(Endpoints.GetDeveloperMessage, ("lng", language));
        var reply = JsonSerializer.Deserialize<Dictionary<string, string>>(json)!;
        Assert.Equal(("7", text, "https://example.org/news"), (reply["id"], reply["info"], reply["url"]));
    }

    [Fact]
    public async Task Account_names_are_unique_regardless_of_case()
    {
        await using var server = new TestServer();
        var hunter = await server.AddPlayer("Hunter");
        Assert.Equal(Replies.True, await hunter.Ask(Endpoints.CheckNick, ("nick", "hunter")));
        Assert.Equal(Replies.True, await hunter.Ask(Endpoints.CheckNick));
        Assert.Equal(Replies.False, await hunter.Ask(Endpoints.CheckNick, ("nick", "Hunter2")));

        var replies = await Task.WhenAll(Enumerable.Range(0, 20).Select(TakeName));
        Assert.Single(replies, Replies.True);

        Task<string> TakeName(int number) =>
            hunter.Ask(Endpoints.CreateAccount, ("ni", number % 2 == 0 ? "Prey" : "PREY"), ("psw", $"secret{number}"));
    }

    [Fact]
    public async Task Requests_without_the_owners_secret_are_refused()
    {
        await using var server = new TestServer();
        var owner = await server.AddPlayer("Owner");
        Assert.Equal(Replies.ProfileOutdated, await owner.Ask(Endpoints.SaveCoins, ("coins", "5")));
        Assert.Equal(Replies.WrongSender, await (owner with { Secret = DeviceSecret.Generate() }).Ask(Endpoints.SaveCoins, ("coins", "5")));
        Assert.Equal(Replies.WrongSender, await owner.Ask(Endpoints.SaveCoins, ("coins", "many")));
    }

    [Fact]
    public async Task Email_address_changes_only_at_the_owners_request_and_cannot_inject_mail_headers()
    {
        await using var server = new TestServer();
        var owner = await server.AddPlayer("Owner");
        Assert.Equal(Replies.Ok, await ChangeMail("Owner@example.org"));
        Assert.Equal("", await owner.Ask(Endpoints.UploadProfile, ("cs", """{"pnk":"Owner"}"""), ("email", "friend@example.org")));
        string[] invalidAddresses =
        [
            "", "owner",
            "\"owner\rBcc: all\"@example.org", "\"owner\nBcc: all\"@example.org",
            "\"owner\u202Ebob\"@example.org", "owner\u200D@example.org",
        ];
        foreach (var address in invalidAddresses) Assert.Equal(Replies.False, await ChangeMail(address));
        var reply = await owner.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", owner.Password));
        Assert.EndsWith(" owner@example.org", reply, StringComparison.Ordinal);

        Task<string> ChangeMail(string address) => owner.Ask(Endpoints.ChangeEmail, ("nmail", address));
    }
}
