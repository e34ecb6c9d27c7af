using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO;
using System.Net.Http;
using System.Net.Http.Headers;
using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Measures how many requests per second the server handles while 2,000 players sign in, load their settings and save a profile. Empty
/// requests to the same server serve as a baseline.
/// </summary>
public sealed class BackendBench : Bench
{
    private const int PlayerCount = 2000, MaxParallelRequests = 64, ProfileKeyCount = 220, RoundCount = 15, WarmUpRounds = 5;

    private static readonly HttpClient _client = new(new SocketsHttpHandler { MaxConnectionsPerServer = MaxParallelRequests });

    public override void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-bench-");
        using (var server = new ServerProgram(folder.FullName))
        {
            string[] nicks = [.. Enumerable.Range(0, PlayerCount).Select(static index => $"Player{index}")];
            PlayerCrowd.CreateAccounts(folder, nicks).GetAwaiter().GetResult();
            server.Start();
            var players = nicks.Chunk(MaxParallelRequests)
                .SelectMany(batch => Task.WhenAll(batch.Select(SignIn)).GetAwaiter().GetResult())
                .ToArray();
            var address = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{server.Port}/");
            (string, byte[]?)[] playerRequests = [];
            // The first rounds are a warm-up, because a real server runs for weeks. Each round is measured separately, because other
            // programs may use the machine too.
            List<double> ratios = [];
            for (var round = -WarmUpRounds; round < RoundCount; round++)
            {
                // The requests are created before the measurement, because only the server's time counts.
                playerRequests = [.. players.SelectMany(player => CreateRequests(address, player, battleCount: round + WarmUpRounds))];
                var emptyRate = MeasureRequestRate(report, server, "empty", [.. playerRequests.Select(_ => (address, (byte[]?)null))]);
                var playerRate = MeasureRequestRate(report, server, "work", playerRequests);
                if (round >= 0) ratios.Add(playerRate / emptyRate);
            }
            foreach (var endpoint in (Endpoint[])[Endpoints.LogIn, Endpoints.GetGameProperties, Endpoints.UploadProfile])
            {
                var requests = playerRequests.Where(request => request.Item1.EndsWith(endpoint.FileName, StringComparison.Ordinal));
                MeasureRequestRate(report, server, endpoint.FileName, [.. requests]);
            }
            report.AddPercentiles("share-of-empty", ratios, "ratio");

            Task<ServerPlayer> SignIn(string nick) => new ServerPlayer(server.Port, nick, PlayerCrowd.Password).SignIn();
        }
        folder.Delete(recursive: true);
    }

    private static IEnumerable<(string, byte[]?)> CreateRequests(string address, ServerPlayer player, int battleCount)
    {
        var profile = Enumerable.Range(0, ProfileKeyCount).ToDictionary(static i => $"{10101 + i}uiP", static i => $"value {i}");
        profile[ProfileKeys.PlayerName] = player.Nick;
        foreach (var (key, amountPerBattle) in ((string, int)[])[(ProfileKeys.Coins, 830), (ProfileKeys.XP, 95), (ProfileKeys.RankPoints, 12)])
            profile[key] = $"{amountPerBattle * battleCount}";
        yield return CreateRequest(Endpoints.LogIn, ("ver", "94"));
        yield return CreateRequest(Endpoints.GetGameProperties, ("ver", "94"), ("nick", player.Nick));
        yield return CreateRequest(Endpoints.UploadProfile, ("cs", JsonSerializer.Serialize(profile)));

        (string, byte[]?) CreateRequest(Endpoint endpoint, params (string, string)[] parameters)
        {
            var fields = player.CreateForm(endpoint, parameters).Select(static field => KeyValuePair.Create(field.Name, field.Value));
            var body = new FormUrlEncodedContent(fields).ReadAsByteArrayAsync().GetAwaiter().GetResult();
            return (address + Endpoints.Folder + endpoint.FileName, body);
        }
    }

    /// <returns>The number of requests that the server handled per second.</returns>
    private static double MeasureRequestRate(Report report, ServerProgram server, string name, (string Address, byte[]? Body)[] requests)
    {
        ConcurrentBag<double> responseTimes = [];
        var (stopwatch, processorBefore) = (Stopwatch.StartNew(), server.ProcessorSeconds);
        var options = new ParallelOptions { MaxDegreeOfParallelism = MaxParallelRequests };
        Parallel.ForEachAsync(requests, options, async (request, cancellationToken) =>
        {
            var startTime = Stopwatch.GetTimestamp();
            using var message = new HttpRequestMessage(request.Body == null ? HttpMethod.Get : HttpMethod.Post, request.Address);
            if (request.Body != null)
            {
                var contentType = new MediaTypeHeaderValue("application/x-www-form-urlencoded");
                message.Content = new ByteArrayContent(request.Body) { Headers = { ContentType = contentType } };
            }
            using var response = await _client.SendAsync(message, cancellationToken);
            response.EnsureSuccessStatusCode();
            responseTimes.Add(Stopwatch.GetElapsedTime(startTime).TotalMilliseconds);
        }).GetAwaiter().GetResult();
        var requestsPerSecond = requests.Length / stopwatch.Elapsed.TotalSeconds;
        report.Add($"{name}-rate", requestsPerSecond, "requests/s");
        var processorTime = (server.ProcessorSeconds - processorBefore) / requests.Length;
        report.Add($"{name}-processor", processorTime * 1e6, "us"); // other programs hardly affect the processor time
        report.AddPercentiles($"{name}-time", [.. responseTimes], "ms");
        return requestsPerSecond;
    }
}
