namespace Fenwaith.Content;

/// <summary>One row for each talk; the chosen one fills the left side. Without any, the people with whom one could begin.</summary>
internal static class PrivateChatTab
{
    /// <param name="choice">For a node that is there whatever tab is open.</param>
    public static Node Build(out Component choice)
    {
        var when = new ShownWhile();
        var people = SocialParts.People(Talks, out var list, Leave);
        var chat = SocialParts.Chat(ActualChatPanel.Private, Lines, Send);
        var view = Kit.Column(
            when.If(() => Open() != null, chat),
            when.If(() => Open() == null, SocialParts.Empty(Signs.Chat, Words.ChooseTalk, ActualChatPanel.Private)));
        var befriend = Buttons.Quiet(Words.AddFriend, () => UserRelations.AddFriend(list.ActualUser));
        var talks = SocialParts.List(SocialParts.Heading(Words.Conversations), people,
            when.If(HasChosen, Buttons.Main(Words.InviteToPlatoon, () => PublicChatTab.Invite(list.ActualUser), Signs.Friends)),
            when.If(HasChosen, SocialParts.Quiet(
                Buttons.Quiet(Words.EndTalk, () => Leave(list.ActualUser)),
                when.If(() => !UserRelations.Friends.Contains(list.ActualUser), befriend)))).Grow();
        choice = new TalkChoice { List = list, Entry = chat.Find("Entry")!.Get<EntryLook>()!.Entry };
        return SocialParts.Tab(ActualChatPanel.Private, when, view, Kit.Column(
            when.If(HasTalks, talks),
            when.If(static () => !HasTalks(), PeopleList.Build(when).Grow())));

        static IEnumerable<UserInfo> Talks() => PrivateUserCollection.UserMessages.Select(Row).OrderBy(static user => user.Order);
        UserMessages? Open() => PrivateUserCollection.Find(list.ActualUser);
        IEnumerable<ChatMessage> Lines() => Open() is { } talk ? NotificationController.LinesOf(talk.UserName).Concat(talk.Messages) : [];
        bool Send(string text) => Open() is { } talk && RequestController.SendPrivateMessage(talk, text);
        bool HasChosen() => list.HasActual;
    }

    private static bool HasTalks() => PrivateUserCollection.UserMessages.Count > 0;

    /// <summary>Shows that talk when the tab is opened next.</summary>
    public static void Choose(string nick) => Known<TalkChoice>.One?.List.Choose(nick);

    /// <summary>Whoever follows the mark of the tab finds the talk open that it stands for. Of several he chooses himself.</summary>
    public static void OnTapPrivateTab()
    {
        var hasMark = NotificationController.NewsOf(ActualChatPanel.Private) > 0;
        if (hasMark && PrivateUserCollection.UserMessages is [var talk]) Choose(talk.UserName);
    }

    private static void Leave(string nick)
    {
        if (PrivateUserCollection.Find(nick) is { } talk) RequestController.LeavePrivate(talk);
    }

    private static UserInfo Row(UserMessages talk)
    {
        var isAsked = talk is { Accepted: false, ISender: false, Left: false };
        var hasNew = talk.NewMessage || isAsked;
        var note = talk is { Accepted: false, ISender: true, Left: false } ? Words.IsInvited : null;
        return UserInfo.Of(talk.UserName) with { Note = hasNew ? Words.HasNew : note, IsWaiting = hasNew, CanBeDenied = true };
    }

    /// <summary>
    /// Whoever opens a talk has read it, and writes there at once.
    /// Else his first line would go nowhere, and its Enter to the button beside it.
    /// </summary>
    private sealed class TalkChoice : Component, IKnown
    {
        public required UserList List { get; init; }
        public required TextEntry Entry { get; init; }

        private UserMessages? _open;
        private bool _isTabOpen;

        public override void Frame()
        {
            ChooseOnlyOne();
            var isSeen = Entry.IsLive && ChatPanelController.Instatce is { ShowNow: true };
            var open = isSeen ? PrivateUserCollection.Find(List.ActualUser) : null;
            if (open != null) RequestController.ReadPrivate(open);
            if (open != null && open != _open) Entry.Focus();
            _open = open;
        }

        /// <summary>Whoever comes to the tab goes on with his only talk. One that he is asked for waits until he agrees.</summary>
        private void ChooseOnlyOne()
        {
            var wasOpen = _isTabOpen;
            _isTabOpen = ChatPanelController.Instatce is { ShowNow: true, ActualChatType: ActualChatPanel.Private };
            if (wasOpen || !_isTabOpen || PrivateUserCollection.Find(List.ActualUser) != null) return;
            if (PrivateUserCollection.UserMessages is [{ Accepted: true } talk]) List.Choose(talk.UserName);
        }
    }
}
