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
    private const int Players = 2000, AtOnce = 64, KeysOfProfile = 220, Rounds = 15, RoundsToWarmUp = 5;

    private static readonly HttpClient _client = new(new SocketsHttpHandler { MaxConnectionsPerServer = AtOnce });

    public override void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-bench-");
        using (var server = new ServerProgram(folder.FullName))
        {
            string[] nicks = [.. Enumerable.Range(0, Players).Select(static number => $"Player{number}")];
            Crowd.CreateAccounts(folder, nicks).GetAwaiter().GetResult();
            server.Start();
            var players = nicks.Chunk(AtOnce)
                .SelectMany(batch => Task.WhenAll(batch.Select(SignIn)).GetAwaiter().GetResult())
                .ToArray();
            var address = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{server.Port}/");
            (string, byte[]?)[] work = [];
            // The first rounds are a warm-up, because a real server runs for weeks. Each round is measured separately, because other
            // programs may use the machine too.
            List<double> shares = [];
            for (var round = -RoundsToWarmUp; round < Rounds; round++)
            {
                // The requests are created before the measurement, because only the server's time counts.
                work = [.. players.SelectMany(player => Requests(address, player, battles: round + RoundsToWarmUp))];
                var idle = Measure(report, server, "empty", [.. work.Select(_ => (address, (byte[]?)null))]);
                var real = Measure(report, server, "work", work);
                if (round >= 0) shares.Add(real / idle);
            }
            foreach (var script in (Script[])[Scripts.LogIn, Scripts.GetGameProperties, Scripts.UploadUserData])
            {
                var requests = work.Where(request => request.Item1.EndsWith(script.File, StringComparison.Ordinal));
                Measure(report, server, script.File, [.. requests]);
            }
            report.Spread("share-of-empty", shares, "ratio");

            Task<ServerPlayer> SignIn(string nick) => new ServerPlayer(server.Port, nick, Crowd.Password).SignIn();
        }
        folder.Delete(recursive: true);
    }

    private static IEnumerable<(string, byte[]?)> Requests(string address, ServerPlayer player, int battles)
    {
        var profile = Enumerable.Range(0, KeysOfProfile).ToDictionary(static i => $"{10101 + i}uiP", static i => $"value {i}");
        profile[ProfileKeys.PlayerName] = player.Nick;
        foreach (var (key, each) in ((string, int)[])[(ProfileKeys.Coins, 830), (ProfileKeys.XP, 95), (ProfileKeys.Vasks, 12)])
            profile[key] = $"{each * battles}";
        yield return Form(Scripts.LogIn, ("ver", "94"));
        yield return Form(Scripts.GetGameProperties, ("ver", "94"), ("nick", player.Nick));
        yield return Form(Scripts.UploadUserData, ("cs", JsonSerializer.Serialize(profile)));

        (string, byte[]?) Form(Script script, params (string, string)[] own)
        {
            var fields = player.Form(script, own).Select(static field => KeyValuePair.Create(field.Name, field.Value));
            var body = new FormUrlEncodedContent(fields).ReadAsByteArrayAsync().GetAwaiter().GetResult();
            return (address + Scripts.Folder + script.File, body);
        }
    }

    /// <returns>The number of requests that the server handled per second.</returns>
    private static double Measure(Report report, ServerProgram server, string name, (string Address, byte[]? Form)[] requests)
    {
        ConcurrentBag<double> times = [];
        var (clock, worked) = (Stopwatch.StartNew(), server.ProcessorSeconds);
        var options = new ParallelOptions { MaxDegreeOfParallelism = AtOnce };
        Parallel.ForEachAsync(requests, options, async (request, cancellation) =>
        {
            var since = Stopwatch.GetTimestamp();
            using var message = new HttpRequestMessage(request.Form == null ? HttpMethod.Get : HttpMethod.Post, request.Address);
            if (request.Form != null)
            {
                var type = new MediaTypeHeaderValue("application/x-www-form-urlencoded");
                message.Content = new ByteArrayContent(request.Form) { Headers = { ContentType = type } };
            }
            using var response = await _client.SendAsync(message, cancellation);
            response.EnsureSuccessStatusCode();
            times.Add(Stopwatch.GetElapsedTime(since).TotalMilliseconds);
        }).GetAwaiter().GetResult();
        var rate = requests.Length / clock.Elapsed.TotalSeconds;
        report.Add($"{name}-rate", rate, "requests/s");
        var processor = (server.ProcessorSeconds - worked) / requests.Length;
        report.Add($"{name}-processor", processor * 1e6, "us"); // unlike the request rate, hardly affected by other programs
        report.Spread($"{name}-time", [.. times], "ms");
        return rate;
    }
}
