namespace Fenwaith.Content;

/// <summary>
/// The tab for private conversations. It lists all conversations on the right, and shows the selected one on the left. If there are none,
/// it lists friends instead, with a search for players.
/// </summary>
internal static class PrivateChatTab
{
    /// <param name="choice">A component that the caller has to add to a node that is active whichever tab is open.</param>
    public static Node Build(out Component choice)
    {
        var when = new VisibilityRules();
        var people = SocialParts.PlayerList(Talks, out var list, Leave);
        var chat = SocialParts.Chat(ActualChatPanel.Private, Lines, Send);
        var view = Kit.Column(
            when.If(() => Open() != null, chat),
            when.If(() => Open() == null,
                SocialParts.Hint(IconSet.Chat, Words.ChooseTalk, ActualChatPanel.Private)));
        var befriend = Buttons.Secondary(Words.AddFriend, () => UserRelations.AddFriend(list.SelectedUser));
        var talks = SocialParts.List(SocialParts.Heading(Words.Conversations), people,
            when.If(HasChosen,
                Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(list.SelectedUser), IconSet.Friends)),
            when.If(HasChosen, SocialParts.SecondaryButtons(
                Buttons.Secondary(Words.EndTalk, () => Leave(list.SelectedUser)),
                when.If(() => !UserRelations.Friends.Contains(list.SelectedUser), befriend)))).Grow();
        choice = new ConversationSelection { List = list, Entry = chat.Find("Entry")!.Get<EntryLook>()!.Entry };
        return SocialParts.Tab(ActualChatPanel.Private, when, view, Kit.Column(
            when.If(HasConversations, talks),
            when.If(static () => !HasConversations(), PlayerList.Build(when).Grow())));

        static IEnumerable<UserInfo> Talks() =>
            PrivateUserCollection.UserMessages.Select(Row).OrderBy(static user => user.Order);
        UserMessages? Open() => PrivateUserCollection.Find(list.SelectedUser);
        IEnumerable<ChatMessage> Lines() =>
            Open() is { } talk
                ? NotificationController.NotesFrom(talk.UserName).Concat(talk.Messages)
                : [];
        bool Send(string text) =>
            Open() is { } talk && RequestController.SendPrivateMessage(talk, text);
        bool HasChosen() => list.HasSelection;
    }

    private static bool HasConversations() => PrivateUserCollection.UserMessages.Count > 0;

    /// <summary>Selects the conversation with a player. The tab shows it the next time the player opens the tab.</summary>
    public static void Choose(string nick) => Registry<ConversationSelection>.Newest?.List.Choose(nick);

    /// <summary>
    /// If the tab has unread messages and there is only one conversation, selects that conversation. If there are several, the player has
    /// to choose.
    /// </summary>
    public static void OnTapPrivateTab()
    {
        var hasMark = NotificationController.GetUnreadCount(ActualChatPanel.Private) > 0;
        if (hasMark && PrivateUserCollection.UserMessages is [var talk]) Choose(talk.UserName);
    }

    private static void Leave(string nick)
    {
        if (PrivateUserCollection.Find(nick) is { } talk) RequestController.EndPrivateChat(talk);
    }

    private static UserInfo Row(UserMessages talk)
    {
        var isAsked = talk is { Accepted: false, ISender: false, Left: false };
        var hasNew = talk.NewMessage || isAsked;
        var note = talk is { Accepted: false, ISender: true, Left: false } ? Words.IsInvited : null;
        return UserInfo.Of(talk.UserName) with
        {
            Note = hasNew ? Words.HasNew : note,
            IsWaiting = hasNew,
            CanBeDenied = true,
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

        public override void Frame()
        {
            SelectOnlyConversation();
            var isSeen = Entry.IsLive && ChatPanelController.Instatce is { ShowNow: true };
            var open = isSeen ? PrivateUserCollection.Find(List.SelectedUser) : null;
            if (open != null) RequestController.MarkPrivateRead(open);
            if (open != null && open != _openConversation) Entry.Focus();
            _openConversation = open;
        }

        /// <summary>
        /// When the tab opens and there is only one conversation, selects it, unless one of the players hasn't agreed to it yet.
        /// </summary>
        private void SelectOnlyConversation()
        {
            var wasOpen = _isTabOpen;
            _isTabOpen = ChatPanelController.Instatce is { ShowNow: true, ActualChatType: ActualChatPanel.Private };
            if (wasOpen || !_isTabOpen || PrivateUserCollection.Find(List.SelectedUser) != null) return;
            if (PrivateUserCollection.UserMessages is [{ Accepted: true } talk]) List.Choose(talk.UserName);
        }
    }
}
