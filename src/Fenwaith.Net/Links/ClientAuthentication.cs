namespace Fenwaith.Net;

/// <summary>Checks in the background whether clients know the secrets of their logins, because looking up a secret takes time.</summary>
internal sealed class ClientAuthentication
{
    private const int MaxLookups = 512, MaxLookupsPerNetwork = 256;

    private const string HostKeySubject = "host key";

    /// <summary>The lookups in progress.</summary>
    /// <remarks>Each network has a few slots, chosen by port, so that it can't lock everybody else out.</remarks>
    private readonly HashSet<(IPAddress Network, int Slot)> _activeLookups = [];

    /// <summary>Limits attempts to guess the key of bot hosts.</summary>
    /// <remarks>Players' secrets can't be guessed, so they don't need a limit.</remarks>
    public GuessLimiter GuessLimiter { get; set; } = new(TimeProvider.System);

    /// <summary>Looks up the secret of a login; see <see cref="ILink.FindSecret"/>.</summary>
    /// <remarks>By default, anybody gets in.</remarks>
    public Func<string, ValueTask<byte[]?>> FindSecret { get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    /// <summary>Checks the hello of a client, unless too many checks are in progress.</summary>
    /// <param name="onChecked">Receives the secret, or null if the client doesn't know it. Called on any thread.</param>
    public void BeginCheck(IPEndPoint sender, byte[] helloContent, Action<byte[]?> onChecked)
    {
        var slot = (GuessLimiter.GetNetwork(sender.Address), sender.Port % MaxLookupsPerNetwork);
        lock (_activeLookups)
        {
            if (_activeLookups.Count == MaxLookups || !_activeLookups.Add(slot)) return;
        }
        Task.Run(async () =>
        {
            try
            {
                onChecked(await FindProvenSecret(sender.Address, helloContent));
            }
            finally
            {
                lock (_activeLookups) _activeLookups.Remove(slot);
            }
        });
    }

    /// <returns>The secret of the client's login; null if the client doesn't know it, or has to wait until it may guess again.</returns>
    private async Task<byte[]?> FindProvenSecret(IPAddress address, byte[] helloContent)
    {
        var login = Encoding.UTF8.GetString(new Hello(helloContent).Login);
        var isHost = SignIn.IsBotHost(login);
        if (isHost && !GuessLimiter.TryStartAttempt(HostKeySubject, address)) return null;
        var secret = await FindSecret(login);
        if (secret == null || !new Hello(helloContent).HasValidCode(secret)) return null;
        if (isHost) GuessLimiter.Reset(HostKeySubject, address);
        return secret;
    }
}
