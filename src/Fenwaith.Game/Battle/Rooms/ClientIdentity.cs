namespace Fenwaith.Game;

/// <summary>The name and login with which this client signs in to the game server.</summary>
internal sealed class ClientIdentity(OwnNickname nickname, ServerLogin login, BotHostSettings botHost)
{
    /// <param name="isLoginRequired">Whether the server only admits players with an account.</param>
    public SignIn CreateSignIn(bool isLoginRequired)
    {
        if (botHost.IsActive) return SignIn.CreateForBotHost(App.GetOption(MenuAiManager.HostKeyOption), botHost.PlayerName);
        var version = AppConstant.VersionCode.ToString(CultureInfo.InvariantCulture);
        return SignIn.CreateForPlayer(version, nickname.UpdateFromAccount(), isLoginRequired ? login.Secret : null);
    }

    /// <summary>Whether a connection uses the player's current name and login. The server soon closes other connections.</summary>
    public bool IsCurrent(SignIn? signIn)
    {
        if (signIn == null || signIn[SignIn.UserField] != nickname.UpdateFromAccount()) return false;
        var hasLogin = signIn.Secret.Length > 0; // some servers don't require an account
        return !hasLogin || signIn.Login == login.Secret?.Name;
    }
}
