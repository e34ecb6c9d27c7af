namespace Fenwaith.Game;

/// <summary>Signs the player in with their account at the platform's games service, and remembers its ID in the profile.</summary>
public sealed class GamesAccount(UserAccount account, UserSettings profile)
{
    /// <summary>Whether the player's account comes from the games service.</summary>
    public bool IsSignedIn { get; private set; }

    /// <summary>The account's ID, as the game's server knows it.</summary>
    public string IdHash => Market.Instance.GetAccountId(ExternalServices.Players.UserId);

    public void SignIn()
    {
        if (SignInWithStoredId()) account.CallSignInSucceededEvent();
        else ExternalServices.Players.SignIn(OnSignedIn);
    }

    /// <returns>False if the player has never signed in with the service.</returns>
    public bool SignInWithStoredId()
    {
        if (profile.SocialAccountId is not { Length: > 0 } storedId) return false;
        account.AccountId = storedId;
        IsSignedIn = true;
        Log.Info("SignedIn with stored SocialAccountId=" + storedId);
        return true;
    }

    public void SignOut() => IsSignedIn = false;

    private void OnSignedIn(SignInResult result)
    {
        IsSignedIn = result.IsSignedIn;
        profile.SocialAccountId = result.IsSignedIn ? IdHash : "";
        if (result.IsSignedIn) account.CompleteSignIn(profile.SocialAccountId, "by Google");
        else account.ReportFailedSignIn();
    }
}
