namespace Fenwaith.Game;

/// <summary>Replaces the player on this machine with the owner of another account, who then signs in.</summary>
internal sealed class PlayerReplacement(ServerSession session, PlayerSignIn signIn, UserSettings profile)
{
    /// <summary>Raised before another player replaces the current one, while requests still use the current name.</summary>
    public event Action? PlayerLeaving;

    public bool IsOtherPlayer(SignInReply newLogin) => newLogin.Nick != session.AccountName;

    /// <summary>Replaces the account and the profile in one step, so that progress never ends up in the wrong account.</summary>
    /// <param name="keepsProgress">Whether this machine's progress replaces that of the other account.</param>
    /// <param name="link">The external account that the player has signed in with. Null if they have entered a password.</param>
    public void Replace(SignInReply newLogin, bool keepsProgress, LinkedAccount? link)
    {
        if (IsOtherPlayer(newLogin))
        {
            PlayerLeaving?.Invoke();
            profile.Store.SaveBackup();
            if (!keepsProgress) GameStart.StartNewProfile(profile);
            LostName.Clear();
            PlayerData.Clear(); // what the game remembers about the previous player until it quits
        }
        if (link != null) profile.ServiceLink.Store(link);
        signIn.SignInWithNewSecret(newLogin, hasOwnPassword: link == null);
    }
}
