using System.Net.Http;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Sends invalid and forged requests to every endpoint of the server.</summary>
[Trait("Category", "Server")]
public sealed class InvalidRequestTests
{
    private const string InjectionText = "'); DROP TABLE account; -- \" <b>{0}</b> \\u0000 %s";

    [Fact]
    public async Task Forged_and_damaged_requests_are_refused_and_change_nothing()
    {
        await using var server = new TestServer();
        var (victim, thief) = (await server.AddPlayer("Victim"), await server.AddPlayer("Thief", "thief999"));
        await server.GetProfile(victim, newProfile: new(new() { [ProfileKeys.Coins] = "4000" }));
        var rowsBefore = await ReadAllRows(server);
        List<string> acceptedRequests = [];
        foreach (var endpoint in Endpoints.All.Where(static endpoint => endpoint.NeedsSender))
        {
            foreach (var (description, form) in CreateForgedForms(endpoint, victim, thief).Concat(CreateDamagedForms(endpoint, victim)))
            {
                var reply = await victim.Post(endpoint, form);
                var isRefused = reply.Status == 404 || reply == (endpoint.Refusal.Status, endpoint.Refusal.Text);
                if (!isRefused) acceptedRequests.Add($"{endpoint.FileName} {description}: {reply}");
            }
        }
        Assert.Empty(acceptedRequests);
        Assert.Equal(rowsBefore, await ReadAllRows(server));
    }

    private static IEnumerable<(string Description, IEnumerable<(string, string)> Form)> CreateForgedForms(
        Endpoint endpoint, ServerPlayer victim, ServerPlayer thief)
    {
        var proof = endpoint.ProofField!.Name;
        yield return ("no fields", []);
        yield return ("a victim's name", (victim with { Secret = thief.Secret }).CreateForm(endpoint));
        yield return (
            "a thief's proof",
            ReplaceField(victim.CreateForm(endpoint), proof, thief.Cipher.Encrypt(endpoint.GetExpectedProof(thief.Nick))));
        yield return ("an unencrypted proof", ReplaceField(victim.CreateForm(endpoint), proof, victim.Nick));
        foreach (var name in (string[])["", "Nobody", "\0", "' OR '1'='1", "%", new('x', 400_000)])
            yield return ($"as {name[..Math.Min(name.Length, 12)]}", (victim with { Nick = name }).CreateForm(endpoint));
    }

    /// <summary>Replaces the value of one field with a value that the game would never send.</summary>
    private static IEnumerable<(string, string)> ReplaceField(IEnumerable<(string Name, string Value)> form, string name, string value) =>
        form.Select(field => field.Name == name ? (name, value) : field);

    /// <summary>
    /// Returns variants of a valid form. For each field, there is one variant without it, and others with invalid values.
    /// </summary>
    private static IEnumerable<(string Description, IEnumerable<(string, string)> Form)> CreateDamagedForms(
        Endpoint endpoint, ServerPlayer sender)
    {
        foreach (var field in endpoint.Fields.Where(field => !field.IsOptional))
        {
            yield return ($"without {field.Name}", sender.CreateForm(endpoint).Where(entry => entry.Name != field.Name));
            if (field.IsEncrypted) yield return ($"{field.Name} not encrypted", ReplaceField(sender.CreateForm(endpoint), field.Name, "5"));
            if (field.Kind == FieldKind.String) continue;
            foreach (var value in (string[])["", "many", "1e999", "NaN", "1;2"])
                yield return ($"{field.Name}={value}", sender.CreateForm(endpoint, (field.Name, value)));
        }
    }

    [Fact]
    public async Task Injection_attempts_are_stored_as_plain_text_or_refused()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await server.GetProfile(player, newProfile: new([]));
        List<string> problems = [];
        string[] texts =
        [
            InjectionText,
            Separator.Field + "a*#%" + Separator.Field + "#*b",
            "\0\u001b[2J\n\u202e",
            "\ud83d",
            new('я', 5_000),
        ];

        foreach (var endpoint in Endpoints.All.Where(static endpoint => !endpoint.IsGetRequest))
        {
            var textFields = endpoint.Fields
                .Where(field => field.Kind == FieldKind.String && field.Name != endpoint.SenderFieldName && field != endpoint.ProofField)
                .ToArray();
            foreach (var text in texts)
            {
                var form = player.CreateForm(endpoint, [.. textFields.Select(field => (field.Name, text))]);
                var (status, reply) = await player.Post(endpoint, form);
                var isHandled = status is 200 or 403 or 404 && !reply.Contains("Exception", StringComparison.Ordinal);
                if (!isHandled) problems.Add($"{endpoint.FileName} {text[..1]}: {status} {reply}");
            }
        }
        Assert.Empty(problems);

        await player.Ask(Endpoints.ReportShopping, ("reason", InjectionText));
        await player.Ask(Endpoints.SaveOptions, ("vm", InjectionText));
        Assert.Equal(InjectionText, (await server.GetProfile(player))[ProfileKeys.VoiceLanguage]);
        var events = await server.RunTransaction(static transaction => transaction.Query<string>("SELECT body FROM event ORDER BY id"));
        Assert.Equal(InjectionText, System.Text.Json.JsonDocument.Parse(events[^1]).RootElement.GetProperty("reason").GetString());
        Assert.All(events, static body =>
        {
            Assert.InRange(body.Length, 0, 10_000);
            Assert.DoesNotContain(Separator.Field, body, StringComparison.Ordinal);
            Assert.DoesNotContain("secret77", body, StringComparison.Ordinal);
        });
    }

    [Fact]
    public async Task Request_whose_body_is_not_a_form_is_refused()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        var endpoint = Endpoints.SaveCoins;
        HttpContent[] bodies =
        [
            new StringContent("{}", Encoding.UTF8, "application/json"),
            new ByteArrayContent([0xff, 0xfe, 0]),
            CreateFormContent(string.Join('&', Enumerable.Range(0, 5000).Select(static i => $"f{i}=1"))),
            CreateFormContent("nick=%zz&&=%00&nick=a&nick=b"),
            CreateFormContent("nick=" + new string('x', 3_000_000)),
            new MultipartFormDataContent("x")
            {
                { new StringContent("Hunter"), "nick" },
                { new ByteArrayContent(new byte[500_000]), "file", "../../file" },
            },
        ];

        foreach (var body in bodies)
        {
            try
            {
                Assert.Equal((endpoint.Refusal.Status, endpoint.Refusal.Text), await player.Post(endpoint, body));
            }
            catch (HttpRequestException) { } // the server has refused the request before reading all of it
        }

        static StringContent CreateFormContent(string text) => new(text, Encoding.UTF8, "application/x-www-form-urlencoded");
    }

    /// <summary>Returns all rows of the most important tables as text, so that they can be compared later.</summary>
    private static Task<string> ReadAllRows(TestServer server) => server.RunTransaction(static async transaction =>
    {
        List<string> rows = [];
        foreach (var table in (string[])["account", "profile", "event", "setting", "store_order"])
        {
            var tableRows = await transaction.Query<dynamic>($"SELECT * FROM {table}");
            rows.AddRange(tableRows.Select(row => $"{table} {string.Join(' ', (IDictionary<string, object>)row)}"));
        }
        return string.Join('\n', rows);
    });
}
