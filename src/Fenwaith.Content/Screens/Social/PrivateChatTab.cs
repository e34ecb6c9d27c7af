namespace Fenwaith.Content;

/// <summary>
/// The tab for private conversations. It lists all conversations on the right, and shows the selected one on the left. If there are none,
/// it lists friends instead, with a search for players.
/// </summary>
internal static class PrivateChatTab
{
    /// <returns>The tab, and a component that the caller has to add to a node that stays active while other tabs are open.</returns>
    public static (Node Tab, Component Selection) Build()
    {
        var rules = new VisibilityRules();
        var list = SocialElements.CreatePlayerList(GetConversations, LeaveConversation);
        var chat = SocialElements.BuildChat(ActualChatPanel.Private, GetMessages, SendMessage);
        var view = Layout.Column(
            rules.ShowIf(() => GetOpenConversation() != null, chat),
            rules.ShowIf(() => GetOpenConversation() == null,
                SocialElements.BuildHint(IconSet.Chat, UiText.ChooseConversation, ActualChatPanel.Private)));
        var addFriendButton = Buttons.BuildSecondaryButton(UiText.AddFriend, () => UserRelations.AddFriend(list.SelectedUser));
        var conversationList = SocialElements.BuildList(SocialElements.BuildHeading(UiText.Conversations), list.Node,
            rules.ShowIf(HasSelection,
                Buttons.BuildPrimaryButton(UiText.InviteToPlatoon, () => PublicChatTab.InviteToPlatoon(list.SelectedUser),
                    IconSet.Friends)),
            rules.ShowIf(HasSelection, SocialElements.BuildSecondaryButtons(
                Buttons.BuildSecondaryButton(UiText.LeaveChat, () => LeaveConversation(list.SelectedUser)),
                rules.ShowIf(() => !UserRelations.Friends.Contains(list.SelectedUser), addFriendButton)))).Grow();
        var selection = new ConversationSelection { List = list, Entry = chat.Find("Entry")!.Get<TextFieldOutline>()!.Entry };
        var tab = SocialElements.BuildTab(ActualChatPanel.Private, rules, view, Layout.Column(
            rules.ShowIf(HasConversations, conversationList),
            rules.ShowIf(static () => !HasConversations(), PlayerList.Build(rules).Grow())));
        return (tab, selection);

        static IEnumerable<UserInfo> GetConversations() =>
            PrivateUserCollection.UserMessages.Select(CreateRow).OrderBy(static user => user.Order);
        UserMessages? GetOpenConversation() => PrivateUserCollection.Find(list.SelectedUser);
        IEnumerable<ChatMessage> GetMessages() =>
            GetOpenConversation() is { } conversation
                ? NotificationController.GetPrivateMessagesFrom(conversation.UserName).Concat(conversation.Messages)
                : [];
        bool SendMessage(string text) =>
            GetOpenConversation() is { } conversation && RequestController.SendPrivateMessage(conversation, text);
        bool HasSelection() => list.HasSelection;
    }

    private static bool HasConversations() => PrivateUserCollection.UserMessages.Count > 0;

    /// <summary>Selects the conversation with a player. The tab shows it the next time the player opens the tab.</summary>
    public static void SelectConversation(string nick) => Registry<ConversationSelection>.NewestComponent?.List.SelectPlayer(nick);

    /// <summary>
    /// If the tab has unread messages and there is only one conversation, selects that conversation. If there are several, the player has
    /// to choose.
    /// </summary>
    public static void OnTapPrivateTab()
    {
        var hasUnreadMessages = NotificationController.GetUnreadCount(ActualChatPanel.Private) > 0;
        if (hasUnreadMessages && PrivateUserCollection.UserMessages is [var conversation]) SelectConversation(conversation.UserName);
    }

    private static void LeaveConversation(string nick)
    {
        if (PrivateUserCollection.Find(nick) is { } conversation) RequestController.EndPrivateChat(conversation);
    }

    private static UserInfo CreateRow(UserMessages conversation)
    {
        var isInvited = conversation is { Accepted: false, ISender: false, Left: false };
        var needsAttention = conversation.NewMessage || isInvited;
        var note = conversation is { Accepted: false, ISender: true, Left: false } ? UiText.FriendIsInvited : null;
        return UserInfo.Create(conversation.UserName) with
        {
            Remark = needsAttention ? UiText.NewMessages : note,
            IsWaiting = needsAttention,
            HasEndButton = true,
        };
    }

    /// <summary>
    /// Marks the open conversation as read and focuses its text field. Without the focus, text that the player types would be lost, and
    /// Enter would press the button beside the field.
    /// </summary>
    private sealed class ConversationSelection : Component, IRegistered
    {
        public required UserList List { get; init; }
        public required TextEntry Entry { get; init; }

        private UserMessages? _openConversation;
        private bool _isTabOpen;

        public override void OnFrame()
        {
            SelectOnlyConversation();
            var isVisible = Entry.IsLive && ChatPanelController.Instatce is { ShowNow: true };
            var openConversation = isVisible ? PrivateUserCollection.Find(List.SelectedUser) : null;
            if (openConversation != null) RequestController.MarkPrivateChatRead(openConversation);
            if (openConversation != null && openConversation != _openConversation) Entry.Focus();
            _openConversation = openConversation;
        }

        /// <summary>
        /// When the tab opens and there is only one conversation, selects it, unless one of the players hasn't agreed to it yet.
        /// </summary>
        private void SelectOnlyConversation()
        {
            var wasOpen = _isTabOpen;
            _isTabOpen = ChatPanelController.Instatce is { ShowNow: true, ActualChatType: ActualChatPanel.Private };
            if (wasOpen || !_isTabOpen || PrivateUserCollection.Find(List.SelectedUser) != null) return;
            if (PrivateUserCollection.UserMessages is [{ Accepted: true } conversation]) List.SelectPlayer(conversation.UserName);
        }
    }
}
