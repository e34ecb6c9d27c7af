namespace Fenwaith.Game;

/// <summary>The player's former name, if another account on this server has it. Stored until they say whose account that is.</summary>
internal static class LostName
{
    private static string PreferenceKey => "lostName " + GameServer.CredentialName;

    public static void Store(string nick) => Preferences.Set(PreferenceKey, nick);

    /// <summary>Forgets the name. Called when the player keeps the new name, or has signed in to another account.</summary>
    public static void Clear() => Preferences.Set(PreferenceKey, "");

    /// <summary>Asks whether the account with the lost name is the player's own. Every menu asks again until they answer.</summary>
    /// <returns>Whether the player has lost a name. Always false outside the menu.</returns>
    public static bool AskOwner()
    {
        var nick = Preferences.GetText(PreferenceKey);
        if (MenuManager.Instance == null || nick == "") return false;
        MenuMessageWindow.Open()?.Nick.ClaimBack(nick);
        return true;
    }
}
