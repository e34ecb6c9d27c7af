using System.Net.Http;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>What anybody may send to each script of the server.</summary>
[Trait("Category", "Server")]
public sealed class NonsenseFormTests
{
    private const string Injection = "'); DROP TABLE account; -- \" <b>{0}</b> \\u0000 %s";

    [Fact]
    public async Task Forged_and_damaged_forms_are_refused_and_change_nothing()
    {
        await using var server = new TestServer();
        var (victim, thief) = (await server.Join("Victim"), await server.Join("Thief", "thief999"));
        await server.ProfileOf(victim, put: new(new() { [ProfileKeys.Coins] = "4000" }));
        var before = await Everything(server);
        List<string> accepted = [];
        foreach (var script in Scripts.All.Where(static script => script.Refusal != Refusal.None))
        {
            foreach (var (what, form) in Forged(script, victim, thief).Concat(Damaged(script, victim)))
            {
                var reply = await victim.Post(script, form);
                if (reply.Status != 404 && reply != (script.Refusal.Status, script.Refusal.Text)) accepted.Add($"{script.File} {what}: {reply}");
            }
        }
        Assert.Empty(accepted);
        Assert.Equal(before, await Everything(server));
    }

    private static IEnumerable<(string What, IEnumerable<(string, string)> Form)> Forged(Script script, ServerPlayer victim, ServerPlayer thief)
    {
        yield return ("nothing", []);
        yield return ("another's name", (victim with { Secret = thief.Secret }).Form(script));
        yield return ("another's proof", victim.Form(script).Select(field => field.Name == script.Proof!.Name ? (field.Name, thief.Cipher.Encipher(script.ProofOf(thief.Nick))) : field));
        yield return ("a plain proof", victim.Form(script).Select(field => field.Name == script.Proof!.Name ? (field.Name, victim.Nick) : field));
        foreach (var name in (string[])["", "Nobody", "\0", "' OR '1'='1", "%", new('x', 400_000)]) yield return ($"as {name[..Math.Min(name.Length, 12)]}", (victim with { Nick = name }).Form(script));
    }

    /// <summary>Each field once missing, and once with something that it does not hold.</summary>
    private static IEnumerable<(string What, IEnumerable<(string, string)> Form)> Damaged(Script script, ServerPlayer sender)
    {
        foreach (var field in script.Fields.Where(field => !field.IsOptional))
        {
            yield return ($"without {field.Name}", sender.Form(script).Where(one => one.Name != field.Name));
            if (field.IsEnciphered) yield return ($"{field.Name} not enciphered", sender.Form(script).Select(one => one.Name == field.Name ? (one.Name, "5") : one));
            if (field.Kind != FieldKind.Text)
                foreach (var value in (string[])["", "many", "1e999", "NaN", "1;2"]) yield return ($"{field.Name}={value}", sender.Form(script, (field.Name, value)));
        }
    }

    [Fact]
    public async Task Texts_that_look_like_something_else_are_kept_as_texts_or_refused()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.ProfileOf(player, put: new([]));
        List<string> broken = [];
        foreach (var script in Scripts.All.Where(static script => !script.IsGet))
        {
            foreach (var text in (string[])[Injection, Separator.Field + "a*#%" + Separator.Field + "#*b", "\0\u001b[2J\n\u202e", "\ud83d", new('я', 5_000)])
            {
                var texts = script.Fields.Where(field => field.Kind == FieldKind.Text && field.Name != script.Sender && field != script.Proof).Select(field => (field.Name, text));
                var (status, reply) = await player.Post(script, player.Form(script, [.. texts]));
                if (status is not (200 or 403 or 404) || reply.Contains("Exception", StringComparison.Ordinal)) broken.Add($"{script.File} {text[..1]}: {status} {reply}");
            }
        }
        Assert.Empty(broken);

        await player.Ask(Scripts.PostShoppingEvent, ("reason", Injection));
        await player.Ask(Scripts.UploadSetup, ("vm", Injection));
        Assert.Equal(Injection, (await server.ProfileOf(player))[ProfileKeys.Language]);
        var events = await server.Open(static transaction => transaction.Rows<string>("SELECT body FROM event ORDER BY id"));
        Assert.Equal(Injection, System.Text.Json.JsonDocument.Parse(events[^1]).RootElement.GetProperty("reason").GetString());
        Assert.All(events, static body => Assert.False(body.Length > 10_000 || body.Contains(Separator.Field, StringComparison.Ordinal) || body.Contains("secret77", StringComparison.Ordinal)));
    }

    [Fact]
    public async Task Whatever_is_no_form_is_refused()
    {
        await using var server = new TestServer();
        var (player, script) = (await server.Join("Hunter"), Scripts.SaveCoins);
        HttpContent[] bodies =
        [
            new StringContent("{}", Encoding.UTF8, "application/json"), new ByteArrayContent([0xff, 0xfe, 0]),
            new StringContent(string.Join('&', Enumerable.Range(0, 5000).Select(static i => $"f{i}=1")), Encoding.UTF8, "application/x-www-form-urlencoded"),
            new StringContent("nick=%zz&&=%00&nick=a&nick=b", Encoding.UTF8, "application/x-www-form-urlencoded"),
            new StringContent("nick=" + new string('x', 3_000_000), Encoding.UTF8, "application/x-www-form-urlencoded"),
            new MultipartFormDataContent("x") { { new StringContent("Hunter"), "nick" }, { new ByteArrayContent(new byte[500_000]), "file", "../../file" } },
        ];
        foreach (var body in bodies)
        {
            try
            {
                Assert.Equal((script.Refusal.Status, script.Refusal.Text), await player.Post(script, body));
            }
            catch (HttpRequestException) { } // it was too long to be read to its end
        }
    }

    /// <summary>All rows of all tables.</summary>
    private static Task<string> Everything(TestServer server) => server.Open(static async transaction =>
    {
        List<string> rows = [];
        foreach (var table in (string[])["account", "profile", "event", "setting", "store_order"])
            rows.AddRange((await transaction.Rows<dynamic>($"SELECT * FROM {table}")).Select(row => $"{table} {string.Join(' ', (IDictionary<string, object>)row)}"));
        return string.Join('\n', rows);
    });
}
