using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Lets players sign in with third-party accounts. The player signs in to the third-party service in a browser, and the server asks the
/// service for confirmation. Once a third-party account is linked, it gives access to the player's own account on any machine.
/// </summary>
public sealed partial class BackEndManager
{
    private BrowserRedirectListener? _redirectListener;
    private ServiceAccount? _pendingAccount;

    /// <summary>Whether the player has accepted the game's offer to link a third-party account since the game was started.</summary>
    public static bool IsAutomaticLinkToSocial { get; private set; }

    /// <summary>Maximum time that the player has to sign in with the browser.</summary>
    public TimeSpan BrowserTimeout { get; set; } = TimeSpan.FromMinutes(5);

    /// <summary>
    /// Asks the player to sign in to a third-party service with the browser. Continues when the service has confirmed this.
    /// </summary>
    public void LoginToSocial(SocialId kind, Action<LinkedAccount> onSignedIn)
    {
        var account = new ServiceAccount(kind);
        var window = WindowManager.ShowWindowSystemMessage();
        window?.ShowLabelConnectingToSocial();
        account.SignIn((isSignedIn, reason) =>
        {
            window?.HideLabelConnectingToSocial();
            if (isSignedIn) onSignedIn(account.LinkedAccount);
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

    /// <param name="onFinished">
    /// Called with the result and, if the sign-in failed, with a reason to show to the player. Not called if the player has cancelled it.
    /// </param>
    public void SignInWithBrowser(ServiceAccount account, Action<bool, string> onFinished)
    {
        CancelSignIn();
        _pendingAccount = account;
        StartRequest(Endpoints.GetService, new() { { "acty", (int)account.Kind } }, reply =>
        {
            if (_pendingAccount != account) return;
            if (reply.Split(' ') is [var pageAddress, var clientId] && Uri.TryCreate(pageAddress, UriKind.Absolute, out var servicePage))
                Begin(WaitForBrowserSignIn(account, servicePage, clientId, FinishSignIn));
            else FinishSignIn(isSignedIn: false, SystemMessages.ServiceUnavailable);
        }, () => FinishSignIn(isSignedIn: false, SystemMessages.ServiceUnavailable));

        void FinishSignIn(bool isSignedIn, string reason)
        {
            if (_pendingAccount == account) onFinished(isSignedIn, reason);
        }
    }

    /// <summary>Stops waiting for the player to sign in with the browser.</summary>
    public void CancelSignIn()
    {
        _pendingAccount = null;
        _redirectListener?.Dispose();
    }

    private IEnumerator<Wait> WaitForBrowserSignIn(
        ServiceAccount account, Uri servicePage, string clientId, Action<bool, string> onFinished)
    {
        var (secret, serverName) = (SignInSecret.Generate(), GameServer.VerifiedName);
        var returnPath = SignInSecret.GetRedirectPath(serverName, (int)account.Kind);
        var redirectListener = _redirectListener = new(returnPath, secret.OAuthState, UiText.BackToGame, BrowserTimeout);
        if (!App.OpenLink(secret.GetSignInPage(servicePage, clientId, redirectListener.Address, serverName).AbsoluteUri))
        {
            redirectListener.Dispose();
            onFinished(false, SystemMessages.NoBrowser);
            yield break;
        }
        yield return Wait.ForOperation(redirectListener);
        if (redirectListener.Code == "")
        {
            var hasTimedOut = redirectListener.Error == BrowserRedirectListener.TimeoutError;
            onFinished(false, hasTimedOut ? SystemMessages.BrowserTimedOut : SystemMessages.SignInNotConfirmed);
            yield break;
        }
        StartRequest(Endpoints.ConfirmService, new()
        {
            { "acty", (int)account.Kind }, { "sid", LinkedAccount.EncodeAccountId(account.Kind, secret.Text) },
            { "code", redirectListener.Code }, { "secret", secret.Text }, { "port", redirectListener.Port }, { "server", serverName },
        }, reply =>
        {
            var isConfirmed = reply.StartsWith(Replies.True, StringComparison.Ordinal);
            if (isConfirmed)
            {
                account.UserId = secret.Text;
                account.UserName = reply[Replies.True.Length..].Trim();
            }
            onFinished(isConfirmed, SystemMessages.SignInNotConfirmed);
        }, () => onFinished(false, SystemMessages.ServiceUnavailable));
    }

    /// <summary>
    /// Links a third-party service to the current account. If nobody is signed in, opens the account that the service is linked to.
    /// </summary>
    public void LoginToBackEndSocial(LinkedAccount link)
    {
        if (!State.CanSend(UploadKind.SingleChange) || ServerLogin.Secret == null) LogInWithSocial(link);
        else MigrateToSocial(link);
    }

    /// <summary>
    /// Links a third-party service to the current account. If it's already linked to another account, offers to switch to that one.
    /// </summary>
    public void MigrateToSocial(LinkedAccount link)
    {
        PostMigrateToSocial(link, owner => WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialOwnerFound(owner, SwitchToOwner));

        void SwitchToOwner() => AccountPanelController.SwitchAccount(() => LogInWithSocial(link));
    }

    /// <summary>
    /// Links a third-party service after the player has accepted the game's offer. Does this only once until the game restarts.
    /// </summary>
    public void LinkToSocialAutomatic(LinkedAccount link)
    {
        if (IsAutomaticLinkToSocial) return;
        IsAutomaticLinkToSocial = true;
        MigrateToSocialAutomatic(link);
    }

    /// <summary>Links a third-party service, unless it's linked to another account. Never offers to switch accounts.</summary>
    public void MigrateToSocialAutomatic(LinkedAccount link) =>
        PostMigrateToSocial(link, static _ => WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialAlreadyConnected());

    /// <param name="onAlreadyLinked">
    /// Called if the service is already linked to another account, with the name of that account's player.
    /// </param>
    private void PostMigrateToSocial(LinkedAccount link, Action<string> onAlreadyLinked)
    {
        PostParams form = new() { { "acty", (int)link.Kind }, { "goog", link.Id }, { "sNick", link.Name } };
        StartRequest(Endpoints.MigrateToGoogle, form, reply =>
        {
            if (reply != Replies.Ok)
            {
                onAlreadyLinked(reply[(reply.IndexOf(' ', StringComparison.Ordinal) + 1)..]);
                return;
            }
            link.Store();
            BackupAccount();
            WindowManager.ShowWindowSystemMessage()?.ShowLabelConnectedToSocial();
        }, static () => WindowManager.ShowWindowSystemMessage()?.ShowLabelNotConnectedToSocial());
    }

    /// <summary>Signs in to the account that a third-party service is linked to.</summary>
    public void LogInWithSocial(LinkedAccount link)
    {
        if (!CanChangeUser()) return;
        IsChangeUser = true;
        StartRequest(Endpoints.LogIn, new() { { "ni", "" }, { "acty", (int)link.Kind }, { "sid", link.Id } }, reply =>
        {
            if (Login.Read(reply) is { } login) SwitchAccount(login with { ServiceLink = link });
            else if (reply == Replies.NoSuchSocialId)
                CancelAccountSwitch(() =>
                    WindowManager.ShowWindowSystemMessage()?.SetLabelNotGoogleAccount(() => LoginToBackEndSocial(link)));
            else if (reply == Replies.Banned)
                CancelAccountSwitch(static () =>
                    WindowManager.ShowWindowSystemMessage()?.SetLabelGplusInactive(SystemMessages.IsBanned.Title));
            else if (reply == Replies.VersionTooOld)
                CancelAccountSwitch(static () => WindowManager.ShowWindowSystemMessage()?.SetLabelOutDateVersion());
            else HandleNoConnection();
        }, HandleNoConnection);
    }
}
