namespace Fenwaith.Game;

/// <summary>
/// The player's former name, if that name belongs to another account on this server. It's stored until the player has said whether that
/// account is theirs.
/// </summary>
internal static class LostName
{
    private static string PreferenceKey => "lostName " + GameServer.CredentialName;

    public static void Store(string nick) => Preferences.Set(PreferenceKey, nick);

    /// <summary>Forgets the name. Called when the player keeps the new name, or has signed in to another account.</summary>
    public static void Clear() => Preferences.Set(PreferenceKey, "");

    /// <summary>
    /// Asks the player whether the account with their lost name is theirs. Every menu asks again until they answer, because the sign-in may
    /// fail or another message may replace this one.
    /// </summary>
    /// <returns>Whether the player has lost a name.</returns>
    public static bool AskOwner()
    {
        if (MenuManager.Instance == null || Preferences.GetText(PreferenceKey) is not { Length: > 0 } nick) return false;
        WindowManager.ShowWindowSystemMessage()?.Nick.ClaimBack(nick);
        return true;
    }
}
