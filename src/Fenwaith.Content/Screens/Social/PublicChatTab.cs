namespace Fenwaith.Content;

/// <summary>The public chat, with friends and a player search beside it.</summary>
internal static class PublicChatTab
{
    public static Node Build()
    {
        var when = new ShownWhile();
        var moderation = Buttons.Quiet(Words.Moderation, static () => BanManagerController.Instance?.ShowPanel(), Signs.Shield);
        return SocialParts.Tab(ActualChatPanel.Public, when,
            SocialParts.Chat(ActualChatPanel.Public, static () => PublicMessages.Messages, ChatManager.SendAllChatMessage),
            PeopleList.Build(when, isForClan: false, when.If(static () => BanManagerController.IsModerator, moderation)));
    }

    // ---- buttons that all lists of players share ----

    internal static void Invite(string nick)
    {
        PlatoonController.Invite(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Platoon);
    }

    internal static bool CanTalk() => !ChatPanelController.IsClosed(ActualChatPanel.Private);

    internal static void Talk(string nick)
    {
        RequestController.SendPrivateRequest(nick);
        PrivateChatTab.Choose(nick);
        ChatPanelController.Instatce?.Open(ActualChatPanel.Private);
    }
}
