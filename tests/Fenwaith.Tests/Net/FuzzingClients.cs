using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Clients that send invalid data to a server: random bytes, and valid records that are cut off, out of order, damaged or filled with wrong
/// values.
/// </summary>
internal sealed class FuzzingClients(INet net, int port, int seed, int count)
{
    private static readonly SignIn _signIn = SignIn.Player(UncheckedAccounts.ClientVersion, "Vandal");

    private readonly Random _random = new(seed);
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
        link.Send(0, _message.Written, reliable: _message.Length > Wire.MaxUnreliableBytes || _random.Next(4) > 0);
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
        _message.Long(GetRandomNumber());
    }

    private void Nonsense()
    {
        if (_random.Next(5) == 0)
        {
            for (var length = _random.Next(1, 200); length > 0; length--) _message.Byte((byte)_random.Next(256));
            return;
        }
        for (var records = _random.Next(1, 4); records > 0; records--) Record();
        if (_random.Next(2) == 0) return;
        var bytes = _message.Written.ToArray();
        for (var wrong = _random.Next(1, 4); wrong > 0; wrong--)
            bytes[_random.Next(bytes.Length)] = (byte)_random.Next(256);
        _message.Clear();
        _message.Raw(bytes.AsSpan(0, _random.Next(3) == 0 ? _random.Next(1, bytes.Length + 1) : bytes.Length));
    }

    private void Record()
    {
        var record = (RecordKind)_random.Next((int)RecordKind.Hello, (int)RecordKind.AllowTakeover + 2);
        if (record > RecordKind.AllowTakeover) record = RecordKind.State;
        // A Bye record ends the connection, so it has to be rare.
        if (record == RecordKind.Bye && _random.Next(10) > 0) record = RecordKind.Join;
        _message.Record(record);
        switch (record)
        {
            case RecordKind.SetName: WriteText("Vandal"); break;
            case RecordKind.Join: WriteText("battle"); break;
            case RecordKind.JoinRandom: Properties(); break;
            case RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate:
                WriteText("battle");
                _message.Bool(_random.Next(2) == 0);
                _message.Bool(_random.Next(2) == 0);
                _message.Int(_random.Next(3));
                _message.Bool(_random.Next(2) == 0);
                _message.Keys(["a", "gmres"]);
                Properties();
                if (record == RecordKind.JoinRandomOrCreate) Properties();
                break;
            case RecordKind.Write:
                Properties();
                Properties();
                break;
            case RecordKind.Instantiate:
                _message.Int(GetRandomNumber());
                WriteText("UNITS/Tank");
                for (var i = 0; i < 7; i++) _message.Float(_random.Next(10) == 0 ? float.NaN : 1);
                Values();
                break;
            case RecordKind.Call:
                _message.Int(GetRandomNumber());
                _message.Int(_random.Next(3));
                WriteText("Count");
                Values();
                break;
            case RecordKind.RequestOwnership or RecordKind.AllowTakeover: _message.Int(GetRandomNumber()); break;
            case RecordKind.TransferOwnership:
                _message.Int(GetRandomNumber());
                _message.Int(_random.Next(14));
                break;
            case RecordKind.Ping: _message.Double(GetRandomNumber()); break;
            case RecordKind.State:
                _message.Int(GetRandomNumber());
                _message.Int(GetRandomNumber());
                _message.Bytes(new byte[_random.Next(60)]);
                break;
        }
    }

    /// <summary>
    /// Returns a random number that is likely to mean something to the server: a player, one of their objects, or an extreme value.
    /// </summary>
    private int GetRandomNumber() => _random.Next(5) switch
    {
        0 => _random.Next(14),
        1 => _random.Next(-1, 2) * int.MaxValue,
        _ => _random.Next(1, 14) * Wire.ViewsPerPlayer + _random.Next(4),
    };

    private void WriteText(string text) => _message.Text(_random.Next(10) switch
    {
        0 => "",
        1 => new('x', _random.Next(Wire.MaxTextBytes)),
        2 => "\0\n\uFFFD",
        _ => text,
    });

    private void Properties()
    {
        var properties = new Dictionary<string, Value>();
        for (var count = _random.Next(5); count > 0; count--)
        {
            var key = _random.Next(20) == 0 ? new('k', 40) : $"k{_random.Next(600)}";
            properties[key] = CreateRandomValue();
        }
        _message.Properties(properties);
    }

    private void Values()
    {
        var values = new Value[_random.Next(4)];
        for (var i = 0; i < values.Length; i++) values[i] = CreateRandomValue();
        _message.Values(values);
    }

    private Value CreateRandomValue() => _random.Next(5) switch
    {
        0 => GetRandomNumber(),
        1 => double.NaN,
        2 => _random.Next(2) == 0,
        3 => new Vector3(float.NegativeInfinity),
        _ => _random.Next(20) == 0 ? new string('v', Wire.MaxTextBytes) : "v",
    };
}
