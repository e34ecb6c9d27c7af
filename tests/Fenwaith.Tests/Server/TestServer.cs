using System.IO;
using System.Net.Http;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>A whole server in a folder of its own, and players who talk to it without a game.</summary>
public sealed class TestServer : IAsyncDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-server-");
    private readonly HttpClient _client = new();
    private ServerHost _host;

    public TestServer() => _host = Open(port: 0);

    public int Port => _host.Port;

    /// <summary>What the server has told; a test that provokes nothing finds it empty.</summary>
    public List<string> Log { get; } = [];

    /// <summary>Looks at the server's own tables, or changes them.</summary>
    public async Task<T> Open<T>(Func<Transaction, Task<T>> work)
    {
        await using var database = await Database.Open(Path.Combine(_folder.FullName, "accounts.db"));
        return await database.Write(work);
    }

    /// <summary>The profile that stands there; with a new one it is put there, as after a comparison with the player's game.</summary>
    public Task<Profile> ProfileOf(Player player, Profile? put = null) => Open(async transaction =>
    {
        if (put != null) await transaction.Do("UPDATE account SET synced = 1 WHERE nick = @Nick", player);
        var account = (await Accounts.Find(transaction, player.Nick))!;
        if (put != null) await Profiles.Save(transaction, account, put);
        return (await Profiles.Load(transaction, account))!;
    });

    /// <summary>Ends the server and starts it again at the same place.</summary>
    public void Restart()
    {
        var port = Port;
        _host.Dispose();
        _host = Open(port);
    }

    private ServerHost Open(int port) => new(new() { Port = port, Folder = _folder.FullName, Log = Tell });

    private void Tell(string line)
    {
        lock (Log) Log.Add(line);
    }

    public async Task<Player> Join(string nick, string password = "secret77")
    {
        var player = new Player(this, nick, password);
        Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", nick), ("psw", password)));
        return player;
    }

    public string AddressOf(Script script) => string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{Port}/{Scripts.Folder}{script.File}");

    public async Task<(int Status, string Text)> Post(Script script, IEnumerable<(string, string)> fields)
    {
        var form = new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Item1, field.Item2)));
        using var response = await _client.PostAsync(AddressOf(script), form, TestContext.Current.CancellationToken);
        return ((int)response.StatusCode, await response.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
    }

    public ValueTask DisposeAsync()
    {
        _client.Dispose();
        _host.Dispose();
        _folder.Delete(recursive: true);
        return ValueTask.CompletedTask;
    }

    public sealed record Player(TestServer Server, string Nick, string Password)
    {
        /// <summary>Sends a request as the game would, with this player's name and proof where it has such fields.</summary>
        public async Task<string> Ask(Script script, params (string Name, string Value)[] own) => (await Send(script, own)).Text;

        public Task<(int Status, string Text)> Send(Script script, params (string Name, string Value)[] own) => Server.Post(script, Form(script, own));

        /// <summary>A whole form: what is not given has some value that its field can hold.</summary>
        public IEnumerable<(string Name, string Value)> Form(Script script, params (string Name, string Value)[] own)
        {
            var values = script.Fields.Where(static field => !field.IsOptional)
                .ToDictionary(static field => field.Name, static field => field.Kind switch { FieldKind.Text => "", FieldKind.Switch => "False", _ => "7" });
            if (script.Sender is { } sender) values[sender] = Nick;
            if (script.Proof is { } proof) values[proof.Name] = script.ProofOf(Nick);
            foreach (var (name, value) in own) values[name] = value;
            return script.Write(values, Cipher.Of(Password));
        }
    }
}
