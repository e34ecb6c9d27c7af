using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that attacks a room in which others play, and reconnects when the server removes it.</summary>
internal sealed class HostileClient : IDisposable
{
    /// <summary>The attacks by name. Each call is one attempt, and receives its number.</summary>
    public static readonly Dictionary<string, Action<HostileClient, int>> Attacks = new()
    {
        ["long-searches"] = static (own, _) => own.Send(static message =>
        {
            for (var i = 0; i < 10; i++)
            {
                message.Record(RecordKind.JoinRandom);
                message.Properties(Enumerable.Range(0, 255).ToDictionary(static key => $"{key}", static _ => (Value)0));
            }
        }),
        ["searches"] = static (own, _) => own.Send(static message =>
        {
            message.Record(RecordKind.JoinRandom);
            message.Properties(new Dictionary<string, Value> { ["nothing"] = 0 });
        }),
        ["a-thousand-joins-in-one-message"] = static (own, _) => own.Send(message =>
        {
            for (var i = 0; i < 1000; i++)
            {
                message.Record(RecordKind.Leave);
                message.Record(RecordKind.Join);
                message.Text(own._room);
            }
        }),
        ["joins-and-leaves"] = static (own, stroke) => own.Send(message =>
        {
            message.Record(stroke % 2 == 0 ? RecordKind.Leave : RecordKind.Join);
            if (stroke % 2 == 1) message.Text(own._room);
        }),
        ["many-keys"] = static (own, stroke) =>
            own.Write(Enumerable.Range(0, 500).ToDictionary(key => $"junk {stroke} {key}", static _ => (Value)1)),
        ["long-texts"] = static (own, stroke) => own.Write(new() { [$"junk {stroke}"] = new string('x', 8000) }),
        ["many-objects"] = static (own, stroke) => own.Make(stroke, "UNITS/Tank", []),
        ["huge-objects"] = static (own, stroke) => own.Make(stroke, "UNITS/Tank", [new byte[Wire.MaxTextBytes]]),
        ["objects-of-unknown-type"] = static (own, stroke) => own.Make(stroke, "all of this is\nin the log", []),
        ["ownership-transfers"] = static (own, stroke) =>
        {
            own.Make(stroke, "UNITS/Tank", []);
            own.Send(message =>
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
            if (stroke % 20 == 0) own.Make(stroke / 20, "UNITS/Tank", []);
            own.Send(message =>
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
        ["call-with-an-invalid-name"] = static (own, _) => own.Send(static message =>
        {
            message.Record(RecordKind.Call);
            message.Int(1);
            message.Int(0);
            message.Bytes([0xFF]);
            message.Values([]);
        }),
        ["ownership-requests"] = static (own, _) => own.Send(static message =>
        {
            for (var i = 0; i < 100; i++)
            {
                message.Record(RecordKind.RequestOwnership);
                message.Int(Wire.ViewsPerPlayer + 1);
            }
        }),
        ["invalid-bytes"] = static (own, _) => own.Send(static message => message.Raw([200, 201, 202])),
    };

    private readonly string _room;
    private readonly ConnectSettings _settings;
    private ILink? _link;

    /// <param name="account">The account to use if the server checks accounts.</param>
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

    /// <summary>Attacks once, if the client is in the room.</summary>
    public void Step(double now, Action<HostileClient, int> attack, int stroke)
    {
        Client.Step(now);
        if (Client.State == ClientState.Disconnected) Client.Connect(_settings);
        else if (Client.Room != null) attack(this, stroke);
    }

    public void Dispose() => Client.Dispose();

    private int ViewOf(int stroke) => Client.Room!.Me.Actor * Wire.ViewsPerPlayer + 1 + stroke % (Wire.ViewsPerPlayer - 1);

    private void Write(Dictionary<string, Value> properties) => Send(message =>
    {
        message.Record(RecordKind.Write);
        message.Properties(properties);
        message.Properties(new Dictionary<string, Value>());
    });

    private void Make(int stroke, string path, Value[] data) => Send(message =>
    {
        message.Record(RecordKind.Instantiate);
        message.Int(ViewOf(stroke));
        message.Text(path);
        message.Vector(default);
        message.Rotation(Quaternion.Identity);
        message.Values(data);
    });

    private void Send(Action<WireWriter> write)
    {
        var message = new WireWriter();
        write(message);
        _link!.Send(0, message.Written, reliable: true);
    }
}
