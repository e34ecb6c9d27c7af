using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lets players sign in with third-party accounts. The player signs in to the third-party service in a browser, and the server asks the
/// service for confirmation. Once a third-party account is linked, it gives access to the player's own account on any machine.
/// </summary>
public sealed partial class BackEndManager
{
    private BrowserVisit? _visit;
    private ServiceAccount? _pendingAccount;

    /// <summary>Whether the player has accepted the game's offer to link a third-party account since the game was started.</summary>
    public static bool IsAutomaticLinkToSocial { get; private set; }

    /// <summary>Maximum time that the player has to sign in with the browser.</summary>
    public TimeSpan BrowserTimeout { get; set; } = TimeSpan.FromMinutes(5);

    /// <summary>
    /// Asks the player to sign in to a third-party service with the browser. Continues when the service has confirmed this.
    /// </summary>
    public void LoginToSocial(SocialId kind, Action<SocialLink> then)
    {
        var account = new ServiceAccount(kind);
        var window = WindowManager.ShowWindowSystemMessage();
        window?.ShowLabelConnectingToSocial();
        account.SignIn((isSignedIn, reason) =>
        {
            window?.HideLabelConnectingToSocial();
            if (isSignedIn) then(account.Link);
            else WindowManager.ShowWindowSystemMessage()?.SetLabelGplusInactive(reason);
        });
    }

    /// <summary>
    /// Lets the player sign in to a third-party service. Then links the service to their account, or opens the account that it's linked to.
    /// </summary>
    public void LoginToSocial(SocialId kind) => LoginToSocial(kind, LoginToBackEndSocial);

    public void LoginToGoogle() => LoginToSocial(SocialId.GooglePlay);
    public void LoginToIOS() => LoginToSocial(SocialId.GameCenter);

    /// <summary>Signs in with a password instead of a third-party account.</summary>
    public void LogInEditor() => LoginWithPassword();

    /// <param name="done">
    /// Called with the result and, if the sign-in failed, with a reason to show to the player. Not called if the player has cancelled it.
    /// </param>
    public void SignInWithBrowser(ServiceAccount account, Action<bool, string> done)
    {
        CancelSignIn();
        _pendingAccount = account;
        StartRequest(Scripts.GetService, new() { { "acty", (int)account.Kind } }, reply =>
        {
            if (_pendingAccount != account) return;
            if (reply.Split(' ') is [var page, var client] && Uri.TryCreate(page, UriKind.Absolute, out var service))
                Begin(WaitForBrowserSignIn(account, service, client, Tell));
            else Tell(isSignedIn: false, SystemMessages.ServiceUnavailable);
        }, () => Tell(isSignedIn: false, SystemMessages.ServiceUnavailable));

        void Tell(bool isSignedIn, string reason)
        {
            if (_pendingAccount == account) done(isSignedIn, reason);
        }
    }

    /// <summary>Stops waiting for the player to sign in with the browser.</summary>
    public void CancelSignIn()
    {
        _pendingAccount = null;
        _visit?.Dispose();
    }

    private IEnumerator<Wait> WaitForBrowserSignIn(
        ServiceAccount account, Uri service, string client, Action<bool, string> done)
    {
        var (secret, server) = (SignInSecret.Draw(), GameServer.VerifiedName);
        var place = SignInSecret.GetReturnPath(server, (int)account.Kind);
        var visit = _visit = new(place, secret.Password, Words.BackToGame, BrowserTimeout);
        if (!App.OpenLink(secret.GetSignInPage(service, client, visit.Address, server).AbsoluteUri))
        {
            visit.Dispose();
            done(false, SystemMessages.NoBrowser);
            yield break;
        }
        yield return Wait.For(visit);
        if (visit.Code == "")
        {
            done(false, visit.Error == BrowserVisit.TimedOut ? SystemMessages.BrowserTimedOut : SystemMessages.NotConfirmed);
            yield break;
        }
        StartRequest(Scripts.ConfirmService, new()
        {
            { "acty", (int)account.Kind }, { "sid", SocialLink.EncodeId(account.Kind, secret.Text) },
            { "code", visit.Code }, { "secret", secret.Text }, { "port", visit.Port }, { "server", server },
        }, reply =>
        {
            var isKnown = reply.StartsWith(Answers.True, StringComparison.Ordinal);
            if (isKnown)
            {
                account.UserId = secret.Text;
                account.UserName = reply[Answers.True.Length..].Trim();
            }
            done(isKnown, SystemMessages.NotConfirmed);
        }, () => done(false, SystemMessages.ServiceUnavailable));
    }

    /// <summary>
    /// Links a third-party service to the current account. If nobody is signed in, opens the account that the service is linked to.
    /// </summary>
    public void LoginToBackEndSocial(SocialLink link)
    {
        if (!State.CanSend(SentData.Change) || ServerLogin.Secret == null) LogInWithSocial(link);
        else MigrateToSocial(link);
    }

    /// <summary>
    /// Links a third-party service to the current account. If it's already linked to another account, offers to switch to that one.
    /// </summary>
    public void MigrateToSocial(SocialLink link)
    {
        PostMigrateToSocial(link, owner => WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialOwnerFound(owner, GoThere));

        void GoThere() => AccountPanelController.Leave(() => LogInWithSocial(link));
    }

    /// <summary>
    /// Links a third-party service after the player has accepted the game's offer. Does this only once until the game restarts.
    /// </summary>
    public void LinkToSocialAutomatic(SocialLink link)
    {
        if (IsAutomaticLinkToSocial) return;
        IsAutomaticLinkToSocial = true;
        MigrateToSocialAutomatic(link);
    }

    /// <summary>Links a third-party service, unless it's linked to another account. Never offers to switch accounts.</summary>
    public void MigrateToSocialAutomatic(SocialLink link) =>
        PostMigrateToSocial(link, static _ => WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialAlreadyConnected());

    /// <param name="taken">
    /// Called if the service is already linked to another account, with the name of that account's player.
    /// </param>
    private void PostMigrateToSocial(SocialLink link, Action<string> taken)
    {
        PostParams form = new() { { "acty", (int)link.Kind }, { "goog", link.Id }, { "sNick", link.Name } };
        StartRequest(Scripts.MigrateToGoogle, form, reply =>
        {
            if (reply != Answers.Ok)
            {
                taken(reply[(reply.IndexOf(' ', StringComparison.Ordinal) + 1)..]);
                return;
            }
            link.Store();
            BackupAccount();
            WindowManager.ShowWindowSystemMessage()?.ShowLabelConnectedToSocial();
        }, static () => WindowManager.ShowWindowSystemMessage()?.ShowLabelNotConnectedToSocial());
    }

    /// <summary>Signs in to the account that a third-party service is linked to.</summary>
    public void LogInWithSocial(SocialLink link)
    {
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        StartRequest(Scripts.LogIn, new() { { "ni", "" }, { "acty", (int)link.Kind }, { "sid", link.Id } }, reply =>
        {
            if (Login.Read(reply) is { } login) SwitchAccount(login with { ServiceLink = link });
            else if (reply == Answers.NoSuchSocialId)
                CancelSwitch(() =>
                    WindowManager.ShowWindowSystemMessage()?.SetLabelNotGoogleAccount(() => LoginToBackEndSocial(link)));
            else if (reply == Answers.Banned)
                CancelSwitch(static () =>
                    WindowManager.ShowWindowSystemMessage()?.SetLabelGplusInactive(SystemMessages.IsBanned.Title));
            else if (reply == Answers.VersionTooOld)
                CancelSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else HandleNoConnection();
        }, HandleNoConnection);
    }
}
