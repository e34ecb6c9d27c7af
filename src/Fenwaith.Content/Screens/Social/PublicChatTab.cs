namespace Fenwaith.Content;

/// <summary>The public chat, with friends and a player search beside it.</summary>
internal static class PublicChatTab
{
    public static Node Build()
    {
        var when = new VisibilityRules();
        var moderation = Buttons.Secondary(Words.Moderation, static () => BanManagerController.Instance?.ShowPanel(),
            IconSet.Shield);
        return SocialParts.Tab(ActualChatPanel.Public, when,
            SocialParts.Chat(ActualChatPanel.Public, static () => PublicMessages.Messages, ChatManager.SendAllChatMessage),
            PlayerList.Build(when, isForClan: false, when.If(static () => BanManagerController.IsModerator, moderation)));
    }

    // ---- actions for the buttons below all lists of players ----

    internal static void Invite(string nick)
    {
        PlatoonController.Invite(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Platoon);
    }

    internal static bool CanChatPrivately() => !ChatPanelController.IsTabDisabled(ActualChatPanel.Private);

    internal static void StartPrivateChat(string nick)
    {
        RequestController.SendPrivateRequest(nick);
        PrivateChatTab.Choose(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Private);
    }
}
