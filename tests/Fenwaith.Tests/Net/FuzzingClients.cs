using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Clients that send invalid data to a server: noise, and valid records that are truncated, mixed, damaged or have wrong values.
/// </summary>
internal sealed class FuzzingClients(INet net, int port, int seed, int count)
{
    private static readonly SignIn _signIn = SignIn.Player(UncheckedAccounts.ClientVersion, "Vandal");

    private readonly Random _chance = new(seed);
    private readonly WireWriter _message = new();
    private readonly ILink[] _links = new ILink[count];

    public long Sent { get; private set; }

    /// <summary>Sends the given number of messages from each client.</summary>
    public void Step(int messages)
    {
        for (var i = 0; i < _links.Length; i++)
        {
            _links[i] ??= net.Connect("server", port, _signIn);
            while (_links[i].TakeEvent(out _, out _) is var what and not LinkEvent.None)
            {
                if (what == LinkEvent.Opened) Send(_links[i], Hello);
                if (what is not (LinkEvent.Closed or LinkEvent.TimedOut or LinkEvent.Refused)) continue;
                _links[i].Dispose();
                _links[i] = net.Connect("server", port, _signIn);
            }
            for (var sent = 0; sent < messages; sent++) Send(_links[i], Nonsense);
        }
    }

    private void Send(ILink link, Action write)
    {
        _message.Clear();
        write();
        link.Send(0, _message.Written, reliable: _message.Length > Wire.MaxUnreliableBytes || _chance.Next(4) > 0);
        Sent++;
    }

    private void Hello()
    {
        _message.Record(RecordKind.Hello);
        _message.Int(Wire.ProtocolVersion);
        _message.Text("1");
        _message.Text("eu");
        _message.Text("Vandal");
        _message.Byte((byte)_signIn.Values.Count);
        foreach (var (field, value) in _signIn.Values)
        {
            _message.Text(field);
            _message.Text(value);
        }
        _message.Long(Number());
    }

    private void Nonsense()
    {
        if (_chance.Next(5) == 0)
        {
            for (var length = _chance.Next(1, 200); length > 0; length--) _message.Byte((byte)_chance.Next(256));
            return;
        }
        for (var records = _chance.Next(1, 4); records > 0; records--) Record();
        if (_chance.Next(2) == 0) return;
        var bytes = _message.Written.ToArray();
        for (var wrong = _chance.Next(1, 4); wrong > 0; wrong--) bytes[_chance.Next(bytes.Length)] = (byte)_chance.Next(256);
        _message.Clear();
        _message.Raw(bytes.AsSpan(0, _chance.Next(3) == 0 ? _chance.Next(1, bytes.Length + 1) : bytes.Length));
    }

    private void Record()
    {
        var record = (RecordKind)_chance.Next((int)RecordKind.Hello, (int)RecordKind.AllowTakeover + 2);
        if (record > RecordKind.AllowTakeover) record = RecordKind.State;
        // A goodbye ends the connection, so it has to be rare.
        if (record == RecordKind.Bye && _chance.Next(10) > 0) record = RecordKind.Join;
        _message.Record(record);
        switch (record)
        {
            case RecordKind.SetName: Text("Vandal"); break;
            case RecordKind.Join: Text("battle"); break;
            case RecordKind.JoinRandom: Properties(); break;
            case RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate:
                Text("battle");
                _message.Bool(_chance.Next(2) == 0);
                _message.Bool(_chance.Next(2) == 0);
                _message.Int(_chance.Next(3));
                _message.Bool(_chance.Next(2) == 0);
                _message.Keys(["a", "gmres"]);
                Properties();
                if (record == RecordKind.JoinRandomOrCreate) Properties();
                break;
            case RecordKind.Write:
                Properties();
                Properties();
                break;
            case RecordKind.Instantiate:
                _message.Int(Number());
                Text("UNITS/Tank");
                for (var i = 0; i < 7; i++) _message.Float(_chance.Next(10) == 0 ? float.NaN : 1);
                Values();
                break;
            case RecordKind.Call:
                _message.Int(Number());
                _message.Int(_chance.Next(3));
                Text("Count");
                Values();
                break;
            case RecordKind.RequestOwnership or RecordKind.AllowTakeover: _message.Int(Number()); break;
            case RecordKind.TransferOwnership:
                _message.Int(Number());
                _message.Int(_chance.Next(14));
                break;
            case RecordKind.Ping: _message.Double(Number()); break;
            case RecordKind.State:
                _message.Int(Number());
                _message.Int(Number());
                _message.Bytes(new byte[_chance.Next(60)]);
                break;
        }
    }

    /// <summary>Random numbers that are likely to have a meaning: players, their objects, and extreme values.</summary>
    private int Number() => _chance.Next(5) switch
    {
        0 => _chance.Next(14),
        1 => _chance.Next(-1, 2) * int.MaxValue,
        _ => _chance.Next(1, 14) * Wire.ViewsPerPlayer + _chance.Next(4),
    };

    private void Text(string text) => _message.Text(_chance.Next(10) switch
    {
        0 => "",
        1 => new('x', _chance.Next(Wire.MaxTextBytes)),
        2 => "\0\n\uFFFD",
        _ => text,
    });

    private void Properties()
    {
        var properties = new Dictionary<string, Value>();
        for (var count = _chance.Next(5); count > 0; count--)
        {
            var key = _chance.Next(20) == 0 ? new('k', 40) : $"k{_chance.Next(600)}";
            properties[key] = Value();
        }
        _message.Properties(properties);
    }

    private void Values()
    {
        var values = new Value[_chance.Next(4)];
        for (var i = 0; i < values.Length; i++) values[i] = Value();
        _message.Values(values);
    }

    private Value Value() => _chance.Next(5) switch
    {
        0 => Number(),
        1 => double.NaN,
        2 => _chance.Next(2) == 0,
        3 => new Vector3(float.NegativeInfinity),
        _ => _chance.Next(20) == 0 ? new string('v', Wire.MaxTextBytes) : "v",
    };
}
