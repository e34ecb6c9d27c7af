namespace Fenwaith.Net;

/// <summary>Connects to the servers of all allowed regions at the same time, and picks the first one that answers.</summary>
internal sealed class ConnectionAttempts(INet network)
{
    private readonly List<(RegionServer Server, ILink Link)> _attempts = [];

    public bool HaveAllFailed => _attempts.Count == 0;

    /// <summary>Why no server could be reached so far. If one of them has rejected the sign-in, that is the reason.</summary>
    public ConnectionError Error { get; private set; }

    public void Begin(ConnectSettings settings)
    {
        Error = ConnectionError.ExceptionOnConnect;
        foreach (var server in settings.Servers.DistinctBy(static server => (server.Address, server.Port)))
            _attempts.Add((server, network.Connect(server.Address, server.Port, settings.SignIn)));
    }

    /// <summary>Returns the first server that has answered, and cancels the other attempts; null if none has answered yet.</summary>
    public (RegionServer Server, ILink Link)? TakeFirst()
    {
        for (var i = _attempts.Count - 1; i >= 0; i--)
        {
            var attempt = _attempts[i];
            var linkEvent = attempt.Link.TakeEvent(out _, out _);
            if (linkEvent == LinkEvent.None) continue;
            _attempts.RemoveAt(i);
            if (linkEvent == LinkEvent.Opened)
            {
                Cancel();
                return attempt;
            }
            if (linkEvent == LinkEvent.WrongSecret) Error = ConnectionError.SignInRefused;
            attempt.Link.Dispose();
        }
        return null;
    }

    public void Cancel()
    {
        foreach (var (_, link) in _attempts) link.Dispose();
        _attempts.Clear();
    }
}
