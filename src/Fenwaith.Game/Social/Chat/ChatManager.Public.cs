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
        var isSpam = !SpamFilter.Allows(text); // called for every message, because those that are rejected for another reason count too
        var refusal = FindProblem(text, isSpam);
        if (refusal != null)
        {
            RequestController.Refuse(refusal, ActualChatPanel.Public);
            return isSpam;
        }
        var line = ChatMessage.CreateOwn(text);
        PublicMessages.AddMessage(line);
        BackEndManager.Instance?.SendPublicMessage(line);
        return true;
    }

    private static Phrase? FindProblem(string text, bool isSpam)
    {
        if (ChatBanController.Refusal is { } ban) return Refuse("BANNED", ban);
        if (isSpam) return Refuse("SPAM", Words.LastRepeatWarning);
        if (!VulgarWordList.GetCheckedSentence(text)) return Refuse("VULGAR", Words.MindLanguage);
        return WordDuplicateFilter.CheckDuplicate(text) ? null : Refuse("DUPLICATE", Words.DontRepeat);

        Phrase Refuse(string reason, Phrase why)
        {
            FWDebug.Log($"{reason}: {text}");
            return why;
        }
    }
}
