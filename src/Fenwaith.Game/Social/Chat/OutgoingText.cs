namespace Fenwaith.Game;

/// <summary>Checks text that the player has typed before it is sent to others.</summary>
internal static class OutgoingText
{
    /// <summary>Whether a message may be sent to other players. If not, tells the player why.</summary>
    public static bool TryAccept(string text, ChatNotices notices)
    {
        if (FindProblem(text) is not { } problem) return true;
        notices.ShowRefusal(problem);
        return false;
    }

    /// <summary>Creates a message in lower case from text that the player has typed. If it may not be sent, tells them why.</summary>
    /// <returns>The message, or null if it may not be sent.</returns>
    public static ChatMessage? TryCreateMessage(string text, string ownNick, ChatNotices notices)
    {
        text = text.Trim().ToLowerInvariant();
        return TryAccept(text, notices) ? ChatMessage.CreateOwnMessage(ownNick, text) : null;
    }

    private static Phrase? FindProblem(string text)
    {
        if (text == "") return UiText.TypeMessageFirst;
        var isAllowed = RegexUtils.IsValidChatMessage(text) && Records.CleanText(text) == text;
        return isAllowed ? null : UiText.ForbiddenText.Format(FindRefusedCharacters(text));
    }

    private static string FindRefusedCharacters(string text)
    {
        var refusedCharacters = text.EnumerateRunes()
            .Select(static character => $"{character}")
            .Where(static character => !RegexUtils.IsValidChatMessage(character));
        var characterList = string.Join(' ', refusedCharacters.Distinct());
        // If each character is allowed, the text contains one of the separators between records. All of these contain an asterisk.
        return characterList == "" ? "*" : characterList;
    }
}
