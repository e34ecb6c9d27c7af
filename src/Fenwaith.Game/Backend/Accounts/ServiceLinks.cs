using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Links third-party accounts to the player's own account. They then give access to it on any machine.</summary>
internal sealed class ServiceLinks(
    ServerRequests requests, ServerSession session, ProfileUploads profiles, AccountActions accounts, BrowserSignIn browser,
    UserSettings profile, Func<WindowsSystemMessagesuUI?> openWindow)
{
    /// <summary>Asks the player to sign in to a third-party service with the browser, and waits for the confirmation.</summary>
    public void AskForSignIn(SocialId kind, Action<LinkedAccount> onSignedIn)
    {
        var account = new ServiceAccount(kind);
        var window = openWindow();
        window?.ShowLabelConnectingToSocial();
        browser.Start(account, result =>
        {
            window?.HideIfLatest(SystemMessages.SocialConnecting);
            if (result.IsSignedIn) onSignedIn(account.LinkedAccount);
            else openWindow()?.SetLabelGplusInactive(result.Error);
        });
    }

    public void SignInAndLink(SocialId kind) => AskForSignIn(kind, LinkOrOpen);

    /// <summary>Like <see cref="SignInAndLink"/>, but asks first if that replaces a service that is already linked.</summary>
    public void LinkOrReplace(SocialId kind)
    {
        if (profile.ServiceLink.Exists) openWindow()?.ShowLabelSocialReplace(() => SignInAndLink(kind));
        else SignInAndLink(kind);
    }

    /// <summary>Links a third-party service to the current account, or signs in to the account that it's linked to.</summary>
    public void LinkOrOpen(LinkedAccount link)
    {
        if (session.HasAccount) Link(link, canSwitchAccount: true);
        else OpenLinkedAccount(link);
    }

    /// <summary>Asks the player to sign in to the third-party service that the game has offered to link.</summary>
    public void SignInAsOffered(SocialId kind) => AskForSignIn(kind, AcceptOffer);

    /// <summary>Links a third-party service that the game has offered to link. Does this once until the game restarts.</summary>
    public void AcceptOffer(LinkedAccount link)
    {
        if (session.HasAcceptedLinkOffer) return;
        session.HasAcceptedLinkOffer = true;
        Link(link, canSwitchAccount: false);
    }

    /// <summary>Links a third-party service to the current account, and tells the player how that has ended.</summary>
    /// <param name="canSwitchAccount">Whether to offer the player the account that the service is already linked to, if any.</param>
    public void Link(LinkedAccount link, bool canSwitchAccount) => requests.Send(
        Endpoints.MigrateToGoogle, new() { { "acty", (int)link.Kind }, { "goog", link.Id }, { "sNick", link.Name } },
        onFailure: () => openWindow()?.ShowLabelNotConnectedToSocial(),
        onReply: reply =>
        {
            if (reply == Replies.Ok)
            {
                profile.ServiceLink.Store(link);
                profiles.Backup();
                openWindow()?.ShowLabelConnectedToSocial();
            }
            else if (canSwitchAccount)
            {
                var owner = reply[(reply.IndexOf(' ', StringComparison.Ordinal) + 1)..]; // the reply is "FALSE" and the owner's name
                openWindow()?.ShowLabelSocialOwnerFound(owner, () => accounts.Leave(() => OpenLinkedAccount(link)));
            }
            else openWindow()?.ShowLabelSocialAlreadyConnected();
        });

    public void OpenLinkedAccount(LinkedAccount link) =>
        accounts.SignInWithService(link, refusal =>
        {
            if (refusal == SwitchRefusal.NoSuchAccount) openWindow()?.SetLabelNotGoogleAccount(() => LinkOrOpen(link));
            else openWindow()?.SetLabelGplusInactive(SystemMessages.IsBanned.Title);
        });
}
