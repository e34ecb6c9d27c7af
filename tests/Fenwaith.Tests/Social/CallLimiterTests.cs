using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[ExpectsErrors(Ports.ConnectionRefusedText, "error occurred while sending")] // logged because there is no room server
public sealed class CallLimiterTests
{
    private const int RunSeconds = 60, CallsPerSecond = 5;

    /// <summary>
    /// A remote call reaches all games in the menu at once. Each game may respond by sending requests to the server, so it has to limit
    /// their number.
    /// </summary>
    [Fact]
    public async Task Calls_from_strangers_cause_only_a_limited_number_of_requests()
    {
        await using var server = new TestServer();
        using var proxy = new LossyProxy(server.Port, Endpoints.AwaitInvitation, ConnectionFault.None);
        using var game = await SignedInGame.StartGame(server, port: proxy.Port);
        ChatPanelController.Instance!.Open(ActualChatPanel.Public);
        await RepeatForAMinute(static () => { }); // excludes the requests sent at startup
        var startRequestCount = proxy.RequestCount;
        await RepeatForAMinute(static () => { });
        var idleRequestCount = proxy.RequestCount - startRequestCount;
        await RepeatForAMinute(static () =>
        {
            var social = Social.Instance;
            foreach (var lobbyCall in LobbyCalls.All)
            {
                var text = string.Join(lobbyCall.Separator, "Eve", SignedInGame.Nick);
                if (lobbyCall.IsAllowed("Eve", text, social.GetTrustedPlayers())) social.CallDispatcher.Dispatch(lobbyCall, text, "Eve");
            }
        });
        Assert.InRange(proxy.RequestCount - startRequestCount - idleRequestCount, 1, idleRequestCount + 60);

        async Task RepeatForAMinute(Action lobbyCall)
        {
            for (var i = 0; i < RunSeconds * CallsPerSecond; i++)
            {
                lobbyCall();
                game.Host.Advance(1.0 / CallsPerSecond);
                await Task.Delay(5, TestContext.Current.CancellationToken);
            }
        }
    }
}
