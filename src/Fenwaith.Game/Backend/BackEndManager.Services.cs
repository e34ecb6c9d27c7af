using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Accounts of other services. The player signs in there with his browser, and the server asks the service who he is.</summary>
public sealed partial class BackEndManager
{
    private static readonly TimeSpan _patienceWithBrowser = TimeSpan.FromMinutes(5);

    private BrowserVisit? _visit;

    public void SignInByBrowser(ServiceAccount account, Action<bool, string> done)
    {
        CancelSignIn();
        Ask(Scripts.GetService, new() { { "acty", (int)account.Kind } }, reply =>
        {
            if (reply.Split(' ') is [var page, var client] && Uri.TryCreate(page, UriKind.Absolute, out var service)) Begin(Visit(account, service, client, done));
            else done(false, SystemMessages.CheckConnection.Title);
        }, () => done(false, SystemMessages.CheckConnection.Title));
    }

    /// <summary>The player doesn't want to wait for his browser any more.</summary>
    public void CancelSignIn() => _visit?.Dispose();

    private IEnumerator<Wait> Visit(ServiceAccount account, Uri service, string client, Action<bool, string> done)
    {
        var (secret, server) = (SignInSecret.Draw(), GameServer.ProvedName);
        var visit = _visit = new(SignInSecret.Place(server, (int)account.Kind), secret.Password, Words.BackToGame, _patienceWithBrowser);
        if (!App.OpenLink(secret.Page(service, client, visit.Address, server).AbsoluteUri)) visit.Dispose(); // no browser
        yield return Wait.For(visit);
        if (visit.Code == "")
        {
            done(false, visit.Error);
            yield break;
        }
        Ask(Scripts.ConfirmService, new()
        {
            { "acty", (int)account.Kind }, { "sid", account.IdOf(secret.Text) }, { "code", visit.Code }, { "secret", secret.Text }, { "port", visit.Port }, { "server", server },
        }, reply =>
        {
            var isKnown = reply.StartsWith(Answers.True, StringComparison.Ordinal);
            if (isKnown) (account.UserId, account.UserName) = (secret.Text, reply[Answers.True.Length..].Trim());
            done(isKnown, reply);
        }, () => done(false, SystemMessages.CheckConnection.Title));
    }
}
