namespace Fenwaith.Content;

/// <summary>The page with all social tabs. It consists of a back button, the title, the tabs, and a wide panel below them.</summary>
public static class MessagesScreen
{
    private const float PanelWidth = 980;

    public static Node Build()
    {
        var privateTab = new PrivateChatTab();
        var clanWarTab = new ClanWarTab();
        Tab[] chats =
        [
            new(ActualChatPanel.Public, UiText.Public, PublicChatTab.Build()),
            new(ActualChatPanel.Private, UiText.Private, privateTab.Build()),
            new(ActualChatPanel.Platoon, UiText.Platoon, PlatoonTab.Build()),
            new(ActualChatPanel.Clan, UiText.Clan, ClanTab.Build(DeclareWar)),
            new(ActualChatPanel.BrigadeBattle, UiText.ClanWar, clanWarTab.Build()),
        ];
        var inbox = new Tab(ActualChatPanel.Notification, UiText.Inbox, InboxTab.Build());
        var chatRow = InputControls.BuildTabs(0, index => OpenChat(chats[index].Id), [.. chats.Select(static tab => tab.Name)]);
        var inboxRow = InputControls.BuildTabs(-1, static _ => OpenTab(ActualChatPanel.Notification), inbox.Name);
        var page = new ChatPanelController
        {
            Slide = new(),
            Tabs = chats.Select((chat, index) => chat.CreateView(chatRow.Child(index)))
                .Append(inbox.CreateView(inboxRow.Child(0))).ToDictionary(),
            HighlightTab = HighlightTab,
        };
        return Pages.BuildSlidingPage("CommCenter", page, previewArea: null,
            Pages.BuildHeader(UiText.Messages, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.Row(chatRow, Layout.Space(), inboxRow).Width(PanelWidth).PinToCorner(1, 1).Named("MessageTabs")
                .SlideFrom(SlideAnimations.AboveScreen),
            BuildPanel(page.Tabs.Values.Select(static tab => tab.Content)).With(privateTab.Selection)
                .PinToSide(isRight: true, PanelWidth, topMargin: Pages.ContentTop).SlideFrom(new(PanelWidth + 60, 0)));

        void DeclareWar()
        {
            OpenTab(ActualChatPanel.BrigadeBattle);
            clanWarTab.ShowOpponents();
        }

        void HighlightTab(ActualChatPanel tab)
        {
            chatRow.Get<SingleChoice>()!.Show(Array.FindIndex(chats, chat => chat.Id == tab));
            inboxRow.Get<SingleChoice>()!.Show(tab == inbox.Id ? 0 : -1);
        }
    }

    private static void OpenTab(ActualChatPanel tab) => ChatPanelController.Instatce?.Open(tab);

    private static void OpenChat(ActualChatPanel tab)
    {
        // checks for unread messages, so it has to run before the tab opens and marks them as read
        if (tab == ActualChatPanel.Private) ConversationSelection.OnTapPrivateTab();
        OpenTab(tab);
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
        public (ActualChatPanel Id, ChatTabView View) CreateView(Node button) => (Id, new(Content, button, AddUnreadDot(button)));

        /// <summary>Adds a dot for unread messages to the tab's button. Their number is only shown in the hangar.</summary>
        private Node AddUnreadDot(Node button)
        {
            var background = new RoundedPanel { Radius = 7.5f, Color = Theme.DangerColor };
            var dot = new Node("News", size: new(15, 15), isOn: false) { background }.Pin(1, 1, 4, 6);
            button.WithChildren(dot).With(InvitationRing.Create(dot, () => ChatTabs.GetUnreadCount(Id)));
            return dot;
        }
    }
}
