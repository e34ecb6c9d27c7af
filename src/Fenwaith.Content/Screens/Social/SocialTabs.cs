namespace Fenwaith.Content;

/// <summary>Builds the contents of all tabs, and connects them: an invitation in one tab opens another.</summary>
internal sealed class SocialTabs
{
    private readonly SocialPage _page;
    private readonly Social _social;
    private readonly PrivateChatTab _privateTab;
    private readonly PlayerActions _playerActions;

    public SocialTabs(SocialPage page, Social social)
    {
        _page = page;
        _social = social;
        _privateTab = new(page, social.PrivateChats, social.Inbox);
        _playerActions = new(page, _privateTab.Conversations, social.PrivateChats, social.PlatoonActions.Invitations);
    }

    public ConversationSelection ConversationSelection => _privateTab.Selection;

    public SocialTab BuildInbox() => new(ChatTab.Notification, UiText.Inbox,
        InboxTab.Build(_social.Inbox, _social.ClanActions.Answers, _social.Platoon, _playerActions));

    /// <summary>Builds all other tabs, in the order in which they are shown.</summary>
    public SocialTab[] BuildChats(UserSettings profile)
    {
        var platoonTab = new PlatoonTab(_social.Platoon, _social.PlatoonActions.Readiness, _social.PlatoonActions.Invitations, profile);
        var clanWarTab = CreateClanWarTab();
        return
        [
            new(ChatTab.Public, UiText.Public, PublicChatTab.Build(_social.PublicChat, CreatePlayerList(), OpenModeration)),
            new(ChatTab.Private, UiText.Private, _privateTab.Build(_playerActions, _social.Contacts, CreatePlayerList())),
            new(ChatTab.Platoon, UiText.Platoon, platoonTab.Build(CreatePlayerList(), StartPlatoonBattle)),
            new(ChatTab.Clan, UiText.Clan, CreateClanTab().Build(ShowWarOpponents)),
            new(ChatTab.BrigadeBattle, UiText.ClanWar, clanWarTab.Build()),
        ];

        void ShowWarOpponents()
        {
            _page.Open(ChatTab.BrigadeBattle);
            clanWarTab.ShowOpponents();
        }

        static void OpenModeration() => ModerationPage.Instance?.Open();
        static void StartPlatoonBattle() => ChatManager.Instance?.StartPlatoonBattle();
    }

    private ClanTab CreateClanTab()
    {
        var search = new ClanSearch(_social.Clan, _social.ClanActions.Recruiting);
        return new(_social.Clan)
        {
            Members = new(_social.Clan, _social.ClanActions.Membership, _playerActions),
            OtherPlayers = CreatePlayerList(isForClan: true),
            Search = search,
            CreationForm = new(_social.ClanActions.Founding, search),
        };
    }

    private ClanWarTab CreateClanWarTab()
    {
        var wars = _social.Wars;
        var opponents = new WarOpponents(_social.Clan, wars.Schedule, wars.Declaration);
        return new(_page, _social.Clan, wars.Schedule, wars.Team, opponents)
        {
            TeamSelection = wars.TeamSelection,
            Countdown = wars.Countdown,
            Notices = _social.Notices,
        };
    }

    private PlayerList CreatePlayerList(bool isForClan = false) =>
        new(_playerActions, _social.Contacts, _social.Clan, _social.ClanActions.Recruiting, _social.Notices) { IsForClan = isForClan };
}

/// <summary>A tab of the messages page: a chat or the inbox.</summary>
internal sealed record SocialTab(ChatTab Id, Phrase Name, Node Content);
