namespace Fenwaith.Content;

/// <summary>The public chat, with friends and a player search beside it.</summary>
internal static class PublicChatTab
{
    public static Node Build()
    {
        var rules = new VisibilityRules();
        var moderationButton = Buttons.BuildSecondaryButton(UiText.Moderation, static () => BanManagerController.Instance?.ShowPanel(),
            IconSet.Shield);
        return SocialElements.BuildTab(ActualChatPanel.Public, rules,
            SocialElements.BuildChat(ActualChatPanel.Public, static () => Social.PublicChat.Messages, Social.PublicChat.Send),
            PlayerList.Build(rules, isForClan: false, rules.ShowIf(static () => BanManagerController.IsModerator, moderationButton)));
    }

    // ---- actions for the buttons below all lists of players ----

    internal static void InviteToPlatoon(string nick)
    {
        Social.PlatoonInvitations.Invite(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Platoon);
    }

    internal static bool CanChatPrivately() => !ChatTabs.IsDisabled(ActualChatPanel.Private);

    internal static void StartPrivateChat(string nick)
    {
        Social.PrivateChats.Request(nick);
        ConversationSelection.Select(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Private);
    }
}
