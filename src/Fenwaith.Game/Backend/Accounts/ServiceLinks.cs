using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Links third-party accounts to the player's own account. Once linked, a third-party account gives access to the player's account on any
/// machine.
/// </summary>
internal sealed class ServiceLinks(
    ServerRequests requests, ServerSession session, ProfileSync profiles, AccountActions accounts, BrowserSignIn browser,
    UserSettings profile)
{
    /// <summary>
    /// Asks the player to sign in to a third-party service with the browser. Continues when the service has confirmed this.
    /// </summary>
    public void AskForSignIn(SocialId kind, Action<LinkedAccount> onSignedIn)
    {
        var account = new ServiceAccount(kind);
        var window = WindowManager.ShowWindowSystemMessage();
        window?.ShowLabelConnectingToSocial();
        browser.Start(account, (isSignedIn, reason) =>
        {
            window?.HideIfLatest(SystemMessages.SocialConnecting);
            if (isSignedIn) onSignedIn(account.LinkedAccount);
            else WindowManager.ShowWindowSystemMessage()?.SetLabelGplusInactive(reason);
        });
    }

    /// <summary>Asks the player to sign in to a third-party service, and links it to their account.</summary>
    public void SignInAndLink(SocialId kind) => AskForSignIn(kind, LinkOrOpen);

    /// <summary>
    /// Like <see cref="SignInAndLink"/>, but the player first has to confirm replacing the service that is already linked, if any.
    /// </summary>
    public void LinkOrReplace(SocialId kind)
    {
        if (profile.ServiceLink.Exists) WindowManager.ShowWindowSystemMessage()?.ShowLabelSocialReplace(() => SignInAndLink(kind));
        else SignInAndLink(kind);
    }

    /// <summary>
    /// Links a third-party service to the current account. If nobody is signed in, opens the account that the service is linked to.
    /// </summary>
    public void LinkOrOpen(LinkedAccount link)
    {
        if (session.HasAccount) Link(link, canSwitchAccount: true);
        else OpenLinkedAccount(link);
    }

    /// <summary>Asks the player to sign in to the third-party service that the game has offered to link.</summary>
    public void SignInAsOffered(SocialId kind) => AskForSignIn(kind, AcceptOffer);

    /// <summary>
    /// Links a third-party service after the player has accepted the game's offer. Does this only once until the game restarts.
    /// </summary>
    public void AcceptOffer(LinkedAccount link)
    {
        if (session.HasAcceptedLinkOffer) return;
        session.HasAcceptedLinkOffer = true;
        Link(link, canSwitchAccount: false);
    }

    /// <summary>Links a third-party service to the current account, and tells the player how that has ended.</summary>
    /// <param name="canSwitchAccount">
    /// If the service is already linked to another account, whether to offer the player to switch to that one.
    /// </param>
    public void Link(LinkedAccount link, bool canSwitchAccount) => requests.Start(
        Endpoints.MigrateToGoogle, new() { { "acty", (int)link.Kind }, { "goog", link.Id }, { "sNick", link.Name } }, reply =>
        {
            var window = WindowManager.ShowWindowSystemMessage();
            if (reply == Replies.Ok)
            {
                profile.ServiceLink.Store(link);
                profiles.Backup();
                window?.ShowLabelConnectedToSocial();
            }
            else if (canSwitchAccount)
            {
                var owner = reply[(reply.IndexOf(' ', StringComparison.Ordinal) + 1)..];
                window?.ShowLabelSocialOwnerFound(owner, () => accounts.Leave(() => OpenLinkedAccount(link)));
            }
            else window?.ShowLabelSocialAlreadyConnected();
        }, static () => WindowManager.ShowWindowSystemMessage()?.ShowLabelNotConnectedToSocial());

    /// <summary>Signs in to the account that a third-party service is linked to.</summary>
    public void OpenLinkedAccount(LinkedAccount link) =>
        accounts.SignInWithService(link, refusal =>
        {
            var window = WindowManager.ShowWindowSystemMessage();
            if (refusal == SwitchRefusal.NoSuchAccount) window?.SetLabelNotGoogleAccount(() => LinkOrOpen(link));
            else window?.SetLabelGplusInactive(SystemMessages.IsBanned.Title);
        });
}
