namespace Fenwaith.Net;

public sealed record ServerSettings
{
    public required IAccounts Accounts { get; init; }

    /// <summary>What hosts of computer players sign in with; without one there are none.</summary>
    public string HostKey { get; init; } = "";

    public Action<string> Log { get; init; } = static _ => { };
}
