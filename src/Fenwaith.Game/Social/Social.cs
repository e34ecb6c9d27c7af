using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the player shares with others: platoon, clan, chats and inbox. Creates these objects and connects them. They outlive scenes, because
/// platoons and chats continue during battles.
/// </summary>
public sealed class Social
{
    private static Social? _instance;

    private readonly PublicCalls _publicCalls;

    static Social()
    {
        PlayerData.RegisterReset(static () => _instance?.Clear());
        GameHost.GameStarting += static () => _instance = null;
    }

    private Social(UserSettings profile, UserManager account)
    {
        var messenger = new Messenger(account.Nickname);
        Notices = new(static () => ChatPanelController.Instance);
        var (platoonNotices, clanNotices, warNotices) =
            (Notices.In(ActualChatPanel.Platoon), Notices.In(ActualChatPanel.Clan), Notices.In(ActualChatPanel.BrigadeBattle));

        Contacts = new(messenger, profile, Notices);
        PlayerActivity = new(messenger);
        Inbox = new(messenger, Contacts);
        ChatBan = new(messenger, profile, Notices);
        PublicChat = new(messenger, Contacts, ChatBan, Notices.In(ActualChatPanel.Public));
        PrivateChats = new(messenger, Contacts, Inbox, ChatBan, CallLimiter, Notices.In(ActualChatPanel.Private));

        Platoon = new(messenger, Contacts, Inbox, platoonNotices);
        PlatoonInvitations = new(Platoon, messenger, Contacts, ChatBan, platoonNotices);
        PlatoonReadiness = new(Platoon, ChatBan, platoonNotices);
        PlatoonReunion = new(Platoon, messenger);

        Clan = new(messenger, profile, Contacts, Inbox, clanNotices);
        ClanFounding = new(messenger, profile, account.Wallet, Clan, ChatBan, clanNotices,
            static () => BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.CreateClan));
        ClanRecruiting = new(messenger, Clan, Notices);
        ClanAnswers = new(messenger, Clan, Inbox, clanNotices);
        Wars = new(messenger, Clan, warNotices);
        WarTeam = new(messenger, Contacts, Clan, Wars, warNotices);
        WarTeamSelection = new(messenger, Clan, Wars, WarTeam, warNotices);
        WarDeclaration = new(messenger, Clan, WarTeam, warNotices);
        WarEntry = new(messenger, Wars, WarTeam, Platoon, warNotices);
        WarCountdown = new(Wars, WarTeam, WarEntry, warNotices);
        ClanMembership = new(messenger, Clan, Inbox, Wars, Notices);

        ChatTabs = new(PublicChat, Inbox, Clan, Notices);
        NicknameTracker = new(messenger, Contacts, Platoon, PrivateChats, Clan, Inbox);

        var callVerifier = new CallVerifier(messenger, CallLimiter);
        _publicCalls = new(PublicChat, Contacts, PlayerActivity, Platoon, callVerifier);
        CallHandler = new(
            Contacts,
            _publicCalls.CreateHandlers(),
            new PrivateChatCalls(PrivateChats, callVerifier).CreateHandlers(),
            new PlatoonCalls(Platoon, PlatoonInvitations, PlatoonReunion, callVerifier, CallLimiter).CreateHandlers(),
            new ClanCalls(Clan, ClanAnswers, Inbox, callVerifier, CallLimiter, clanNotices).CreateHandlers(),
            new ClanWarCalls(Clan, WarTeam, WarTeamSelection, Inbox, CallLimiter, warNotices).CreateHandlers());

        Contacts.Blocking += LeavePlatoonWith; // lobby calls from blocked players are ignored
        Inbox.Loaded += MarkVisibleNotesAsSeen;
        Clan.Loaded += WarTeam.LoadAll;
        Clan.Cleared += ClanAnswers.Clear;
        Clan.Cleared += ClearWars;
        Platoon.Disbanded += static () => TeamPlay.Platoon = null;
        Wars.WarEnded += WarTeam.Load; // each war has its own team
    }

    public static Social Instance => _instance ??= new(UserSettings.Instance, UserManager.Instance);

    /// <summary>Limits the requests that lobby calls from other players can trigger.</summary>
    internal CallLimiter CallLimiter { get; } = new(static () => Clock.Now);
    internal LobbyCallHandler CallHandler { get; }
    internal NicknameTracker NicknameTracker { get; }

    /// <summary>The system messages of all chats.</summary>
    public NoticeBoard Notices { get; }
    public ChatTabs ChatTabs { get; }
    public Contacts Contacts { get; }
    public PlayerActivity PlayerActivity { get; }
    public PlayerInbox Inbox { get; }
    public ChatBan ChatBan { get; }
    public PublicChat PublicChat { get; }
    public PrivateChats PrivateChats { get; }

    public Platoon Platoon { get; }
    public PlatoonInvitations PlatoonInvitations { get; }
    public PlatoonReadiness PlatoonReadiness { get; }
    public PlatoonReunion PlatoonReunion { get; }

    public PlayerClan Clan { get; }
    public ClanFounding ClanFounding { get; }
    public ClanRecruiting ClanRecruiting { get; }
    public ClanAnswers ClanAnswers { get; }
    public ClanMembership ClanMembership { get; }
    public WarSchedule Wars { get; }
    public WarTeam WarTeam { get; }
    public WarTeamSelection WarTeamSelection { get; }
    public WarDeclaration WarDeclaration { get; }
    public WarEntry WarEntry { get; }
    public WarCountdown WarCountdown { get; }

    /// <summary>The players whose lobby calls are trusted at the moment.</summary>
    internal TrustedPlayers TrustedPlayers => new(Platoon.TeammateNick, Clan.MembersByNick, WarTeam.Players);

    /// <summary>Forgets everything about the player, because another one signs in. Scenes keep using the same objects.</summary>
    private void Clear()
    {
        CallLimiter.Clear();
        _publicCalls.Clear();
        PlayerActivity.Clear();
        PublicChat.Clear();
        PrivateChats.Clear();
        Inbox.Clear();
        Platoon.Clear();
        Clan.Clear(); // also clears what belongs to the clan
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

    /// <summary>
    /// Loads what has changed while the player was offline or in a battle. <see cref="PlatoonReunion"/> loads the messages of the platoon.
    /// </summary>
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
        PlatoonReadiness.Update(
            isPageOpen: Notices.In(ActualChatPanel.Platoon).IsChatVisible, isPageCovered: GameWindow.IsAnyOpen);
        PlatoonInvitations.Update();
        PlatoonReunion.Update();
    }
}
