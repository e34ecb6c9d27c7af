namespace Fenwaith.Content;

/// <summary>The public chat, with friends and a player search beside it.</summary>
internal static class PublicChatTab
{
    /// <param name="openModeration">Opens the page for moderators. Other players don't see the button.</param>
    public static Node Build(PublicChat chat, PlayerList players, Action openModeration)
    {
        var rules = new VisibilityRules();
        var moderationButton = Buttons.BuildSecondaryButton(UiText.Moderation, openModeration, IconSet.Shield);
        return SocialElements.BuildTab(ChatTab.Public, rules,
            ChatBox.Build(ChatTab.Public, () => chat.Messages, chat.Send),
            players.Build(rules, rules.ShowIf(static () => ModerationPage.IsModerator, moderationButton)));
    }
}
