namespace Fenwaith.Content;

/// <summary>The page with all chats and the player's inbox. Each has a tab; that of the inbox is apart, at the right end.</summary>
public static class MessagesScreen
{
    private const float PanelWidth = 980;

    public static Node Build(Social social, UserSettings profile)
    {
        var page = new ChatPanelController
        {
            TabStates = social.ChatTabs,
            ChatBan = social.ChatBan,
            ClanFounding = social.ClanActions.Founding,
            BusyListPolling = new(social.PlayerActivity),
        };
        page.Opened += static () => ChatManager.Instance?.OnPanelOpened();
        page.Closed += BattleReturn.OnChatPanelClosed;
        var privateTab = new PrivateChatTab(page, social.PrivateChats, social.Inbox);
        var actions = new PlayerActions(page, privateTab.Conversations, social.PrivateChats, social.PlatoonInvitations);
        var chats = BuildChats(page, privateTab, actions, social, profile);
        var inbox = new Tab(ActualChatPanel.Notification, UiText.Inbox,
            InboxTab.Build(social.Inbox, social.ClanActions.Answers, social.Platoon, actions));
        var chatRow = InputControls.BuildTabs(0, index => OpenChat(chats[index].Id), [.. chats.Select(static tab => tab.Name)]);
        var inboxRow = InputControls.BuildTabs(selectedIndex: -1, _ => page.Open(inbox.Id), inbox.Name);
        for (var i = 0; i < chats.Length; i++) chats[i].AddTo(page, chatRow.Child(i));
        inbox.AddTo(page, inboxRow.Child(0));
        page.TabSelected += HighlightTab;
        return Pages.BuildSlidingPage("CommCenter", page, previewArea: null,
            Pages.BuildHeader(UiText.Messages, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.Row(chatRow, Layout.Space(), inboxRow).Width(PanelWidth).PinToCorner(PinPoint.TopRight).Named("MessageTabs")
                .SlideFrom(SlideAnimations.AboveScreen),
            BuildPanel(page.Tabs.Values.Select(static tab => tab.Content)).With(privateTab.Selection)
                .PinToSide(isRight: true, PanelWidth, topMargin: Pages.ContentTop).SlideFrom(new(PanelWidth + 60, 0)));

        void OpenChat(ActualChatPanel tab)
        {
            // checks for unread messages, so it has to run before the tab opens and marks them as read
            if (tab == ActualChatPanel.Private) privateTab.Selection.OnTabClicked();
            page.Open(tab);
        }

        void HighlightTab(ActualChatPanel tab)
        {
            chatRow.Get<SingleChoice>()!.Show(Array.FindIndex(chats, chat => chat.Id == tab));
            inboxRow.Get<SingleChoice>()!.Show(tab == inbox.Id ? 0 : -1);
        }
    }

    /// <summary>Builds all tabs except for the inbox, in the order in which they are shown.</summary>
    private static Tab[] BuildChats(
        ChatPanelController page, PrivateChatTab privateTab, PlayerActions actions, Social social, UserSettings profile)
    {
        var clanSearch = new ClanSearch(social.Clan, social.ClanActions.Recruiting);
        var clanTab = new ClanTab(social.Clan)
        {
            Members = new(social.Clan, social.ClanActions.Membership, actions),
            OtherPlayers = CreatePlayerList(isForClan: true),
            Search = clanSearch,
            CreationForm = new(social.ClanActions.Founding, clanSearch),
        };
        var opponents = new WarOpponents(social.Clan, social.Wars.Schedule, social.Wars.Declaration);
        var clanWarTab = new ClanWarTab(page, social.Clan, social.Wars.Schedule, social.Wars.Team, opponents)
        {
            TeamSelection = social.Wars.TeamSelection,
            Countdown = social.Wars.Countdown,
            Notices = social.Notices,
        };
        var platoonTab = new PlatoonTab(social.Platoon, social.PlatoonReadiness, social.PlatoonInvitations, profile);
        return
        [
            new(ActualChatPanel.Public, UiText.Public, PublicChatTab.Build(social.PublicChat, CreatePlayerList(), OpenModeration)),
            new(ActualChatPanel.Private, UiText.Private, privateTab.Build(actions, social.Contacts, CreatePlayerList())),
            new(ActualChatPanel.Platoon, UiText.Platoon, platoonTab.Build(CreatePlayerList(), StartPlatoonBattle)),
            new(ActualChatPanel.Clan, UiText.Clan, clanTab.Build(DeclareWar)),
            new(ActualChatPanel.BrigadeBattle, UiText.ClanWar, clanWarTab.Build()),
        ];

        PlayerList CreatePlayerList(bool isForClan = false) =>
            new(actions, social.Contacts, social.Clan, social.ClanActions.Recruiting, social.Notices) { IsForClan = isForClan };

        void DeclareWar()
        {
            page.Open(ActualChatPanel.BrigadeBattle);
            clanWarTab.ShowOpponents();
        }

        static void OpenModeration() => BanManagerController.Instance?.Open();
        static void StartPlatoonBattle() => ChatManager.Instance?.StartPlatoonBattle();
    }

    /// <summary>The panel with the open tab. Messages can't be sent without a server, so it says when the server is unreachable.</summary>
    private static Node BuildPanel(IEnumerable<Node> tabContents)
    {
        var serverNotice = TopPanel.CreateServerNotice();
        serverNotice.MessageNode.Height(44).Add(new RoundedPanel { Radius = Theme.SmallRadius, Color = Theme.PrimaryColor.Fade(0.12f) });
        return Layout.Column([serverNotice.MessageNode, .. tabContents]).With(Frames.CreatePanel(), serverNotice).Named("Talk");
    }

    private sealed record Tab(ActualChatPanel Id, Phrase Name, Node Content)
    {
        public void AddTo(ChatPanelController page, Node button) => page.Tabs.Add(Id, new(Content, button, AddUnreadDot(page, button)));

        /// <summary>Adds a dot for unread messages to the tab's button. Their number is only shown in the hangar.</summary>
        private Node AddUnreadDot(ChatPanelController page, Node button)
        {
            var background = new RoundedPanel { Radius = 7.5f, Color = Theme.DangerColor };
            var dot = new Node("News", size: new(15, 15), isOn: false) { background }.Pin(PinPoint.TopRight, 4, 6);
            button.WithChildren(dot).With(InvitationRing.Create(dot, () => page.TabStates.GetUnreadCount(Id)));
            return dot;
        }
    }
}
