using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that attacks a room in which others play. It reconnects when the server disconnects it.</summary>
internal sealed class HostileClient : IDisposable
{
    /// <summary>The attacks by name. Each method makes one attempt, and receives the number of the attempt.</summary>
    public static readonly Dictionary<string, Action<HostileClient, int>> Attacks = new()
    {
        ["long-searches"] = static (own, _) => own.SendMessage(static message =>
        {
            for (var i = 0; i < 10; i++)
            {
                message.Record(RecordKind.JoinRandom);
                message.Properties(Enumerable.Range(0, 255).ToDictionary(static key => $"{key}", static _ => (Value)0));
            }
        }),
        ["searches"] = static (own, _) => own.SendMessage(static message =>
        {
            message.Record(RecordKind.JoinRandom);
            message.Properties(new Dictionary<string, Value> { ["nothing"] = 0 });
        }),
        ["a-thousand-joins-in-one-message"] = static (own, _) => own.SendMessage(message =>
        {
            for (var i = 0; i < 1000; i++)
            {
                message.Record(RecordKind.Leave);
                message.Record(RecordKind.Join);
                message.Text(own._room);
            }
        }),
        ["joins-and-leaves"] = static (own, stroke) => own.SendMessage(message =>
        {
            message.Record(stroke % 2 == 0 ? RecordKind.Leave : RecordKind.Join);
            if (stroke % 2 == 1) message.Text(own._room);
        }),
        ["many-keys"] = static (own, stroke) =>
            own.WriteProperties(Enumerable.Range(0, 500).ToDictionary(key => $"junk {stroke} {key}", static _ => (Value)1)),
        ["long-texts"] = static (own, stroke) => own.WriteProperties(new() { [$"junk {stroke}"] = new string('x', 8000) }),
        ["many-objects"] = static (own, stroke) => own.CreateObject(stroke, "UNITS/Tank", []),
        ["huge-objects"] = static (own, stroke) => own.CreateObject(stroke, "UNITS/Tank", [new byte[Wire.MaxTextBytes]]),
        ["objects-of-unknown-type"] = static (own, stroke) => own.CreateObject(stroke, "all of this is\nin the log", []),
        ["ownership-transfers"] = static (own, stroke) =>
        {
            own.CreateObject(stroke, "UNITS/Tank", []);
            own.SendMessage(message =>
            {
                for (var actor = 0; actor < 20; actor++)
                {
                    message.Record(RecordKind.TransferOwnership);
                    message.Int(own.ViewOf(stroke: 0));
                    message.Int(actor);
                }
            });
        },
        ["calls"] = static (own, stroke) =>
        {
            if (stroke % 20 == 0) own.CreateObject(stroke / 20, "UNITS/Tank", []);
            own.SendMessage(message =>
            {
                for (var i = 0; i < 100; i++)
                {
                    message.Record(RecordKind.Call);
                    message.Int(own.ViewOf(stroke / 20));
                    message.Int(0);
                    message.Text("Nothing");
                    message.Values([]);
                }
            });
        },
        ["call-with-an-invalid-name"] = static (own, _) => own.SendMessage(static message =>
        {
            message.Record(RecordKind.Call);
            message.Int(1);
            message.Int(0);
            message.Bytes([0xFF]);
            message.Values([]);
        }),
        ["ownership-requests"] = static (own, _) => own.SendMessage(static message =>
        {
            for (var i = 0; i < 100; i++)
            {
                message.Record(RecordKind.RequestOwnership);
                message.Int(Wire.ViewsPerPlayer + 1);
            }
        }),
        ["invalid-bytes"] = static (own, _) => own.SendMessage(static message => message.Raw([200, 201, 202])),
    };

    private readonly string _room;
    private readonly ConnectSettings _settings;
    private ILink? _link;

    /// <param name="account">The account to sign in with, for servers that check accounts.</param>
    public HostileClient(INet net, int port, string room, ServerPlayer? account = null)
    {
        _room = room;
        var nick = account?.Nick ?? "Eve";
        _settings = new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, nick, account?.Secret),
        };
        Client = new(new TappedNet(net, link => _link = link)) { PlayerName = nick };
        Client.ConnectedToMaster += () => Client.JoinOrCreate(new() { Name = _room });
    }

    public RoomClient Client { get; }

    /// <summary>Updates the client, and attacks once if it is in the room.</summary>
    public void Step(double now, Action<HostileClient, int> attack, int stroke)
    {
        Client.Step(now);
        if (Client.State == ClientState.Disconnected) Client.Connect(_settings);
        else if (Client.Room != null) attack(this, stroke);
    }

    public void Dispose() => Client.Dispose();

    private int ViewOf(int stroke) =>
        Client.Room!.Me.Actor * Wire.ViewsPerPlayer + 1 + stroke % (Wire.ViewsPerPlayer - 1);

    private void WriteProperties(Dictionary<string, Value> properties) => SendMessage(message =>
    {
        message.Record(RecordKind.Write);
        message.Properties(properties);
        message.Properties(new Dictionary<string, Value>());
    });

    private void CreateObject(int stroke, string path, Value[] data) => SendMessage(message =>
    {
        message.Record(RecordKind.Instantiate);
        message.Int(ViewOf(stroke));
        message.Text(path);
        message.Vector(default);
        message.Rotation(Quaternion.Identity);
        message.Values(data);
    });

    private void SendMessage(Action<WireWriter> write)
    {
        var message = new WireWriter();
        write(message);
        _link!.Send(0, message.Written, reliable: true);
    }
}
