namespace Fenwaith.Content;

/// <summary>The page with all social tabs. It consists of a back button, the title, the tabs, and a wide panel below them.</summary>
public static class MessagesScreen
{
    private const float PanelWidth = 980;

    private static readonly ActualChatPanel[] _tabs =
    [
        ActualChatPanel.Public,
        ActualChatPanel.Private,
        ActualChatPanel.Platoon,
        ActualChatPanel.Clan,
        ActualChatPanel.BrigadeBattle,
    ];

    public static Node Build()
    {
        ChatPanelController panel = null!;
        var talks = PrivateChatTab.Build(out var choice);
        var war = ClanWarTab.Build(out var declare);
        var panes = new Dictionary<ActualChatPanel, Node>
        {
            [ActualChatPanel.Public] = PublicChatTab.Build(),
            [ActualChatPanel.Private] = talks,
            [ActualChatPanel.Platoon] = PlatoonTab.Build(),
            [ActualChatPanel.Clan] = ClanTab.Build(DeclareWar),
            [ActualChatPanel.BrigadeBattle] = war,
            [ActualChatPanel.Notification] = InboxTab.Build(),
        };
        var tabs = Choices.Tabs(0, OpenTab,
            Words.Public, Words.Private, Words.Platoon, Words.Clan, Words.ClanWar);
        var inbox = Choices.Tabs(-1, _ => panel.Open(ActualChatPanel.Notification), Words.Inbox);
        var tabOf = _tabs.Select((tab, place) => (tab, tabs.Child(place))).ToDictionary();
        var marks = _tabs.Select((tab, place) => (tab, AddUnreadDot(tabs.Child(place), tab)));
        var news = marks.Append((ActualChatPanel.Notification, AddUnreadDot(inbox.Child(0), ActualChatPanel.Notification)))
            .ToDictionary();

        var head = Dialogs.Header(Words.Messages, () => panel.GoBack()).SlidesFrom(Slides.Up, out var above);
        var row = Kit.Row(tabs, Kit.Space(), inbox).Width(PanelWidth).PinCorner(1, 1).Named("MessageTabs");
        row.SlidesFrom(Slides.Up, out var aboveToo);
        // Messages can't be sent without a server, so the page says when the server is unreachable.
        var away = MainMenuScreen.ServerLine(out var notice).Height(44);
        away.Add(new RoundBox { Radius = Theme.SmallRadius, Color = Theme.Action.Fade(0.12f) });
        var body = Kit.Column([away, .. panes.Values]).With(Frames.Panel(), notice, choice)
            .Named("Talk");
        body.PinSide(isRight: true, PanelWidth, above: Dialogs.BelowHeader)
            .SlidesFrom(new(PanelWidth + 60, 0), out var beside);
        var page = Pages.Sliding("CommCenter", out var slide, [above, aboveToo, beside], thing: null,
            head, row, body);
        panel = new()
        {
            Slide = slide,
            Panes = panes,
            NewsMarks = news,
            Tabs = tabOf,
            ShowTab = ShowTab,
        };
        return page.With(panel);

        void OpenTab(int place)
        {
            // has to be called before the tab loses its unread dot
            if (_tabs[place] == ActualChatPanel.Private) PrivateChatTab.OnTapPrivateTab();
            panel.Open(_tabs[place]);
        }

        void DeclareWar()
        {
            panel.Open(ActualChatPanel.BrigadeBattle);
            declare();
        }

        void ShowTab(ActualChatPanel tab)
        {
            tabs.Get<SingleChoice>()!.Show(Array.IndexOf(_tabs, tab));
            inbox.Get<SingleChoice>()!.Show(tab == ActualChatPanel.Notification ? 0 : -1);
        }
    }

    /// <summary>
    /// Adds a dot to a tab, which is visible while the tab has unread messages. Their number is only shown in the hangar.
    /// </summary>
    private static Node AddUnreadDot(Node node, ActualChatPanel tab)
    {
        var mark = new Node("News", size: new(15, 15), on: false)
        {
            new RoundBox { Radius = 7.5f, Color = Theme.Bad },
        }.Pin(1, 1, 4, 6);
        node.And(mark).With(CreateInvitationRing(mark, () => NotificationController.GetUnreadCount(tab)));
        return mark;
    }

    private static InvitationRing CreateInvitationRing(Node mark, Func<int> news)
    {
        var ring = new RoundBox { Radius = 13, Color = Color.Clear, LineWidth = 2.5f };
        mark.Add(Frames.Stretched("Ring", ring));
        return new() { Ring = ring, GetCount = news };
    }

    /// <summary>The button in the hangar that opens the messages.</summary>
    public static Node Button()
    {
        var button = Kit.Row(Parts.Icon(IconSet.Chat, 24, Theme.Soft), Kit.Text(Words.Messages)).Named("Messages");
        return WithUnreadBadge(button.Gap(16).Pad(18, 0).Height(55).Clickable(static () => ChatPanelController.Instatce?.OpenUnreadTab()));
    }

    /// <summary>
    /// Adds a badge with the number of new messages to the corner of a button. It shows "9+" if there are more than nine.
    /// </summary>
    /// <param name="isGameResult">Whether the button is on the results page, where nothing else fetches messages.</param>
    public static Node WithUnreadBadge(Node button, bool isGameResult = false)
    {
        var count = Frames.Text("", 17, weight: FontWeight.SemiBold);
        var badge = Parts.Badge(count, Theme.Bad);
        var ring = CreateInvitationRing(badge, static () => NotificationController.UnreadCount);
        return button.And(badge)
            .With(ring, new UnreadBadge { Badge = badge, InvitationRing = ring, Count = count, IsGameResult = isGameResult });
    }

    private sealed class UnreadBadge : Component
    {
        public required Node Badge { get; init; }
        public required InvitationRing InvitationRing { get; init; }
        public required Label Count { get; init; }
        public bool IsGameResult { get; init; }

        private int _tabs;

        public override void Started()
        {
            _tabs = NotificationController.UnreadTabCount;
            if (IsGameResult && !MenuAiManager.IsActiveAI) NotificationController.GetNotification();
        }

        public override void Frame()
        {
            var news = InvitationRing.Count;
            Badge.IsOn = news > 0;
            Count.Text = news > 9 ? "9+" : news.ToString(CultureInfo.InvariantCulture);
            var tabs = NotificationController.UnreadTabCount;
            // New messages are announced once for each tab until the player opens the tab, and not for each message of a conversation.
            if (tabs > _tabs && IsAnnounced()) AudioController.Instance?.PlaySystemMessage();
            _tabs = tabs;
        }

        /// <summary>
        /// Whether the announcer may mention new messages. While the messages page is open, the dots on the tabs are enough. Until the
        /// announcer has welcomed the player, an announcement would replace the welcome.
        /// </summary>
        private static bool IsAnnounced() =>
            ChatPanelController.Instatce is { ShowNow: false } && MenuManager.Instance is { CanPlayWelcome: false };
    }
}
