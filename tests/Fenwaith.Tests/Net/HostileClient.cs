using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that attacks a room in which others play. It reconnects when the server disconnects it.</summary>
internal sealed class HostileClient : IDisposable
{
    /// <summary>The attacks by name. Each method makes one attempt, and receives the number of the attempt.</summary>
    public static readonly Dictionary<string, Action<HostileClient, int>> Attacks = new()
    {
        ["long-searches"] = static (client, _) => client.SendMessage(static message =>
        {
            for (var i = 0; i < 10; i++)
            {
                message.Record(RecordKind.JoinRandom);
                message.Properties(Enumerable.Range(0, 255).ToDictionary(static key => $"{key}", static _ => (Value)0));
            }
        }),
        ["searches"] = static (client, _) => client.SendMessage(static message =>
        {
            message.Record(RecordKind.JoinRandom);
            message.Properties(new Dictionary<string, Value> { ["nothing"] = 0 });
        }),
        ["a-thousand-joins-in-one-message"] = static (client, _) => client.SendMessage(message =>
        {
            for (var i = 0; i < 1000; i++)
            {
                message.Record(RecordKind.Leave);
                message.Record(RecordKind.Join);
                message.Text(client._roomName);
            }
        }),
        ["joins-and-leaves"] = static (client, attempt) => client.SendMessage(message =>
        {
            message.Record(attempt % 2 == 0 ? RecordKind.Leave : RecordKind.Join);
            if (attempt % 2 == 1) message.Text(client._roomName);
        }),
        ["many-keys"] = static (client, attempt) =>
            client.WriteProperties(Enumerable.Range(0, 500).ToDictionary(key => $"junk {attempt} {key}", static _ => (Value)1)),
        ["long-texts"] = static (client, attempt) => client.WriteProperties(new() { [$"junk {attempt}"] = new string('x', 8000) }),
        ["many-objects"] = static (client, attempt) => client.CreateObject(attempt, "UNITS/Tank", []),
        ["huge-objects"] = static (client, attempt) => client.CreateObject(attempt, "UNITS/Tank", [new byte[Protocol.MaxTextBytes]]),
        ["objects-of-unknown-type"] = static (client, attempt) => client.CreateObject(attempt, "all of this is\nin the log", []),
        ["ownership-transfers"] = static (client, attempt) =>
        {
            client.CreateObject(attempt, "UNITS/Tank", []);
            client.SendMessage(message =>
            {
                for (var playerId = 0; playerId < 20; playerId++)
                {
                    message.Record(RecordKind.TransferOwnership);
                    message.Int(client.GetViewId(attempt: 0));
                    message.Int(playerId);
                }
            });
        },
        ["calls"] = static (client, attempt) =>
        {
            if (attempt % 20 == 0) client.CreateObject(attempt / 20, "UNITS/Tank", []);
            client.SendMessage(message =>
            {
                for (var i = 0; i < 100; i++)
                {
                    message.Record(RecordKind.Call);
                    message.Int(client.GetViewId(attempt / 20));
                    message.Int(0);
                    message.Text("Nothing");
                    message.Values([]);
                }
            });
        },
        ["call-with-an-invalid-name"] = static (client, _) => client.SendMessage(static message =>
        {
            message.Record(RecordKind.Call);
            message.Int(1);
            message.Int(0);
            message.Bytes([0xFF]);
            message.Values([]);
        }),
        ["ownership-requests"] = static (client, _) => client.SendMessage(static message =>
        {
            for (var i = 0; i < 100; i++)
            {
                message.Record(RecordKind.RequestOwnership);
                message.Int(Protocol.ViewIdsPerPlayer + 1);
            }
        }),
        ["invalid-bytes"] = static (client, _) => client.SendMessage(static message => message.Raw([200, 201, 202])),
    };

    private readonly string _roomName;
    private readonly ConnectSettings _settings;
    private ILink? _link;

    /// <param name="account">The account to sign in with, for servers that check accounts.</param>
    public HostileClient(INet network, int port, string roomName, ServerPlayer? account = null)
    {
        _roomName = roomName;
        var nick = account?.Nick ?? "Eve";
        _settings = new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, nick, account?.Secret),
        };
        Client = new(new LinkCapturingNet(network, link => _link = link)) { PlayerName = nick };
        Client.ConnectedToMaster += () => Client.JoinOrCreate(new() { Name = _roomName });
    }

    public RoomClient Client { get; }

    /// <summary>Updates the client, and attacks once if it is in the room.</summary>
    public void UpdateAndAttack(double time, Action<HostileClient, int> attack, int attempt)
    {
        Client.Step(time);
        if (Client.State == ClientState.Disconnected) Client.Connect(_settings);
        else if (Client.Room != null) attack(this, attempt);
    }

    public void Dispose() => Client.Dispose();

    private int GetViewId(int attempt) =>
        Client.Room!.LocalPlayer.Id * Protocol.ViewIdsPerPlayer + 1 + attempt % (Protocol.ViewIdsPerPlayer - 1);

    private void WriteProperties(Dictionary<string, Value> properties) => SendMessage(message =>
    {
        message.Record(RecordKind.Write);
        message.Properties(properties);
        message.Properties(new Dictionary<string, Value>());
    });

    private void CreateObject(int attempt, string path, Value[] creationData) => SendMessage(message =>
    {
        message.Record(RecordKind.Instantiate);
        message.Int(GetViewId(attempt));
        message.Text(path);
        message.Vector(default);
        message.Rotation(Quaternion.Identity);
        message.Values(creationData);
    });

    private void SendMessage(Action<WireWriter> writeMessage)
    {
        var message = new WireWriter();
        writeMessage(message);
        _link!.Send(0, message.Written, reliable: true);
    }
}
