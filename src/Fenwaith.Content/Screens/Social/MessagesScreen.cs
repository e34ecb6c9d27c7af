namespace Fenwaith.Content;

/// <summary>The page with all social tabs. It consists of a back button, the title, the tabs, and a wide panel below them.</summary>
public static class MessagesScreen
{
    private const float PanelWidth = 980;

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
        ChatPanelController controller = null!;
        var privateTab = PrivateChatTab.Build(out var conversationSelection);
        var clanWarTab = ClanWarTab.Build(out var showOpponents);
        var tabContents = new Dictionary<ActualChatPanel, Node>
        {
            [ActualChatPanel.Public] = PublicChatTab.Build(),
            [ActualChatPanel.Private] = privateTab,
            [ActualChatPanel.Platoon] = PlatoonTab.Build(),
            [ActualChatPanel.Clan] = ClanTab.Build(DeclareWar),
            [ActualChatPanel.BrigadeBattle] = clanWarTab,
            [ActualChatPanel.Notification] = InboxTab.Build(),
        };
        var tabs = InputControls.BuildTabs(0, OpenTab,
            UiText.Public, UiText.Private, UiText.Platoon, UiText.Clan, UiText.ClanWar);
        var inboxTab = InputControls.BuildTabs(-1, _ => controller.Open(ActualChatPanel.Notification), UiText.Inbox);
        var tabNodes = _chatTabs.Select((tab, index) => (tab, tabs.Child(index))).ToDictionary();
        var unreadDots = _chatTabs.Select((tab, index) => (tab, AddUnreadDot(tabs.Child(index), tab)));
        var allUnreadDots = unreadDots.Append((ActualChatPanel.Notification, AddUnreadDot(inboxTab.Child(0), ActualChatPanel.Notification)))
            .ToDictionary();

        var header = Dialogs.BuildPageHeader(UiText.Messages, () => controller.GoBack())
            .SlideFrom(SlideAnimations.AboveScreen, out var headerAnimator);
        var tabRow = Layout.Row(tabs, Layout.Space(), inboxTab).Width(PanelWidth).PinToCorner(1, 1).Named("MessageTabs");
        tabRow.SlideFrom(SlideAnimations.AboveScreen, out var tabsAnimator);
        // Messages can't be sent without a server, so the page says when the server is unreachable.
        var serverNotice = MainMenuScreen.BuildServerNoticeLine(out var notice).Height(44);
        serverNotice.Add(new RoundedPanel { Radius = Theme.SmallRadius, Color = Theme.PrimaryColor.Fade(0.12f) });
        var messagePanel = Layout.Column([serverNotice, .. tabContents.Values]).With(Frames.CreatePanel(), notice, conversationSelection)
            .Named("Talk");
        messagePanel.PinToSide(isRight: true, PanelWidth, topMargin: Dialogs.ContentTop)
            .SlideFrom(new(PanelWidth + 60, 0), out var panelAnimator);
        var page = Pages.BuildSlidingPage("CommCenter", out var pageAnimator, [headerAnimator, tabsAnimator, panelAnimator],
            previewArea: null,
            header, tabRow, messagePanel);
        controller = new()
        {
            Slide = pageAnimator,
            TabContents = tabContents,
            UnreadMarkers = allUnreadDots,
            TabButtons = tabNodes,
            HighlightTab = ShowTab,
        };
        return page.With(controller);

        void OpenTab(int index)
        {
            // checks for unread messages, so it has to run before the tab opens and marks them as read
            if (_chatTabs[index] == ActualChatPanel.Private) PrivateChatTab.OnTapPrivateTab();
            controller.Open(_chatTabs[index]);
        }

        void DeclareWar()
        {
            controller.Open(ActualChatPanel.BrigadeBattle);
            showOpponents();
        }

        void ShowTab(ActualChatPanel tab)
        {
            tabs.Get<SingleChoice>()!.Show(Array.IndexOf(_chatTabs, tab));
            inboxTab.Get<SingleChoice>()!.Show(tab == ActualChatPanel.Notification ? 0 : -1);
        }
    }

    /// <summary>
    /// Adds a dot to a tab, which is visible while the tab has unread messages. Their number is only shown in the hangar.
    /// </summary>
    private static Node AddUnreadDot(Node node, ActualChatPanel tab)
    {
        var dot = new Node("News", size: new(15, 15), isOn: false)
        {
            new RoundedPanel { Radius = 7.5f, Color = Theme.DangerColor },
        }.Pin(1, 1, 4, 6);
        node.WithChildren(dot).With(CreateInvitationRing(dot, () => NotificationController.GetUnreadCount(tab)));
        return dot;
    }

    private static InvitationRing CreateInvitationRing(Node badge, Func<int> getCount)
    {
        var ring = new RoundedPanel { Radius = 13, Color = Color.Clear, BorderWidth = 2.5f };
        badge.Add(Frames.CreateStretchedNode("Ring", ring));
        return new() { Ring = ring, GetCount = getCount };
    }

    /// <summary>The button in the hangar that opens the messages.</summary>
    public static Node BuildMessagesButton()
    {
        var button = Layout.Row(UiElements.BuildIcon(IconSet.Chat, 24, Theme.MutedText), Layout.Text(UiText.Messages)).Named("Messages");
        return WithUnreadBadge(button.Gap(16).Pad(18, 0).Height(55)
            .MakeClickable(static () => ChatPanelController.Instatce?.OpenUnreadTab()));
    }

    /// <summary>
    /// Adds a badge with the number of new messages to the corner of a button. It shows "9+" if there are more than nine.
    /// </summary>
    /// <param name="isGameResult">Whether the button is on the results page, where nothing else fetches messages.</param>
    public static Node WithUnreadBadge(Node button, bool isGameResult = false)
    {
        var countLabel = Frames.CreateLabel("", 17, weight: FontWeight.SemiBold);
        var badge = UiElements.BuildBadge(countLabel, Theme.DangerColor);
        var ring = CreateInvitationRing(badge, static () => NotificationController.UnreadCount);
        return button.WithChildren(badge)
            .With(ring, new UnreadBadge { Badge = badge, InvitationRing = ring, CountLabel = countLabel, IsGameResult = isGameResult });
    }

    private sealed class UnreadBadge : Component
    {
        public required Node Badge { get; init; }
        public required InvitationRing InvitationRing { get; init; }
        public required Label CountLabel { get; init; }
        public bool IsGameResult { get; init; }

        private int _unreadTabCount;

        public override void OnStarted()
        {
            _unreadTabCount = NotificationController.UnreadTabCount;
            if (IsGameResult && !MenuAiManager.IsActiveAI) NotificationController.GetNotification();
        }

        public override void OnFrame()
        {
            var messageCount = InvitationRing.MessageCount;
            Badge.IsOn = messageCount > 0;
            CountLabel.Text = messageCount > 9 ? "9+" : messageCount.ToString(CultureInfo.InvariantCulture);
            var tabCount = NotificationController.UnreadTabCount;
            // New messages are announced once for each tab until the player opens it, not for every message.
            if (tabCount > _unreadTabCount && CanAnnounceMessages()) AudioController.Instance?.PlaySystemMessage();
            _unreadTabCount = tabCount;
        }

        /// <summary>
        /// Whether the announcer may mention new messages: not while the messages page is open, and not before the announcer has welcomed
        /// the player.
        /// </summary>
        private static bool CanAnnounceMessages() =>
            ChatPanelController.Instatce is { ShowNow: false } && MenuManager.Instance is { CanPlayWelcome: false };
    }
}
