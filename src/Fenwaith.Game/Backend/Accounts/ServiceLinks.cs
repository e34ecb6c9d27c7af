namespace Fenwaith.Game;

/// <summary>
/// Links the player's account to external ones, such as those on social networks. The player can then sign in with
/// these on any machine.
/// </summary>
internal sealed class ServiceLinks(
    ServerRequests requests, ServerSession session, ProfileUploads profiles, AccountActions accounts, BrowserSignIn browser,
    UserSettings profile, Func<MenuMessageWindow?> openWindow)
{
    // The player wants to link an external account

    /// <summary>Lets the player sign in to an external service, and links the account there. Asks them first if it replaces another one.</summary>
    public void LinkOrReplace(SocialId service)
    {
        if (profile.ServiceLink.Exists) openWindow()?.Show(SystemMessages.SocialReplacement, onYes: () => SignInAndLink(service));
        else SignInAndLink(service);
    }

    public void SignInAndLink(SocialId service) => SignInToService(service, LinkOrOpenAccount);

    /// <summary>Links an external account to the player's. If the player has none, opens the linked one.</summary>
    public void LinkOrOpenAccount(LinkedAccount link)
    {
        if (session.HasAccount) Link(link, canSwitchAccount: true);
        else OpenLinkedAccount(link);
    }

    // The player accepts the game's offer to link an external account

    public void AcceptOffer(SocialId service) => SignInToService(service, LinkAsOffered);

    /// <summary>Links an external account that the game has offered to link. Does this once until the game restarts.</summary>
    public void LinkAsOffered(LinkedAccount link)
    {
        if (session.HasAcceptedLinkOffer) return;
        session.HasAcceptedLinkOffer = true;
        Link(link, canSwitchAccount: false);
    }

    // The player wants to use the account to which an external one is linked

    public void SignInWith(SocialId service) => SignInToService(service, OpenLinkedAccount);

    private void OpenLinkedAccount(LinkedAccount link) => accounts.SignInWithService(link, refusal =>
    {
        if (refusal == SwitchRefusal.NoSuchAccount)
            openWindow()?.Show(SystemMessages.NoSuchAccount, onYes: () => LinkOrOpenAccount(link));
        else ShowSignInFailed(SystemMessages.IsBanned.Title); // the only other reason, because there is no password
    });

    // Steps that all of these share

    /// <summary>Asks the player to sign in to an external service with the browser, and waits for the confirmation.</summary>
    public void SignInToService(SocialId service, Action<LinkedAccount> onSignedIn)
    {
        var account = new ServiceAccount(service);
        var waitingMessage = SystemMessages.SocialConnecting;
        var window = openWindow();
        window?.Show(waitingMessage, onNo: browser.Cancel);
        browser.Start(account, result =>
        {
            window?.HideIfLatest(waitingMessage);
            if (result.IsSignedIn) onSignedIn(account.LinkedAccount);
            else ShowSignInFailed(result.Error);
        });
    }

    private void ShowSignInFailed(string reason) => openWindow()?.Show(SystemMessages.SignInFailed, values: reason);

    /// <summary>Links an external account to the player's, and tells them how that has ended.</summary>
    /// <param name="canSwitchAccount">Whether to offer the player the account to which the external one is already linked.</param>
    public void Link(LinkedAccount link, bool canSwitchAccount)
    {
        RequestForm form = new()
        {
            { AccountFields.ServiceKind, (int)link.Kind },
            { AccountFields.LinkedId, link.Id },
            { AccountFields.ServiceUserName, link.Name },
        };
        requests.Send(Endpoints.LinkServiceAccount, form, HandleReply, onFailure: () => Show(SystemMessages.SocialConnectionFailed));

        void HandleReply(string reply)
        {
            if (reply == Replies.Ok)
            {
                profile.ServiceLink.Store(link);
                profiles.Backup();
                Show(SystemMessages.SocialAccountConnected);
                return;
            }
            var ownerNick = reply.Split(' ', 2)[^1]; // the reply is "FALSE" and the name of the player who has linked the account
            if (canSwitchAccount) OfferOwner(link, ownerNick);
            else Show(SystemMessages.SocialAccountTaken);
        }
    }

    private void Show(SystemMessage message) => openWindow()?.Show(message);

    private void OfferOwner(LinkedAccount link, string ownerNick) => openWindow()?.Show(
        SystemMessages.SocialOwnerFound, onYes: () => accounts.PrepareSwitch(() => OpenLinkedAccount(link)),
        values: PlayerName.EscapeMarkup(ownerNick));
}
