namespace Fenwaith.Game;

public sealed partial class ChatManager
{
    /// <summary>Says something to everybody, if it passes all filters. The player is told why when it does not.</summary>
    /// <returns>Whether there is nothing to mend in it: it is on its way, or was said already.</returns>
    public static bool SendAllChatMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!RequestController.CanBeSent(text, ActualChatPanel.Public)) return false;
        var isSpam = !SpamRule.Allows(text); // it counts, even if the line is refused for another reason
        var refusal = ProblemOf(text, isSpam);
        if (refusal != null)
        {
            RequestController.Refuse(refusal, ActualChatPanel.Public);
            return isSpam;
        }
        var line = ChatMessage.Own(text);
        PublicMessages.AddMessage(line);
        BackEndManager.Instance?.SendPublicMessage(line);
        return true;
    }

    private static Phrase? ProblemOf(string text, bool isSpam)
    {
        if (ChatBanController.Refusal is { } ban) return Refuse("BANNED", ban);
        if (isSpam) return Refuse("SPAM", Words.NeverRepeat);
        if (!VulgarWordList.GetCheckedSentence(text)) return Refuse("VULGAR", Words.MindLanguage);
        return WordDuplicateFilter.CheckDuplicate(text) ? null : Refuse("DUPLICATE", Words.DontRepeat);

        Phrase Refuse(string reason, Phrase why)
        {
            FWDebug.Log($"{reason}: {text}");
            return why;
        }
    }
}
