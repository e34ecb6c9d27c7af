namespace Fenwaith.Game;

/// <summary>Why the player couldn't switch to another account.</summary>
internal enum SwitchRefusal { NoConnection, OrderPending, OutdatedVersion, TooManyTries, NoSuchAccount, WrongPassword, Banned }

/// <summary>Signs in to another account. Until that has succeeded, the player stays in the current one, even after a restart.</summary>
/// <remarks>
/// First, the server checks the password and issues a secret for the other account. Then the current profile is uploaded. Only after that
/// does the other player replace the current one.
/// </remarks>
internal sealed class AccountSwitch(
    ServerRequests requests, ServerSession session, SignInRequests signInRequests, PlayerSignIn signIn, Registration registration,
    ProfileUploads uploads, UserSettings profile)
{
    /// <summary>Maximum time to wait until the profile has been compared with the server's copy, and can be uploaded.</summary>
    private const double ComparisonTimeoutSeconds = 10;

    private const double ComparisonCheckSeconds = 0.1;

    /// <summary>Raised before another player replaces the current one, while requests still use the current name.</summary>
    public event Action? PlayerLeaving;

    /// <summary>Raised instead of a switch if the player has continued on another machine, with the state that tells why.</summary>
    public event Action<LoginState>? SignedOut;

    /// <param name="onRefused">Called if the player stays in the current account.</param>
    /// <param name="movesProfile">Whether the current profile moves to the other account, because both are the player's own.</param>
    public void SignInWithPassword(string nick, string password, Action<SwitchRefusal> onRefused, bool movesProfile = false)
    {
        if (!RegexUtils.IsValidPassword(password))
        {
            onRefused(SwitchRefusal.WrongPassword);
            return;
        }
        if (!TryBegin(onRefused)) return;
        var attempt = new Attempt(onRefused, movesProfile);
        signInRequests.RequestSecret(nick, password,
            onReply: reply => HandleReply(attempt, reply),
            onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection),
            onRateLimited: () => Cancel(attempt, SwitchRefusal.TooManyTries));
    }

    /// <inheritdoc cref="SignInWithPassword"/>
    public void SignInWithService(LinkedAccount link, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        var attempt = new Attempt(onRefused, MovesProfile: false, link);
        signInRequests.RequestSecret(link,
            onReply: reply => HandleReply(attempt, reply),
            onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection));
    }

    /// <summary>Creates a new account without signing in to it.</summary>
    /// <param name="onRefused">Called if the player can't create an account now.</param>
    public void CreateAccount(string nick, string password, Action<RegistrationResult> onFinished, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        registration.RequestAccount(nick, password, result =>
        {
            requests.IsAccountChanging = false;
            onFinished(result);
        });
    }

    /// <summary>Prevents other changes to the account until this one has ended. Does nothing if there is already another one.</summary>
    private bool TryBegin(Action<SwitchRefusal> onRefused)
    {
        // The player can't switch accounts while the server is processing an order. Orders from before a restart don't count until their
        // result is looked up.
        if (session.UnsentData.PendingOrders.Exists(static pending => pending.Request != null))
        {
            onRefused(SwitchRefusal.OrderPending);
            return false;
        }
        if (requests.IsAccountChanging) return false;
        requests.IsAccountChanging = true;
        return true;
    }

    private void Cancel(Attempt attempt, SwitchRefusal refusal)
    {
        requests.IsAccountChanging = false;
        attempt.OnRefused(refusal);
    }

    private void HandleReply(Attempt attempt, string reply)
    {
        if (SignInReply.Read(reply) is { } newLogin) requests.Begin(Switch(attempt, newLogin));
        else Cancel(attempt, reply switch
        {
            Replies.VersionTooOld => SwitchRefusal.OutdatedVersion,
            Replies.NoSuchNick or Replies.NoSuchSocialId => SwitchRefusal.NoSuchAccount,
            Replies.WrongPassword => SwitchRefusal.WrongPassword,
            Replies.Banned => SwitchRefusal.Banned,
            _ => SwitchRefusal.NoConnection,
        });
    }

    /// <summary>Uploads the profile, and then switches everything in one step, so that it never ends up in the wrong account.</summary>
    private IEnumerator<Wait> Switch(Attempt attempt, SignInReply newLogin)
    {
        var timeoutTime = Clock.Now + ComparisonTimeoutSeconds;
        while (session.State == LoginState.ComparingProfiles && Clock.Now < timeoutTime)
            yield return Wait.ForSeconds(ComparisonCheckSeconds);
        if (!session.IsSignedIn)
        {
            Complete(attempt, newLogin);
            yield break;
        }

        string? uploadReply = null; // stays null if the comparison or the upload has failed
        if (session.IsProfileCompared) yield return Wait.ForOperation(uploads.Upload(reply => uploadReply = reply));
        var isProfileDiscarded = !attempt.MovesProfile && IsOtherPlayer(newLogin);
        var isUploadRefused = uploadReply == Replies.WrongSender; // the server no longer accepts the current sign-in
        if (uploadReply == null) Cancel(attempt, SwitchRefusal.NoConnection);
        else if (isUploadRefused && isProfileDiscarded) CompleteUnlessSignedOut(attempt, newLogin);
        else Complete(attempt, newLogin);
    }

    /// <summary>If the player has continued on another machine, tells them so, instead of discarding their progress on this one.</summary>
    private void CompleteUnlessSignedOut(Attempt attempt, SignInReply newLogin) => signInRequests.UseSecret(
        onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection),
        onReply: reply =>
        {
            if (reply is not (Replies.SignedInElsewhere or Replies.PasswordChanged))
            {
                Complete(attempt, newLogin);
                return;
            }
            requests.IsAccountChanging = false;
            SignedOut?.Invoke(reply == Replies.PasswordChanged ? LoginState.PasswordChanged : LoginState.SignedInElsewhere);
        });

    /// <summary>Replaces the current player, unless it's the same one, and signs in. That also allows other changes to the account.</summary>
    private void Complete(Attempt attempt, SignInReply newLogin)
    {
        if (IsOtherPlayer(newLogin))
        {
            PlayerLeaving?.Invoke();
            profile.Store.SaveBackup();
            if (!attempt.MovesProfile) GameStart.StartNewProfile(profile);
            LostName.Clear();
            PlayerData.Clear(); // what the game remembers about the previous player until it quits
        }
        if (attempt.Link is { } link) profile.ServiceLink.Store(link);
        signIn.Accept(newLogin, hasOwnPassword: attempt.Link == null);
    }

    private bool IsOtherPlayer(SignInReply newLogin) => newLogin.Nick != session.AccountName;

    /// <summary>An attempt to sign in to another account. See <see cref="SignInWithPassword"/>.</summary>
    /// <param name="Link">The third-party account that the player has signed in with. Null if they have entered a password.</param>
    private sealed record Attempt(Action<SwitchRefusal> OnRefused, bool MovesProfile, LinkedAccount? Link = null);
}
