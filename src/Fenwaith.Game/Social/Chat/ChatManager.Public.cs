namespace Fenwaith.Game;

public sealed partial class ChatManager
{
    /// <summary>Says something to everybody, if it passes all filters. The player is told why when it does not.</summary>
    /// <returns>Whether it is on its way.</returns>
    public static bool SendAllChatMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!RequestController.CanBeSent(text, ActualChatPanel.Public)) return false;
        var isSpam = !SpamRule.Allows(text); // it counts, even if the line is refused for another reason
        var refusal = ChatBanController.Refusal ?? ProblemOf(text, isSpam);
        if (refusal != null)
        {
            RequestController.Refuse(refusal, ActualChatPanel.Public);
            return false;
        }
        var line = ChatMessage.Own(text);
        PublicMessages.AddMessage(line);
        BackEndManager.Instance?.SendPublicMessage(line);
        return true;
    }

    private static Phrase? ProblemOf(string text, bool isSpam)
    {
        if (isSpam || !WordDuplicateFilter.CheckDuplicate(text)) return Words.DontRepeat;
        return VulgarWordList.GetCheckedSentence(text) ? null : Words.MindLanguage;
    }
}
