namespace Fenwaith.Content;

/// <summary>The frame of all social tabs: the way back and the title over the hangar, the tabs, and one wide panel below them.</summary>
public static class MessagesScreen
{
    private const float Width = 980;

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
        var marks = _tabs.Select((tab, place) => (tab, Mark(tabs.Child(place), tab)));
        var news = marks.Append((ActualChatPanel.Notification, Mark(inbox.Child(0), ActualChatPanel.Notification))).ToDictionary();

        var head = Dialogs.Head(Words.Messages, () => panel.GoBack()).SlidesFrom(Slides.Up, out var above);
        var row = Kit.Row(tabs, Kit.Space(), inbox).Wide(Width).PinCorner(1, 1).Named("MessageTabs");
        row.SlidesFrom(Slides.Up, out var aboveToo);
        // Nothing that is written here gets anywhere without a server.
        var away = MainMenuScreen.ServerLine(out var notice).High(44);
        away.Add(new Plate { Radius = Theme.SmallRadius, Color = Theme.Action.Fade(0.12f) });
        var body = Kit.Column([away, .. panes.Values]).With(Frames.Panel(), notice, choice).Named("Talk");
        body.PinSide(isRight: true, Width, above: Dialogs.BelowHead).SlidesFrom(new(Width + 60, 0), out var beside);
        var page = Pages.Sliding("CommCenter", out var slide, [above, aboveToo, beside], thing: null, head, row, body);
        panel = new() { Slide = slide, Panes = panes, NewsMarks = news, Tabs = tabOf, ShowTab = ShowTab };
        return page.With(panel);

        void OpenTab(int place)
        {
            if (_tabs[place] == ActualChatPanel.Private) PrivateChatTab.OnTapPrivateTab(); // while it still has its mark
            panel.Open(_tabs[place]);
        }

        void DeclareWar()
        {
            panel.Open(ActualChatPanel.BrigadeBattle);
            declare();
        }

        void ShowTab(ActualChatPanel tab)
        {
            tabs.Get<OneOf>()!.Show(Array.IndexOf(_tabs, tab));
            inbox.Get<OneOf>()!.Show(tab == ActualChatPanel.Notification ? 0 : -1);
        }
    }

    /// <summary>Something new waits behind a tab; how much, the button in the hangar tells.</summary>
    private static Node Mark(Node node, ActualChatPanel tab)
    {
        var mark = new Node("News", size: new(15, 15), on: false) { new Plate { Radius = 7.5f, Color = Theme.Bad } }.Pin(1, 1, 4, 6);
        node.And(mark).With(Ring(mark, () => NotificationController.NewsOf(tab)));
        return mark;
    }

    private static NewsRing Ring(Node mark, Func<int> news)
    {
        var ring = new Plate { Radius = 13, Color = Color.Clear, LineWidth = 2.5f };
        mark.Add(Frames.Stretched("Ring", ring));
        return new() { Ring = ring, News = news };
    }

    /// <summary>In the hangar.</summary>
    public static Node Button()
    {
        var button = Kit.Row(Parts.Sign(Signs.Chat, 24, Theme.Soft), Kit.Text(Words.Messages)).Named("Messages");
        return WithNews(button.Gap(16).Pad(18, 0).High(55).Press(static () => ChatPanelController.Instatce?.OpenWhereNew()));
    }

    /// <summary>How much is new in all messages, on the corner of the button that leads there: "9+" above nine.</summary>
    /// <param name="isGameResult">The page after a battle has no other messages, so it asks for the notes itself.</param>
    public static Node WithNews(Node button, bool isGameResult = false)
    {
        var count = Frames.Text("", 17, weight: FontWeight.SemiBold);
        var badge = Parts.Badge(count, Theme.Bad);
        var ring = Ring(badge, static () => NotificationController.AllNews);
        return button.And(badge).With(ring, new NewsBadge { Badge = badge, Ring = ring, Count = count, IsGameResult = isGameResult });
    }

    private sealed class NewsBadge : Component
    {
        public required Node Badge { get; init; }
        public required NewsRing Ring { get; init; }
        public required Label Count { get; init; }
        public bool IsGameResult { get; init; }

        private int _tabs;

        public override void Started()
        {
            _tabs = NotificationController.TabsWithNews;
            if (IsGameResult && !MenuAiManager.IsActiveAI) NotificationController.GetNotification();
        }

        public override void Frame()
        {
            var news = Ring.Count;
            Badge.IsOn = news > 0;
            Count.Text = news > 9 ? "9+" : news.ToString(CultureInfo.InvariantCulture);
            var tabs = NotificationController.TabsWithNews;
            // Once for each tab, until the player has looked there: a talk has many lines.
            if (tabs > _tabs && IsSpokenOf()) AudioController.Instance?.PlaySystemMessage();
            _tabs = tabs;
        }

        /// <summary>
        /// Not while the player sees the marks on the tabs. And what has waited for him must not keep the announcer from saying hello.
        /// </summary>
        private static bool IsSpokenOf() =>
            ChatPanelController.Instatce is { ShowNow: false } && MenuManager.Instance is { CanPlayWelcome: false };
    }
}
