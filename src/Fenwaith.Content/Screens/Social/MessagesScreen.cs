namespace Fenwaith.Content;

/// <summary>The page with all chats and the player's inbox, each in its own tab.</summary>
public static class MessagesScreen
{
    // The offset includes the panel's margin and shadow.
    private const float PanelWidth = 980, HiddenOffset = PanelWidth + 60;

    private const int NoTab = -1;

    public static Node Build(Social social, UserSettings profile)
    {
        var page = new SocialPage
        {
            TabStates = social.ChatTabs,
            ChatBan = social.ChatBan,
            ClanFounding = social.ClanActions.Founding,
            BusyListPolling = new(social.PlayerActivity),
        };
        // When the page opens, the player joins the others in the lobby. Some messages wait until it closes after a battle.
        page.Opened += static () => ChatManager.Instance?.OnChatPanelOpened();
        page.Closed += BattleReturn.OnChatPanelClosed;
        var socialTabs = new SocialTabs(page, social);
        var (chatTabs, inboxTab) = (socialTabs.BuildChats(profile), socialTabs.BuildInbox());
        var chatButtons = InputControls.BuildTabs(0, index => OpenChat(chatTabs[index].Id), [.. chatTabs.Select(static tab => tab.Name)]);
        var inboxButton = InputControls.BuildTabs(selectedIndex: NoTab, _ => page.Open(inboxTab.Id), inboxTab.Name);
        for (var i = 0; i < chatTabs.Length; i++) AddTab(page, chatTabs[i], chatButtons.Child(i));
        AddTab(page, inboxTab, inboxButton.Child(0));
        page.TabSelected += HighlightTab;
        return Pages.BuildSlidingPage("CommCenter", page, previewArea: null,
            Pages.BuildHeader(UiText.Messages, page.GoBack).SlideFrom(SlideAnimations.AboveScreen),
            Layout.Row(chatButtons, Layout.Space(), inboxButton).Width(PanelWidth).PinToCorner(PinPoint.TopRight).Named("MessageTabs")
                .SlideFrom(SlideAnimations.AboveScreen),
            BuildPanel(page.Tabs.Values.Select(static tab => tab.Content)).With(socialTabs.ConversationSelection)
                .PinToSide(isRight: true, PanelWidth, topMargin: Pages.ContentTop).SlideFrom(new(HiddenOffset, 0)));

        void OpenChat(ChatTab tab)
        {
            // checks for unread messages, so it has to run before the tab opens and marks them as read
            if (tab == ChatTab.Private) socialTabs.ConversationSelection.OnTabClicked();
            page.Open(tab);
        }

        void HighlightTab(ChatTab tab)
        {
            chatButtons.Get<SingleChoice>()!.Show(Array.FindIndex(chatTabs, chatTab => chatTab.Id == tab));
            inboxButton.Get<SingleChoice>()!.Show(tab == inboxTab.Id ? 0 : NoTab);
        }
    }

    private static void AddTab(SocialPage page, SocialTab tab, Node button)
    {
        var background = new RoundedPanel { Radius = 7.5f, Color = Theme.DangerColor };
        var dot = new Node("News", size: new(15, 15), isOn: false) { background }.Pin(PinPoint.TopRight, 4, 6);
        button.WithChildren(dot).With(InvitationRing.Create(dot, () => page.TabStates.GetUnreadCount(tab.Id)));
        page.Tabs.Add(tab.Id, new(tab.Content, button, dot));
    }

    /// <summary>The panel with the open tab. It says when the server is unreachable.</summary>
    private static Node BuildPanel(IEnumerable<Node> tabContents)
    {
        var serverNotice = ServerNotices.Create();
        serverNotice.MessageNode.Height(44).Add(new RoundedPanel { Radius = Theme.SmallRadius, Color = Theme.PrimaryColor.Fade(0.12f) });
        return Layout.Column([serverNotice.MessageNode, .. tabContents]).With(Frames.CreatePanel(), serverNotice).Named("Talk");
    }
}
