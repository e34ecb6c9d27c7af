namespace Fenwaith.Content;

/// <summary>What everybody says, and beside it the people whom the player knows or looks for.</summary>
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

    // ---- what every list of people offers ----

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
