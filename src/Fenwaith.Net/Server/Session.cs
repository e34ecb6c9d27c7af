namespace Fenwaith.Net;

/// <summary>A client as the server knows it.</summary>
internal sealed class Session(int peer, string login, double since)
{
    private const double BytesPerSecond = 1024 * 1024, MostBytes = 4 * BytesPerSecond;

    /// <summary>Who comes from the menu into a battle needs a few names at once, and later no more than one in so many seconds.</summary>
    private const double NamesAtOnce = 20, SecondsPerName = 2;

    // Who is turned out may connect again at once, so a new one has less.
    private double _allowance = MostBytes / 2, _earnedAt = since;
    private double _namedUntil;

    public int Peer => peer;

    /// <summary>The name under which it has come: the line is sealed with that user's secret.</summary>
    public string Login => login;
    public double Since { get; } = since;

    /// <summary>Random: whoever names it takes over this client's place.</summary>
    public long Connection { get; set; }
    public long PreviousConnection { get; set; }

    /// <summary>Empty until the client has said hello.</summary>
    public string Version { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>It changes its name all the time, so no list would ever have it as it is called.</summary>
    public bool IsRestless => _namedUntil > _earnedAt + NamesAtOnce * SecondsPerName;

    /// <summary>Others in its room get to know it under a name, whether it comes with it or takes a new one there.</summary>
    public void Introduce() => _namedUntil = Math.Max(_namedUntil, _earnedAt) + SecondsPerName;

    /// <summary>Who signed in; null until that is known.</summary>
    public string? User { get; set; }
    public bool IsHost => SignIn.IsHost(login);

    public ServerRoom? Room { get; set; }
    public int Actor { get; set; }

    /// <summary>When it last said anything. A game that runs does so each second.</summary>
    public double HeardAt => _earnedAt;

    /// <summary>In a war of clans, once that is known: 1 or 2.</summary>
    public int Side { get; set; }

    /// <summary>When it came into its room.</summary>
    public double EnteredAt { get; set; }

    /// <summary>
    /// When it has last called everybody in the menu. It begins as if that were now, or somebody would come anew for each call.
    /// </summary>
    public double CalledAt { get; set; } = since;

    /// <summary>It has called everybody in the menu, and its turn has not come yet.</summary>
    public bool IsWaitingToCall { get; set; }

    /// <summary>The objects that it has asked for since they last changed hands.</summary>
    public HashSet<int> Wishes { get; } = [];

    /// <summary>The highest number of a state that came from here, so that late ones are not taken for states of a newer object.</summary>
    public int NewestState { get; set; }

    /// <summary>What goes out at the end of this step.</summary>
    public WireWriter Sure { get; } = new();
    public WireWriter Loose { get; } = new();

    /// <summary>It has cost more than a client may. Who brings eleven bots into a full room needs a fifth of it.</summary>
    public bool IsTooDear => _allowance < 0;

    public void Earn(double time)
    {
        _allowance = Math.Min(_allowance + (time - _earnedAt) * BytesPerSecond, MostBytes);
        _earnedAt = time;
    }

    /// <summary>Pays for what it makes the server read, look through and send.</summary>
    public void Pay(int bytes) => _allowance -= bytes;
}
