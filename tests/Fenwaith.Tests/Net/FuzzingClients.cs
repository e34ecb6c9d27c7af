using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// Clients that send invalid data to a server: random bytes, and valid records that are cut off, out of order, damaged or filled with wrong
/// values.
/// </summary>
internal sealed class FuzzingClients(INet network, int port, int seed, int clientCount)
{
    private static readonly SignIn _signIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, "Vandal");

    private readonly Random _random = new(seed);
    private readonly WireWriter _writer = new();
    private readonly ILink[] _links = new ILink[clientCount];

    public long SentMessageCount { get; private set; }

    /// <summary>Sends the given number of messages from each client.</summary>
    public void SendMessages(int messagesPerClient)
    {
        for (var i = 0; i < _links.Length; i++)
        {
            _links[i] ??= network.Connect("server", port, _signIn);
            while (_links[i].TakeEvent(out _, out _) is var linkEvent and not LinkEvent.None)
            {
                if (linkEvent == LinkEvent.Opened) SendMessage(_links[i], WriteHello);
                if (linkEvent is not (LinkEvent.Closed or LinkEvent.TimedOut or LinkEvent.Refused)) continue;
                _links[i].Dispose();
                _links[i] = network.Connect("server", port, _signIn);
            }
            for (var sentCount = 0; sentCount < messagesPerClient; sentCount++) SendMessage(_links[i], WriteInvalidMessage);
        }
    }

    private void SendMessage(ILink link, Action writeMessage)
    {
        _writer.Clear();
        writeMessage();
        link.Send(0, _writer.WrittenBytes, isReliable: _writer.Length > Protocol.MaxUnreliableBytes || _random.Next(4) > 0);
        SentMessageCount++;
    }

    private void WriteHello()
    {
        _writer.WriteKind(RecordKind.Hello);
        _writer.WriteInt(Protocol.Version);
        _writer.WriteText("1");
        _writer.WriteText("eu");
        _writer.WriteText("Vandal");
        _writer.WriteByte((byte)_signIn.Values.Count);
        foreach (var (field, value) in _signIn.Values)
        {
            _writer.WriteText(field);
            _writer.WriteText(value);
        }
        _writer.WriteLong(GetRandomNumber());
    }

    private void WriteInvalidMessage()
    {
        if (_random.Next(5) == 0)
        {
            for (var remainingBytes = _random.Next(1, 200); remainingBytes > 0; remainingBytes--)
                _writer.WriteByte((byte)_random.Next(256));
            return;
        }
        for (var remainingRecords = _random.Next(1, 4); remainingRecords > 0; remainingRecords--) WriteRandomRecord();
        if (_random.Next(2) == 0) return;
        var damagedMessage = _writer.WrittenBytes.ToArray();
        for (var damagedBytes = _random.Next(1, 4); damagedBytes > 0; damagedBytes--)
            damagedMessage[_random.Next(damagedMessage.Length)] = (byte)_random.Next(256);
        _writer.Clear();
        _writer.Append(
            damagedMessage.AsSpan(0, _random.Next(3) == 0 ? _random.Next(1, damagedMessage.Length + 1) : damagedMessage.Length));
    }

    private void WriteRandomRecord()
    {
        var kind = (RecordKind)_random.Next((int)RecordKind.Hello, (int)RecordKind.AllowTakeover + 2);
        if (kind > RecordKind.AllowTakeover) kind = RecordKind.State;
        // A Bye record ends the connection, so it has to be rare.
        if (kind == RecordKind.Bye && _random.Next(10) > 0) kind = RecordKind.Join;
        _writer.WriteKind(kind);
        switch (kind)
        {
            case RecordKind.SetName: WriteText("Vandal"); break;
            case RecordKind.Join: WriteText("battle"); break;
            case RecordKind.JoinRandom: WriteRandomProperties(); break;
            case RecordKind.Create or RecordKind.JoinOrCreate or RecordKind.JoinRandomOrCreate:
                WriteText("battle");
                _writer.WriteBool(_random.Next(2) == 0);
                _writer.WriteBool(_random.Next(2) == 0);
                _writer.WriteInt(_random.Next(3));
                _writer.WriteBool(_random.Next(2) == 0);
                _writer.WriteKeys(["a", "gmres"]);
                WriteRandomProperties();
                if (kind == RecordKind.JoinRandomOrCreate) WriteRandomProperties();
                break;
            case RecordKind.Write:
                WriteRandomProperties();
                WriteRandomProperties();
                break;
            case RecordKind.Instantiate:
                _writer.WriteInt(GetRandomNumber());
                WriteText("UNITS/Tank");
                for (var i = 0; i < 7; i++) _writer.WriteFloat(_random.Next(10) == 0 ? float.NaN : 1);
                WriteRandomValues();
                break;
            case RecordKind.Call:
                _writer.WriteInt(GetRandomNumber());
                _writer.WriteInt(_random.Next(3));
                WriteText("Count");
                WriteRandomValues();
                break;
            case RecordKind.RequestOwnership or RecordKind.AllowTakeover: _writer.WriteInt(GetRandomNumber()); break;
            case RecordKind.TransferOwnership:
                _writer.WriteInt(GetRandomNumber());
                _writer.WriteInt(_random.Next(14));
                break;
            case RecordKind.Ping: _writer.WriteDouble(GetRandomNumber()); break;
            case RecordKind.State:
                _writer.WriteInt(GetRandomNumber());
                _writer.WriteInt(GetRandomNumber());
                _writer.WriteBytes(new byte[_random.Next(60)]);
                break;
        }
    }

    /// <summary>
    /// Returns a random number that is likely to mean something to the server: a player's or object's number, or an extreme value.
    /// </summary>
    private int GetRandomNumber() => _random.Next(5) switch
    {
        0 => _random.Next(14),
        1 => _random.Next(-1, 2) * int.MaxValue,
        _ => _random.Next(1, 14) * ViewIds.PerPlayer + _random.Next(4),
    };

    private void WriteText(string text) => _writer.WriteText(_random.Next(10) switch
    {
        0 => "",
        1 => new('x', _random.Next(Protocol.MaxTextBytes)),
        2 => "\0\n\uFFFD",
        _ => text,
    });

    private void WriteRandomProperties()
    {
        var properties = new Dictionary<string, Value>();
        for (var count = _random.Next(5); count > 0; count--)
        {
            var key = _random.Next(20) == 0 ? new('k', 40) : $"k{_random.Next(600)}";
            properties[key] = CreateRandomValue();
        }
        _writer.WriteProperties(properties);
    }

    private void WriteRandomValues()
    {
        var values = new Value[_random.Next(4)];
        for (var i = 0; i < values.Length; i++) values[i] = CreateRandomValue();
        _writer.WriteValues(values);
    }

    private Value CreateRandomValue() => _random.Next(5) switch
    {
        0 => GetRandomNumber(),
        1 => double.NaN,
        2 => _random.Next(2) == 0,
        3 => new Vector3(float.NegativeInfinity),
        _ => _random.Next(20) == 0 ? new string('v', Protocol.MaxTextBytes) : "v",
    };
}
