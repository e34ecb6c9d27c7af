namespace Fenwaith.Content;

/// <summary>The tab for private conversations. If there are none, it lists friends instead.</summary>
internal sealed class PrivateChatTab
{
    private readonly PrivateChats _chats;
    private readonly PlayerInbox _inbox;
    private readonly TextEntry _messageEntry = ChatBox.CreateEntry();

    public PrivateChatTab(SocialPage page, PrivateChats chats, PlayerInbox inbox)
    {
        _chats = chats;
        _inbox = inbox;
        Conversations = SocialElements.CreatePlayerList(GetConversations, LeaveConversation);
        Selection = new() { Page = page, Chats = chats, List = Conversations, Entry = _messageEntry };
    }

    public UserList Conversations { get; }

    /// <summary>A component that has to be added to a node that stays active while other tabs are open.</summary>
    public ConversationSelection Selection { get; }

    private bool HasConversations => _chats.All.Count > 0;
    private PrivateChat? SelectedConversation => _chats.Find(Conversations.SelectedUser);

    public Node Build(PlayerActions actions, Contacts contacts, PlayerList players)
    {
        var rules = new VisibilityRules();
        var chat = ChatBox.Build(ChatTab.Private, GetMessages, SendMessage, entry: _messageEntry);
        var view = Layout.Column(
            rules.ShowIf(() => SelectedConversation != null, chat),
            rules.ShowIf(() => SelectedConversation == null,
                TabHints.BuildWithNotices(IconSet.Chat, UiText.ChooseConversation, ChatTab.Private)));
        return SocialElements.BuildTab(ChatTab.Private, rules, view, Layout.Column(
            rules.ShowIf(() => HasConversations, BuildConversationList(rules, actions, contacts)),
            rules.ShowIf(() => !HasConversations, players.Build(rules).Grow())));
    }

    private Node BuildConversationList(VisibilityRules rules, PlayerActions actions, Contacts contacts)
    {
        var platoonButton = Buttons.BuildPrimaryButton(
            UiText.InviteToPlatoon, () => actions.InviteToPlatoon(Conversations.SelectedUser), IconSet.Friends);
        var leaveButton = Buttons.BuildSecondaryButton(UiText.LeaveChat, () => LeaveConversation(Conversations.SelectedUser));
        var friendButton = Buttons.BuildSecondaryButton(UiText.AddFriend, () => contacts.AddFriend(Conversations.SelectedUser));
        return SocialElements.BuildList(SocialElements.BuildHeading(UiText.Conversations), Conversations.Node,
            rules.ShowIf(() => Conversations.HasSelection, platoonButton),
            rules.ShowIf(() => Conversations.HasSelection, SocialElements.BuildSecondaryButtons(
                leaveButton,
                rules.ShowIf(() => !contacts.IsFriend(Conversations.SelectedUser), friendButton)))).Grow();
    }

    private IEnumerable<UserInfo> GetConversations() => _chats.All.Select(CreateRow).OrderBy(static user => user.Order);

    private static UserInfo CreateRow(PrivateChat conversation)
    {
        var needsAttention = conversation.HasNewMessage || conversation.IsAwaitingAnswer; // from this player
        var note = conversation.IsAwaitingReply ? UiText.FriendIsInvited : null; // from the friend
        return UserInfo.Create(conversation.UserName) with
        {
            Remark = needsAttention ? UiText.NewMessages : note,
            IsWaiting = needsAttention,
            HasEndButton = true,
        };
    }

    private void LeaveConversation(string nick)
    {
        if (_chats.Find(nick) is { } conversation) _chats.End(conversation);
    }

    /// <summary>Returns the selected conversation, beginning with messages that the friend left in the inbox.</summary>
    private IEnumerable<ChatMessage> GetMessages() => SelectedConversation is { } conversation
        ? _inbox.GetPrivateMessagesFrom(conversation.UserName).Concat(conversation.Messages)
        : [];

    private bool SendMessage(string text) => SelectedConversation is { } conversation && _chats.Send(conversation, text);
}
