namespace Fenwaith.Content;

/// <summary>
/// The tab for private conversations. It lists all conversations on the right, and shows the selected one on the left. If there are none,
/// it lists friends instead, with a search for players.
/// </summary>
internal sealed class PrivateChatTab
{
    private readonly UserList _list = SocialElements.CreatePlayerList(GetConversations, LeaveConversation);
    private readonly Node _chat;

    public PrivateChatTab()
    {
        _chat = SocialElements.BuildChat(ActualChatPanel.Private, GetMessages, SendMessage);
        Selection = new() { List = _list, Entry = _chat.Find("Entry")!.Get<TextFieldOutline>()!.Entry };
    }

    /// <summary>A component that has to be added to a node that stays active while other tabs are open.</summary>
    public ConversationSelection Selection { get; }

    private UserMessages? OpenConversation => Social.PrivateChats.Find(_list.SelectedUser);

    public Node Build()
    {
        var rules = new VisibilityRules();
        var view = Layout.Column(
            rules.ShowIf(() => OpenConversation != null, _chat),
            rules.ShowIf(() => OpenConversation == null,
                SocialElements.BuildHint(IconSet.Chat, UiText.ChooseConversation, ActualChatPanel.Private)));
        return SocialElements.BuildTab(ActualChatPanel.Private, rules, view, Layout.Column(
            rules.ShowIf(HasConversations, BuildConversationList(rules)),
            rules.ShowIf(static () => !HasConversations(), PlayerList.Build(rules).Grow())));

        static bool HasConversations() => Social.PrivateChats.All.Count > 0;
    }

    private Node BuildConversationList(VisibilityRules rules)
    {
        var platoonButton = Buttons.BuildPrimaryButton(
            UiText.InviteToPlatoon, () => PublicChatTab.InviteToPlatoon(_list.SelectedUser), IconSet.Friends);
        var leaveButton = Buttons.BuildSecondaryButton(UiText.LeaveChat, () => LeaveConversation(_list.SelectedUser));
        var friendButton = Buttons.BuildSecondaryButton(UiText.AddFriend, () => Social.Contacts.AddFriend(_list.SelectedUser));
        return SocialElements.BuildList(SocialElements.BuildHeading(UiText.Conversations), _list.Node,
            rules.ShowIf(() => _list.HasSelection, platoonButton),
            rules.ShowIf(() => _list.HasSelection, SocialElements.BuildSecondaryButtons(
                leaveButton,
                rules.ShowIf(() => !Social.Contacts.IsFriend(_list.SelectedUser), friendButton)))).Grow();
    }

    // ---- conversations ----

    private static IEnumerable<UserInfo> GetConversations() =>
        Social.PrivateChats.All.Select(CreateRow).OrderBy(static user => user.Order);

    private static UserInfo CreateRow(UserMessages conversation)
    {
        var needsAttention = conversation.NewMessage || conversation.IsAwaitingAnswer;
        var note = conversation.IsAwaitingReply ? UiText.FriendIsInvited : null;
        return UserInfo.Create(conversation.UserName) with
        {
            Remark = needsAttention ? UiText.NewMessages : note,
            IsWaiting = needsAttention,
            HasEndButton = true,
        };
    }

    private static void LeaveConversation(string nick)
    {
        if (Social.PrivateChats.Find(nick) is { } conversation) Social.PrivateChats.End(conversation);
    }

    private IEnumerable<ChatMessage> GetMessages() => OpenConversation is { } conversation
        ? Social.Inbox.GetPrivateMessagesFrom(conversation.UserName).Concat(conversation.Messages)
        : [];

    private bool SendMessage(string text) => OpenConversation is { } conversation && Social.PrivateChats.Send(conversation, text);
}
