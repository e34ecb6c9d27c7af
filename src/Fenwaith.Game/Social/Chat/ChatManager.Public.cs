namespace Fenwaith.Game;

public sealed partial class ChatManager
{
    /// <summary>Sends a message to the public chat if it passes all filters. If not, the player is told why.</summary>
    /// <returns>False if the player should correct the text. True if it was sent, or rejected because it repeats earlier
    /// messages.</returns>
    public static bool SendAllChatMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!RequestController.CanBeSent(text, ActualChatPanel.Public)) return false;
        var isSpam = !SpamFilter.IsAllowed(text); // called for every message, because the filter also counts rejected ones
        var problem = FindReasonToReject(text, isSpam);
        if (problem != null)
        {
            RequestController.ShowRefusal(problem, ActualChatPanel.Public);
            return isSpam;
        }
        var message = ChatMessage.CreateOwnMessage(text);
        PublicMessages.AddMessage(message);
        BackEndManager.Instance?.SendPublicMessage(message);
        return true;
    }

    private static Phrase? FindReasonToReject(string text, bool isSpam)
    {
        if (ChatBanController.BanReason is { } banReason) return LogRefusal("BANNED", banReason);
        if (isSpam) return LogRefusal("SPAM", UiText.LastRepetitionWarning);
        if (!VulgarWordList.GetCheckedSentence(text)) return LogRefusal("VULGAR", UiText.BadLanguageWarning);
        return WordDuplicateFilter.CheckDuplicate(text) ? null : LogRefusal("DUPLICATE", UiText.RepetitionWarning);

        Phrase LogRefusal(string logLabel, Phrase message)
        {
            FWDebug.Log($"{logLabel}: {text}");
            return message;
        }
    }
}
