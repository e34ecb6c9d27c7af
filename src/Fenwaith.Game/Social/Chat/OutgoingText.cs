using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Checks text that the player has typed before it is sent to others.</summary>
internal static class OutgoingText
{
    /// <summary>Whether a message may be sent to other players. If not, tells the player why.</summary>
    public static bool CheckCanBeSent(string text, ChatNotices notices)
    {
        if (FindProblem(text) is not { } problem) return true;
        notices.ShowRefusal(problem);
        return false;
    }

    /// <summary>Creates a message from text that the player has typed. If it may not be sent, tells the player why and returns null.</summary>
    public static ChatMessage? TryCreateMessage(string text, string ownNick, ChatNotices notices)
    {
        text = text.Trim().ToLowerInvariant();
        return CheckCanBeSent(text, notices) ? ChatMessage.CreateOwnMessage(ownNick, text) : null;
    }

    private static Phrase? FindProblem(string text)
    {
        if (text == "") return UiText.TypeMessageFirst;
        var isAllowed = RegexUtils.IsValidChatMessage(text) && Records.CleanText(text) == text;
        return isAllowed ? null : UiText.ForbiddenText.Format(FindRefusedCharacters(text));
    }

    /// <summary>
    /// Returns the characters of a text that aren't allowed in chats. If there are none, the text contains a record separator, which is
    /// only forbidden as a whole. All separators contain an asterisk, so that is returned.
    /// </summary>
    private static string FindRefusedCharacters(string text)
    {
        var refusedCharacters = text.EnumerateRunes()
            .Select(static character => $"{character}")
            .Where(static character => !RegexUtils.IsValidChatMessage(character));
        return string.Join(' ', refusedCharacters.Distinct()) is { Length: > 0 } characterList ? characterList : "*";
    }
}
