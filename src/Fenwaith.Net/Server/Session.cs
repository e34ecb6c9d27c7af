namespace Fenwaith.Net;

/// <summary>A client as the server knows it.</summary>
internal sealed class Session(int peer, double since)
{
    private const double BytesPerSecond = 128 * 1024, MostBytes = 1024 * 1024;

    /// <summary>What a message costs at least, however short it is.</summary>
    private const int LeastBytes = 64;

    private double _allowance = MostBytes, _spentAt;

    public int Peer => peer;
    public double Since => since;

    /// <summary>Random: whoever names it takes over this client's place.</summary>
    public long Connection { get; set; }
    public long PreviousConnection { get; set; }

    /// <summary>Empty until the client has said hello.</summary>
    public string Version { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>Who signed in; null until that is known.</summary>
    public string? User { get; set; }
    public bool IsHost { get; set; }

    public ServerRoom? Room { get; set; }
    public int Actor { get; set; }

    /// <summary>The highest number of a state that came from here, so that late ones are not taken for states of a newer object.</summary>
    public int NewestState { get; set; }

    /// <summary>What goes out at the end of this step.</summary>
    public WireWriter Sure { get; } = new();
    public WireWriter Loose { get; } = new();

    /// <summary>Whether the client may send so much; a battle needs a hundredth of it.</summary>
    public bool Spend(int bytes, double time)
    {
        _allowance = Math.Min(_allowance + (time - _spentAt) * BytesPerSecond, MostBytes) - Math.Max(bytes, LeastBytes);
        _spentAt = time;
        return _allowance >= 0;
    }
}
