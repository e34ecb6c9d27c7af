namespace Fenwaith.Net;

/// <summary>Disconnects players who have signed in on another device, changed their password or been banned.</summary>
internal sealed class RevokedLogins(Transport transport, ConnectedClients clients, IAccounts accounts, ServerLog log)
{
    private const double CheckIntervalSeconds = 2;

    private Task<IReadOnlySet<string>>? _check;
    private double _nextCheckTime;

    public void KickPlayers()
    {
        if (_check is { IsCompleted: true } completedCheck)
        {
            _check = null;
            KickPlayers(completedCheck);
        }
        if (_check != null || transport.Now < _nextCheckTime) return;
        _nextCheckTime = transport.Now + CheckIntervalSeconds;
        _check = FindRevokedLogins();

        // An async method, so that an exception always ends up in the task, even if it is thrown synchronously.
        async Task<IReadOnlySet<string>> FindRevokedLogins() => await accounts.GetRevokedLogins();
    }

    private void KickPlayers(Task<IReadOnlySet<string>> completedCheck)
    {
        if (completedCheck.IsFaulted)
        {
            log.Write(clientNumber: null, ServerLog.AccountLoadError, completedCheck.Exception.GetBaseException().Message);
            return;
        }
        var revokedLogins = completedCheck.Result;
        if (revokedLogins.Count == 0) return;
        var revokedSessions = clients.All.Where(session => revokedLogins.Contains(session.Login)).ToArray();
        foreach (var session in revokedSessions) clients.Reject(session, ConnectionError.SignInRefused);
    }
}
