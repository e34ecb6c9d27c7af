namespace Fenwaith.Game;

/// <summary>Signs in to another account. Until that has succeeded, the player stays in the current one, even after a restart.</summary>
/// <remarks>
/// First, the server checks the password and issues a secret for the other account. Then <see cref="Switch"/> uploads the current profile.
/// Only after that does the other player replace the current one.
/// </remarks>
internal sealed class AccountSwitch(
    ServerRequests requests, ServerSession session, SignInRequests signInRequests, Registration registration, ProfileUploads uploads,
    PlayerReplacement replacement)
{
    /// <summary>Maximum time to wait until the profile has been compared with the server's copy, and can be uploaded.</summary>
    private const double ComparisonTimeoutSeconds = 10;

    private const double ComparisonCheckSeconds = 0.1;

    /// <summary>Raised instead of a switch if the player has continued on another machine, with the state that tells why.</summary>
    public event Action<LoginState>? SignedOut;

    /// <param name="onRefused">Called if the player stays in the current account.</param>
    /// <param name="keepsProgress">Whether this machine's progress replaces that of the other account, which is the player's own.</param>
    public void SignInWithPassword(string nick, string password, Action<SwitchRefusal> onRefused, bool keepsProgress = false)
    {
        if (!RegexUtils.IsValidPassword(password))
        {
            onRefused(SwitchRefusal.WrongPassword);
            return;
        }
        if (!TryBegin(onRefused)) return;
        var attempt = new Attempt(onRefused, keepsProgress);
        signInRequests.RequestSecret(nick, password,
            onReply: reply => HandleSignInReply(attempt, reply),
            onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection),
            onRateLimited: () => Cancel(attempt, SwitchRefusal.TooManyTries));
    }

    public void SignInWithService(LinkedAccount link, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        var attempt = new Attempt(onRefused, KeepsProgress: false, link);
        signInRequests.RequestSecret(link,
            onReply: reply => HandleSignInReply(attempt, reply),
            onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection));
    }

    /// <param name="onRefused">Called instead of <paramref name="onFinished"/> if the player can't create an account now.</param>
    public void CreateOtherAccount(string nick, string password, Action<RegistrationResult> onFinished, Action<SwitchRefusal> onRefused)
    {
        if (!TryBegin(onRefused)) return;
        registration.RequestAccount(nick, password, result =>
        {
            requests.EndAccountChange();
            onFinished(result);
        });
    }

    /// <summary>Prevents other changes to the account until this one has ended.</summary>
    /// <returns>False if the player can't change it now. If that's because of another change, they aren't told.</returns>
    private bool TryBegin(Action<SwitchRefusal> onRefused)
    {
        if (session.UnsentData.IsOrderSent)
        {
            onRefused(SwitchRefusal.OrderPending);
            return false;
        }
        if (requests.IsAccountChanging) return false;
        requests.BeginAccountChange();
        return true;
    }

    private void Cancel(Attempt attempt, SwitchRefusal refusal)
    {
        requests.EndAccountChange();
        attempt.OnRefused(refusal);
    }

    private void HandleSignInReply(Attempt attempt, string reply)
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

    /// <summary>Uploads the current profile if the player is signed in, and then replaces the player.</summary>
    private IEnumerator<Wait> Switch(Attempt attempt, SignInReply newLogin)
    {
        // The profile can only be uploaded after it has been compared with the server's copy.
        var timeoutTime = Clock.Now + ComparisonTimeoutSeconds;
        while (session.State == LoginState.ComparingProfiles && Clock.Now < timeoutTime)
            yield return Wait.ForSeconds(ComparisonCheckSeconds);

        if (!session.IsSignedIn)
        {
            replacement.Replace(newLogin, attempt.KeepsProgress, attempt.Link);
            yield break;
        }
        if (!session.IsProfileCompared)
        {
            Cancel(attempt, SwitchRefusal.NoConnection);
            yield break;
        }

        string? uploadReply = null; // stays null if there is no reply
        yield return Wait.ForOperation(uploads.Upload(reply => uploadReply = reply));
        if (uploadReply == null)
        {
            Cancel(attempt, SwitchRefusal.NoConnection);
            yield break;
        }
        // With this reply, the server refuses a sign-in that it no longer accepts.
        var isProgressUploaded = uploadReply != Replies.WrongSender;
        var isProgressDiscarded = !attempt.KeepsProgress && replacement.IsOtherPlayer(newLogin);
        if (isProgressDiscarded && !isProgressUploaded) ReplacePlayerUnlessSignedOut(attempt, newLogin);
        else replacement.Replace(newLogin, attempt.KeepsProgress, attempt.Link);
    }

    /// <summary>If the player has continued on another machine, tells them so, instead of discarding their progress on this one.</summary>
    private void ReplacePlayerUnlessSignedOut(Attempt attempt, SignInReply newLogin) => signInRequests.UseSecret(
        onFailure: () => Cancel(attempt, SwitchRefusal.NoConnection),
        onReply: reply =>
        {
            if (reply is not (Replies.SignedInElsewhere or Replies.PasswordChanged))
            {
                replacement.Replace(newLogin, attempt.KeepsProgress, attempt.Link);
                return;
            }
            requests.EndAccountChange();
            SignedOut?.Invoke(reply == Replies.PasswordChanged ? LoginState.PasswordChanged : LoginState.SignedInElsewhere);
        });

    /// <summary>An attempt to sign in to another account, with the parameters of <see cref="SignInWithPassword"/>.</summary>
    /// <param name="Link">The external account that the player has signed in with. Null if they have entered a password.</param>
    private sealed record Attempt(Action<SwitchRefusal> OnRefused, bool KeepsProgress, LinkedAccount? Link = null);
}
