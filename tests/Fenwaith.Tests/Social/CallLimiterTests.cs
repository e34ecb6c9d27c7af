using System.Threading.Tasks;
using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[ExpectsErrors(Ports.Refused, "error occurred while sending")] // happens because there is no room server
public sealed class CallLimiterTests
{
    private const int Seconds = 60, CallsPerSecond = 5;

    /// <summary>
    /// A call reaches all games in the menu at once, so each game has to limit the requests that it sends to the server as a result.
    /// </summary>
    [Fact]
    public async Task Calls_from_strangers_cause_only_a_limited_number_of_requests()
    {
        await using var server = new TestServer();
        using var line = new LossyProxy(server.Port, Scripts.GetCustomUserMessage, Loss.None);
        using var game = await AccountGame.Enter(server, port: line.Port);
        ChatPanelController.Instatce!.Open(ActualChatPanel.Public);
        await Pass(static () => { }); // excludes the requests sent at startup
        var before = line.Requests;
        await Pass(static () => { });
        var quiet = line.Requests - before;
        await Pass(static () =>
        {
            foreach (var name in typeof(LobbyCalls).GetFields().Select(static field => field.Name))
            {
                var call = LobbyCalls.Find(name)!;
                var text = string.Join(call.Separator, "Eve", AccountGame.Nick);
                if (call.IsAllowed("Eve", text)) RequestController.HandleCall(call, text, "Eve");
            }
        });
        Assert.InRange(line.Requests - before - quiet, 1, quiet + 60);

        async Task Pass(Action call)
        {
            for (var i = 0; i < Seconds * CallsPerSecond; i++)
            {
                call();
                game.Host.Advance(1.0 / CallsPerSecond);
                await Task.Delay(5, TestContext.Current.CancellationToken);
            }
        }
    }
}
