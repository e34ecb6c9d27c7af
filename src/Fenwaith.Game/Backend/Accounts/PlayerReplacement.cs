namespace Fenwaith.Game;

/// <summary>Replaces the player on this machine with the owner of another account, who then signs in.</summary>
internal sealed class PlayerReplacement(ServerSession session, PlayerSignIn signIn, UserSettings profile)
{
    /// <summary>Raised before the current player is replaced, while requests still use their name.</summary>
    public event Action? PlayerLeaving;

    public bool IsOtherPlayer(SignInReply newLogin) => newLogin.Nick != session.AccountName;

    /// <summary>Replaces account and profile in one step, so that no progress ends up in the wrong account.</summary>
    /// <param name="keepsProgress">Whether this machine's progress replaces that of the other account.</param>
    /// <param name="link">The external account used for the sign-in. Null if the player has entered a password.</param>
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
