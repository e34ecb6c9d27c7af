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
                message.WriteKind(RecordKind.JoinRandom);
                message.WriteProperties(Enumerable.Range(0, 255).ToDictionary(static key => $"{key}", static _ => (Value)0));
            }
        }),
        ["searches"] = static (client, _) => client.SendMessage(static message =>
        {
            message.WriteKind(RecordKind.JoinRandom);
            message.WriteProperties(new Dictionary<string, Value> { ["nothing"] = 0 });
        }),
        ["a-thousand-joins-in-one-message"] = static (client, _) => client.SendMessage(message =>
        {
            for (var i = 0; i < 1000; i++)
            {
                message.WriteKind(RecordKind.Leave);
                message.WriteKind(RecordKind.Join);
                message.WriteText(client._roomName);
            }
        }),
        ["joins-and-leaves"] = static (client, attempt) => client.SendMessage(message =>
        {
            message.WriteKind(attempt % 2 == 0 ? RecordKind.Leave : RecordKind.Join);
            if (attempt % 2 == 1) message.WriteText(client._roomName);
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
                    message.WriteKind(RecordKind.TransferOwnership);
                    message.WriteInt(client.GetViewId(attempt: 0));
                    message.WriteInt(playerId);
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
                    message.WriteKind(RecordKind.Call);
                    message.WriteInt(client.GetViewId(attempt / 20));
                    message.WriteInt(0);
                    message.WriteText("Nothing");
                    message.WriteValues([]);
                }
            });
        },
        ["call-with-an-invalid-name"] = static (client, _) => client.SendMessage(static message =>
        {
            message.WriteKind(RecordKind.Call);
            message.WriteInt(1);
            message.WriteInt(0);
            message.WriteBytes([0xFF]);
            message.WriteValues([]);
        }),
        ["ownership-requests"] = static (client, _) => client.SendMessage(static message =>
        {
            for (var i = 0; i < 100; i++)
            {
                message.WriteKind(RecordKind.RequestOwnership);
                message.WriteInt(ViewIds.PerPlayer + 1);
            }
        }),
        ["invalid-bytes"] = static (client, _) => client.SendMessage(static message => message.Append([200, 201, 202])),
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
            SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, nick, account?.Secret),
        };
        Client = new(new LinkCapturingNet(network, link => _link = link)) { PlayerName = nick };
        Client.ConnectedToMaster += () => Client.JoinOrCreateRoom(new() { Name = _roomName });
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
        Client.Room!.LocalPlayer.Id * ViewIds.PerPlayer + 1 + attempt % (ViewIds.PerPlayer - 1);

    private void WriteProperties(Dictionary<string, Value> properties) => SendMessage(message =>
    {
        message.WriteKind(RecordKind.Write);
        message.WriteProperties(properties);
        message.WriteProperties(new Dictionary<string, Value>());
    });

    private void CreateObject(int attempt, string path, Value[] creationData) => SendMessage(message =>
    {
        message.WriteKind(RecordKind.Instantiate);
        message.WriteInt(GetViewId(attempt));
        message.WriteText(path);
        message.WriteVector(default);
        message.WriteRotation(Quaternion.Identity);
        message.WriteValues(creationData);
    });

    private void SendMessage(Action<WireWriter> writeMessage)
    {
        var message = new WireWriter();
        writeMessage(message);
        _link!.Send(0, message.WrittenBytes, isReliable: true);
    }
}
