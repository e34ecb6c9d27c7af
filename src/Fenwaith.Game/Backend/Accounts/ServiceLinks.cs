namespace Fenwaith.Game;

/// <summary>Links third-party accounts to the player's own account. They then give access to it on any machine.</summary>
/// <remarks>
/// The player first signs in to the third-party service with the browser. If its account is already linked to another account of the game,
/// the player can switch to that one.
/// </remarks>
internal sealed class ServiceLinks(
    ServerRequests requests, ServerSession session, ProfileUploads profiles, AccountActions accounts, BrowserSignIn browser,
    UserSettings profile, Func<WindowsSystemMessagesuUI?> openWindow)
{
    /// <summary>Asks the player to sign in to a third-party service with the browser, and waits for the confirmation.</summary>
    public void AskForSignIn(SocialId kind, Action<LinkedAccount> onSignedIn)
    {
        var account = new ServiceAccount(kind);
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

    private void Show(SystemMessage message) => openWindow()?.Show(message);
    private void ShowSignInFailed(string reason) => openWindow()?.Show(SystemMessages.SignInFailed, values: reason);

    public void SignInAndLink(SocialId kind) => AskForSignIn(kind, LinkOrSwitchAccount);

    /// <summary>Like <see cref="SignInAndLink"/>, but asks first if that replaces a service that is already linked.</summary>
    public void LinkOrReplace(SocialId kind)
    {
        if (profile.ServiceLink.Exists) openWindow()?.Show(SystemMessages.SocialReplacement, onYes: () => SignInAndLink(kind));
        else SignInAndLink(kind);
    }

    /// <summary>Links a third-party service to the current account, or signs in to the account that it's linked to.</summary>
    public void LinkOrSwitchAccount(LinkedAccount link)
    {
        if (session.HasAccount) Link(link, canSwitchAccount: true);
        else OpenLinkedAccount(link);
    }

    /// <summary>Asks the player to sign in to the third-party service that the game has offered to link.</summary>
    public void SignInAsOffered(SocialId kind) => AskForSignIn(kind, LinkAsOffered);

    /// <summary>Links a third-party service that the game has offered to link. Does this once until the game restarts.</summary>
    public void LinkAsOffered(LinkedAccount link)
    {
        if (session.HasAcceptedLinkOffer) return;
        session.HasAcceptedLinkOffer = true;
        Link(link, canSwitchAccount: false);
    }

    /// <summary>Links a third-party service to the current account, and tells the player how that has ended.</summary>
    /// <param name="canSwitchAccount">Whether to offer the player the account that the service is already linked to, if any.</param>
    public void Link(LinkedAccount link, bool canSwitchAccount) => requests.Send(
        Endpoints.LinkServiceAccount, new() { { "acty", (int)link.Kind }, { "goog", link.Id }, { "sNick", link.Name } },
        onFailure: () => Show(SystemMessages.SocialConnectionFailed),
        onReply: reply =>
        {
            if (reply == Replies.Ok)
            {
                profile.ServiceLink.Store(link);
                profiles.Backup();
                Show(SystemMessages.SocialAccountConnected);
            }
            else if (canSwitchAccount)
            {
                var ownerNick = reply.Split(' ', 2)[^1]; // the reply is "FALSE" and the owner's name
                OfferOwner(link, ownerNick);
            }
            else Show(SystemMessages.SocialAccountTaken);
        });

    /// <summary>Offers to sign in to the game's account to which the third-party account is already linked.</summary>
    private void OfferOwner(LinkedAccount link, string ownerNick) => openWindow()?.Show(
        SystemMessages.SocialOwnerFound, onYes: () => accounts.Leave(() => OpenLinkedAccount(link)),
        values: PlayerName.EscapeMarkup(ownerNick));

    /// <summary>Signs in to the game's account to which the third-party account is linked.</summary>
    public void OpenLinkedAccount(LinkedAccount link) => accounts.SignInWithService(link, refusal =>
    {
        if (refusal == SwitchRefusal.NoSuchAccount) ShowNoSuchAccount(link);
        else ShowSignInFailed(SystemMessages.IsBanned.Title);
    });

    private void ShowNoSuchAccount(LinkedAccount link) =>
        openWindow()?.Show(SystemMessages.NoSuchAccount, onYes: () => LinkOrSwitchAccount(link));
}
