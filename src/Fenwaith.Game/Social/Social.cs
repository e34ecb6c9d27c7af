using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the player shares with others: platoon, clan, chats and inbox. Creates these objects on first use, and connects them. They outlive
/// scenes, because platoons and chats continue during battles.
/// </summary>
public sealed class Social
{
    private static Social? _instance;

    private readonly UserSettings _profile;
    private readonly Wallet _wallet;

    static Social()
    {
        PlayerData.RegisterReset(static () => _instance?.Clear());
        GameHost.GameStarting += static () => _instance = null;
    }

    private Social(UserSettings profile, UserManager account)
    {
        _profile = profile;
        _wallet = account.Wallet;
        Messenger = new(account.Nickname);
        ConnectEvents();
    }

    private void ConnectEvents()
    {
        Contacts.Blocking += LeavePlatoonWith; // lobby calls from blocked players are ignored
        Inbox.Loaded += MarkVisibleNotesAsSeen;
        Platoon.Disbanded += static () => TeamPlay.Platoon = null;
        Clan.Loaded += WarTeam.LoadAll;
        Clan.Cleared += ClanAnswers.Clear;
        Clan.Cleared += ClearWars;
        Wars.WarEnded += WarTeam.Load; // each war has its own team
    }

    public static Social Instance => _instance ??= new(UserSettings.Instance, UserManager.Instance);

    internal Messenger Messenger { get; }

    /// <summary>The system messages of all chats.</summary>
    public NoticeBoard Notices => field ??= new(static () => ChatPanelController.Instance);
    private ChatNotices PlatoonNotices => Notices.In(ActualChatPanel.Platoon);
    private ChatNotices ClanNotices => Notices.In(ActualChatPanel.Clan);
    private ChatNotices WarNotices => Notices.In(ActualChatPanel.BrigadeBattle);

    public ChatTabs ChatTabs => field ??= new(PublicChat, Inbox, Clan, Notices);
    public Contacts Contacts => field ??= new(Messenger, _profile, Notices);
    public PlayerActivity PlayerActivity => field ??= new(Messenger, Contacts, Clan, CallLimiter);
    internal NicknameTracker NicknameTracker => field ??= new(Messenger, Contacts, Platoon, PrivateChats, Clan, Inbox);
    public PlayerInbox Inbox => field ??= new(Messenger, Contacts);
    public ChatBan ChatBan => field ??= new(Messenger, _profile, Notices);
    public PublicChat PublicChat => field ??= new(Messenger, Contacts, ChatBan, Notices.In(ActualChatPanel.Public));
    public PrivateChats PrivateChats =>
        field ??= new(Messenger, Contacts, Inbox, ChatBan, CallLimiter, Notices.In(ActualChatPanel.Private));

    public Platoon Platoon => field ??= new(Messenger, Contacts, Inbox, PlatoonNotices);
    public PlatoonInvitations PlatoonInvitations => field ??= new(Platoon, Messenger, Contacts, ChatBan, PlatoonNotices);
    public PlatoonReadiness PlatoonReadiness => field ??= new(Platoon, ChatBan, PlatoonNotices);
    public PlatoonReunion PlatoonReunion => field ??= new(Platoon, Messenger);

    public PlayerClan Clan => field ??= new(Messenger, _profile, Contacts, Inbox, ClanNotices);
    public ClanFounding ClanFounding => field ??= new(Messenger, _profile, _wallet, Clan, ChatBan, ClanNotices,
        isPriceReserved: static () => BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.CreateClan));
    public ClanRecruiting ClanRecruiting => field ??= new(Messenger, Clan, Notices);
    public ClanAnswers ClanAnswers => field ??= new(Messenger, Clan, Inbox, ClanNotices);
    public ClanMembership ClanMembership => field ??= new(Messenger, Clan, Inbox, Wars, Notices);

    public WarSchedule Wars => field ??= new(Messenger, Clan, WarNotices);
    public WarTeam WarTeam => field ??= new(Messenger, Contacts, Clan, Wars, WarNotices);
    public WarTeamSelection WarTeamSelection => field ??= new(Messenger, _profile, Clan, Wars, WarTeam, WarNotices);
    public WarDeclaration WarDeclaration => field ??= new(Messenger, Clan, WarTeam, WarNotices);
    public WarEntry WarEntry => field ??= new(Messenger, Wars, WarTeam, Platoon, WarNotices);
    public WarCountdown WarCountdown => field ??= new(Wars, WarTeam, WarEntry, WarNotices);

    /// <summary>Limits the requests that lobby calls from other players can trigger.</summary>
    internal CallLimiter CallLimiter { get; } = new(static () => Clock.Now);
    private CallVerifier CallVerifier => field ??= new(Messenger, CallLimiter);
    private PublicCalls PublicCalls => field ??= new(PublicChat, PlayerActivity, Platoon, CallVerifier);
    internal LobbyCallHandler CallHandler => field ??= new(
        Contacts,
        PublicCalls.CreateHandlers(),
        new PrivateChatCalls(PrivateChats, CallVerifier).CreateHandlers(),
        new PlatoonCalls(Platoon, PlatoonInvitations, PlatoonReunion, CallVerifier, CallLimiter).CreateHandlers(),
        new ClanCalls(Clan, ClanAnswers, WarTeam, WarTeamSelection, Inbox, CallVerifier, CallLimiter, Notices).CreateHandlers());

    /// <summary>The players whose lobby calls are trusted at the moment.</summary>
    internal TrustedPlayers TrustedPlayers => new(Platoon.TeammateNick, Clan.MembersByNick, WarTeam.Players);

    /// <summary>Forgets everything about the player, because another one signs in. Scenes keep using the same objects.</summary>
    private void Clear()
    {
        CallLimiter.Clear();
        PublicCalls.Clear();
        PlayerActivity.Clear();
        PublicChat.Clear();
        PrivateChats.Clear();
        Inbox.Clear();
        Platoon.Clear();
        Clan.Clear(); // also clears the clan's wars
        ClanFounding.Clear();
        Notices.Clear();
    }

    internal void ClearWars()
    {
        Wars.Clear();
        WarTeam.Clear();
        WarDeclaration.Clear();
        WarCountdown.Clear();
    }

    private void LeavePlatoonWith(string nick)
    {
        if (nick == Platoon.TeammateNick) Platoon.Leave();
    }

    private void MarkVisibleNotesAsSeen()
    {
        if (Notices.In(ActualChatPanel.Notification).IsChatVisible) Inbox.MarkAllAsSeen();
    }

    /// <summary>Loads what has changed while the player was away. <see cref="PlatoonReunion"/> loads the platoon's messages.</summary>
    internal void Refresh()
    {
        NicknameTracker.Refresh();
        Inbox.Load();
        PublicChat.HasNewMessages = true; // there may be some
        foreach (var chat in PrivateChats.All) PrivateChats.FetchMessages(chat.UserName);
        Clan.Load();
    }

    /// <summary>Called in each frame while the player is in the menu.</summary>
    internal void Update()
    {
        CallLimiter.Update();
        ChatBan.Update();
        UpdatePlatoon();
        WarCountdown.Update();
    }

    internal void UpdatePlatoon()
    {
        if (Platoon.State.Stage == PlatoonStage.Alone) return;
        PlatoonReadiness.Update(isPageOpen: PlatoonNotices.IsChatVisible, isPageCovered: GameWindow.IsAnyOpen);
        PlatoonInvitations.Update();
        PlatoonReunion.Update();
    }
}
