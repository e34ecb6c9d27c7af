namespace Fenwaith.Content;

/// <summary>The page with all social tabs. It consists of a back button, the title, the tabs, and a wide panel below them.</summary>
public static class MessagesScreen
{
    private const float PanelWidth = 980;

    /// <summary>The tabs for chats. The inbox has a separate tab, at the right end of the row.</summary>
    private static readonly ActualChatPanel[] _chatTabs =
    [
        ActualChatPanel.Public,
        ActualChatPanel.Private,
        ActualChatPanel.Platoon,
        ActualChatPanel.Clan,
        ActualChatPanel.BrigadeBattle,
    ];

    public static Node Build()
    {
        var chatTabs = InputControls.BuildTabs(0, static index => OpenChatTab(_chatTabs[index]),
            UiText.Public, UiText.Private, UiText.Platoon, UiText.Clan, UiText.ClanWar);
        var inboxTab = InputControls.BuildTabs(-1, static _ => OpenTab(ActualChatPanel.Notification), UiText.Inbox);
        var privateTab = new PrivateChatTab();
        var clanWarTab = new ClanWarTab();
        var tabButtons = _chatTabs.Select((tab, index) => (tab, chatTabs.Child(index))).ToDictionary();
        var page = new ChatPanelController
        {
            Slide = new(),
            TabButtons = tabButtons,
            UnreadMarkers = AddUnreadDots([.. tabButtons, new(ActualChatPanel.Notification, inboxTab.Child(0))]),
            TabContents = new Dictionary<ActualChatPanel, Node>
            {
                [ActualChatPanel.Public] = PublicChatTab.Build(),
                [ActualChatPanel.Private] = privateTab.Build(),
                [ActualChatPanel.Platoon] = PlatoonTab.Build(),
                [ActualChatPanel.Clan] = ClanTab.Build(DeclareWar),
                [ActualChatPanel.BrigadeBattle] = clanWarTab.Build(),
                [ActualChatPanel.Notification] = InboxTab.Build(),
            },
            HighlightTab = HighlightTab,
        };
        return Pages.BuildSlidingPage("CommCenter", page, previewArea: null,
            Dialogs.BuildPageHeader(UiText.Messages, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.Row(chatTabs, Layout.Space(), inboxTab).Width(PanelWidth).PinToCorner(1, 1).Named("MessageTabs")
                .SlideFrom(SlideAnimations.AboveScreen),
            BuildPanel(page.TabContents.Values).With(privateTab.Selection)
                .PinToSide(isRight: true, PanelWidth, topMargin: Dialogs.ContentTop).SlideFrom(new(PanelWidth + 60, 0)));

        void DeclareWar()
        {
            OpenTab(ActualChatPanel.BrigadeBattle);
            clanWarTab.ShowOpponents();
        }

        void HighlightTab(ActualChatPanel tab)
        {
            chatTabs.Get<SingleChoice>()!.Show(Array.IndexOf(_chatTabs, tab));
            inboxTab.Get<SingleChoice>()!.Show(tab == ActualChatPanel.Notification ? 0 : -1);
        }
    }

    private static void OpenTab(ActualChatPanel tab) => ChatPanelController.Instatce?.Open(tab);

    private static void OpenChatTab(ActualChatPanel tab)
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

    /// <summary>
    /// Adds a dot to each tab, which is visible while the tab has unread messages. Their number is only shown in the hangar.
    /// </summary>
    private static Dictionary<ActualChatPanel, Node> AddUnreadDots(KeyValuePair<ActualChatPanel, Node>[] tabButtons)
    {
        var dots = new Dictionary<ActualChatPanel, Node>();
        foreach (var (tab, button) in tabButtons)
        {
            var background = new RoundedPanel { Radius = 7.5f, Color = Theme.DangerColor };
            var dot = new Node("News", size: new(15, 15), isOn: false) { background }.Pin(1, 1, 4, 6);
            button.WithChildren(dot).With(InvitationRing.Create(dot, () => ChatTabs.GetUnreadCount(tab)));
            dots[tab] = dot;
        }
        return dots;
    }
}
