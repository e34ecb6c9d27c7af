using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Why the player couldn't switch to another account.</summary>
internal enum SwitchRefusal { NoConnection, OrderPending, OutdatedVersion, TooManyTries, NoSuchAccount, WrongPassword, Banned }

/// <summary>
/// Signs in to another account. The player keeps using the current account until that has succeeded, even if the game is closed in the
/// meantime.
/// </summary>
internal sealed class AccountSwitch(
    ServerRequests requests, ServerSession session, ProfileSync profiles, PlayerSignIn signIn, UserSettings profile)
{
    private const double ComparisonTimeoutSeconds = 10;

    /// <summary>Signs in with a name and a password.</summary>
    /// <param name="onRefused">Called if the player stays in the current account.</param>
    /// <param name="movesProfile">
    /// Whether the current profile moves to the other account, because both accounts belong to the same player.
    /// </param>
    public void SignInWithPassword(string nick, string password, Action<SwitchRefusal> onRefused, bool movesProfile = false)
    {
        if (!RegexUtils.IsValidPassword(password)) onRefused(SwitchRefusal.WrongPassword);
        else if (TryBegin(onRefused))
        {
            signIn.RequestSignIn(nick, password, reply => HandleReply(reply, link: null, onRefused, movesProfile),
                onFailure: () => Cancel(onRefused, SwitchRefusal.NoConnection),
                onRateLimited: () => Cancel(onRefused, SwitchRefusal.TooManyTries));
        }
    }

    /// <summary>Signs in to the account that a third-party service is linked to.</summary>
    /// <inheritdoc cref="SignInWithPassword"/>
    public void SignInWithService(LinkedAccount link, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        requests.Start(Endpoints.LogIn, new() { { "ni", "" }, { "acty", (int)link.Kind }, { "sid", link.Id } },
            reply => HandleReply(reply, link, onRefused, movesProfile: false),
            onFailure: () => Cancel(onRefused, SwitchRefusal.NoConnection));
    }

    /// <summary>Creates a new account without signing in to it.</summary>
    /// <param name="onNameRefused">Called if the server doesn't accept the name.</param>
    /// <param name="onRefused">Called if the account couldn't be created for another reason.</param>
    public void CreateAccount(string nick, string password, Action onCreated, Action onNameRefused, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        signIn.Registration.RequestAccount(nick, password,
            onCreated: () => Finish(onCreated),
            onRefused: () => Finish(onNameRefused),
            onFailure: () => Cancel(onRefused, SwitchRefusal.NoConnection));
    }

    /// <summary>Marks the account as changing, unless it already is.</summary>
    private bool TryBegin(Action<SwitchRefusal> onRefused)
    {
        // The player can't switch accounts while the server is processing an order. Orders from before a restart don't count until their
        // result is looked up.
        if (!session.UnsentData.PendingOrders.TrueForAll(static pending => pending.Request == null))
        {
            onRefused(SwitchRefusal.OrderPending);
            return false;
        }
        if (requests.IsAccountChanging) return false;
        requests.IsAccountChanging = true;
        return true;
    }

    private void Finish(Action onFinished)
    {
        requests.IsAccountChanging = false;
        onFinished();
    }

    /// <summary>Keeps the current account after the player couldn't sign in to another one.</summary>
    private void Cancel(Action<SwitchRefusal> onRefused, SwitchRefusal refusal) => Finish(() => onRefused(refusal));

    private void HandleReply(string reply, LinkedAccount? link, Action<SwitchRefusal> onRefused, bool movesProfile)
    {
        if (SignInReply.Read(reply) is { } account)
        {
            requests.Begin(SwitchAfterUpload(new(account with { ServiceLink = link }, movesProfile, onRefused)));
            return;
        }
        Cancel(onRefused, reply switch
        {
            Replies.VersionTooOld => SwitchRefusal.OutdatedVersion,
            Replies.NoSuchNick or Replies.NoSuchSocialId => SwitchRefusal.NoSuchAccount,
            Replies.WrongPassword => SwitchRefusal.WrongPassword,
            Replies.Banned => SwitchRefusal.Banned,
            _ => SwitchRefusal.NoConnection,
        });
    }

    /// <summary>
    /// Switches to another account. The profile is uploaded to the current account first. Then everything is switched in one step, so that
    /// a profile never ends up in the wrong account.
    /// </summary>
    private IEnumerator<Wait> SwitchAfterUpload(NextAccount next)
    {
        var timeoutTime = Clock.Now + ComparisonTimeoutSeconds;
        while (session.State == LoginState.ComparingProfiles && Clock.Now < timeoutTime) yield return Wait.ForSeconds(0.1);
        if (!session.IsSignedIn) CompleteSwitch(next);
        else if (session.IsProfileCompared) profiles.Upload(reply => HandleUploadReply(reply, next), () => CancelWithoutConnection(next));
        else CancelWithoutConnection(next);
    }

    private void CancelWithoutConnection(NextAccount next) => Cancel(next.OnRefused, SwitchRefusal.NoConnection);

    /// <summary>
    /// If the player has continued on another machine, the server rejects the upload. In that case, warns them before they lose the progress
    /// that they have made on this machine.
    /// </summary>
    private void HandleUploadReply(string reply, NextAccount next)
    {
        if (reply != Replies.WrongSender || next.MovesProfile || next.Account.Nick == session.AccountName) CompleteSwitch(next);
        else signIn.RequestSignIn(session.AccountName, password: "", reason =>
        {
            if (reason == Replies.SignedInElsewhere) Finish(static () => EndedSession.Suspend(LoginState.SignedInElsewhere));
            else if (reason == Replies.PasswordChanged) Finish(static () => EndedSession.Suspend(LoginState.PasswordChanged));
            else CompleteSwitch(next);
        }, () => CancelWithoutConnection(next));
    }

    private void CompleteSwitch(NextAccount next)
    {
        var account = next.Account;
        if (account.Nick != session.AccountName)
        {
            Social.Instance.Platoon.Disband(); // must be sent before the player's name changes
            profile.daoManager.SaveBackupFile();
            if (!next.MovesProfile) GameStart.StartNewProfile(profile);
            LostName.Clear();
            PlayerData.Clear();
        }
        if (account.ServiceLink is { } link) profile.ServiceLink.Store(link);
        signIn.Accept(account, hasOwnPassword: account.ServiceLink == null);
    }

    /// <summary>The account that the player switches to.</summary>
    /// <param name="MovesProfile">See <see cref="SignInWithPassword"/>.</param>
    private sealed record NextAccount(SignInReply Account, bool MovesProfile, Action<SwitchRefusal> OnRefused);
}
