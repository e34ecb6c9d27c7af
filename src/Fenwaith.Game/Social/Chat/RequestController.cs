using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles remote calls from other players in the main menu.</summary>
public static partial class RequestController
{
    /// <summary>Maximum number of system messages that are kept for each chat.</summary>
    private const int MaxNotices = 20;

    /// <summary>Minimum interval in seconds between requests to the server that are triggered by calls from clan members.</summary>
    private const double ClanInterval = 2;

    /// <summary>Minimum interval in seconds between requests to the server that are triggered by calls that anyone can send.</summary>
    private const double StrangerInterval = 30;

    private static readonly List<(ActualChatPanel Tab, ChatMessage Line)> _notices = [];

    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private static readonly HashSet<string> _moderators = [];

    // The handler of each call gets the caller's nick and the fields of the call. It ignores fields that name the caller or the receiver,
    // because the room server identifies both reliably.
    private static readonly Dictionary<LobbyCall, Action<string, string[]>> _calls = new()
    {
        [LobbyCalls.SendAllChatMessage] = static (_, _) => PublicMessages.HasNewMessages = true,
        [LobbyCalls.SendNewVulgarWord] = static (from, fields) => AddForbiddenWord(from, fields[0]),
        [LobbyCalls.SendILeftFromApp] = static (from, _) =>
        {
            UserRelations.MarkAsLeft(from);
            PlatoonController.MateLeft(from);
        },

        // These calls report changes in the clan, which is then loaded from the server again.
        [LobbyCalls.SendRefreshClanUsers] = static (_, _) => ReloadClan(),
        [LobbyCalls.SendDismissClan] = static (_, _) => ReloadClan(),
        [LobbyCalls.SendExclusionFromClan] = static (_, _) =>
        {
            ReloadClan();
            ReloadInbox();
        },
        [LobbyCalls.ClanInvitationDone] = static (_, fields) =>
        {
            ReloadClan();
            ReloadJoinRequests();
            ClanManager.OnRequestAnswered(fields[0], GetField(fields, 1));
        },
        [LobbyCalls.ClanAcceptUserRequest] = static (_, _) =>
        {
            CallLimiter.Run("new clan", StrangerInterval, static () => ClanManager.Setup());
            ReloadInbox();
        },

        // These calls are sent to everybody, but only members of the clan that they name handle them.
        [LobbyCalls.AcceptClanInvitation] = static (from, fields) => ReloadIfOwnClan(from, fields),
        [LobbyCalls.SendILeaveFromClan] = static (from, fields) => ReloadIfOwnClan(from, fields),
        [LobbyCalls.SendNotAcceptClanInvitation] = static (from, fields) => HandleInvitationDeclined(from, GetField(fields, 1)),

        [LobbyCalls.SendClanInvitation] = static (_, _) => ReloadInbox(),
        [LobbyCalls.SendClanRequest] = static (_, _) => ReloadInbox(),
        [LobbyCalls.ClanNotAcceptUserRequest] = static (_, _) => ReloadInbox(),
        [LobbyCalls.SendClanChatMessage] = static (_, _) => CallLimiter.Run("clan chat", ClanInterval, static () =>
        {
            ClanManager.GetClanMessages();
            NotificationController.AddUnread(ActualChatPanel.Clan);
        }),

        [LobbyCalls.SendCheckYourWar] = static (_, _) => CallLimiter.Run("war", StrangerInterval, static () =>
        {
            if (!ClanManager.HasClan) return;
            BrigadeBattlesController.Setup();
            NotificationController.GetNotification();
            NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
        }),
        [LobbyCalls.SendInvidationToBrigadeBattle] = static (_, _) => ReloadWarTeam(),
        [LobbyCalls.DeleteuserFromBrigadeBattle] = static (_, _) => ReloadWarTeam(),
        [LobbyCalls.SendCheckErasInBrigadeWars] = static (_, _) => SendEra(),
        [LobbyCalls.SendAnswerErasInBrigadeWars] = static (from, fields) =>
            BrigadeBattlesController.HandleEraReply(from, GetField(fields, 1)),
        [LobbyCalls.SendBrigadebattleMessage] = static (_, _) => FetchWarMessages(),

        [LobbyCalls.SendPrivateRequest] = static (from, _) =>
            VerifyCall(from, NoteCodes.PrivateInvitation, _ => RecievePrivateRequest(from)),
        [LobbyCalls.SendPrivateDenied] = static (from, _) => OnPrivateChatEnded(from, Words.PlayerDeclined),
        [LobbyCalls.IamActualInPrivateChat] = static (from, _) => UserAcceptedPrivateRequest(from),
        [LobbyCalls.IDisconnectFromPrivateChat] = static (from, _) => OnPrivateChatEnded(from, Words.ChatLeft),
        [LobbyCalls.SendPrivateMessage] = static (from, _) => FetchPrivateMessages(from),

        [LobbyCalls.SendPlatoonInvite] = static (from, _) =>
            VerifyCall(from, NoteCodes.PlatoonInvitation, note => PlatoonController.HandleInvitation(from, note)),
        [LobbyCalls.IamActualInPlatoonChat] = static (from, _) => PlatoonController.MateAccepted(from),
        [LobbyCalls.SendPlatoonDenied] = static (from, _) => PlatoonController.MateLeft(from, Words.PlayerDeclined),
        [LobbyCalls.IDisconnectFromPlatoonChat] = static (from, _) => PlatoonController.MateLeft(from),
        [LobbyCalls.NotAcceptPlatoon] = static (from, _) => PlatoonController.MateLeft(from, Words.PlatoonNotAccepted),
        [LobbyCalls.IBusyForPlatoonRequest] = static (from, _) => PlatoonController.MateLeft(from, Words.IsInOtherPlatoon),
        [LobbyCalls.IHavePlatoonRequest] = static (from, _) => PlatoonController.MateLeft(from, Words.IsInvitedByOther),
        [LobbyCalls.SetNonCorrectVersion] = static (from, _) => PlatoonController.MateLeft(from, Words.OtherVersion),
        [LobbyCalls.SendReadyInfo] = static (_, fields) =>
            PlatoonController.SetMateReady(GetField(fields, 2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.SendPlatoonMessage] = static (from, _) => BackEndManager.Instance?.GetPlatoonChatMessage(from),
        [LobbyCalls.CheckPlatoon] = static (from, _) =>
            CallLimiter.Run("check", StrangerInterval, () => PlatoonController.AnswerCheck(from), from),
        [LobbyCalls.MyCheckPlatoon] = static (from, fields) => PlatoonController.HandleCheckReply(from, GetField(fields, 2)),
        [LobbyCalls.SendChatMessageForPlatoon] = static (_, fields) => ChatManager.Instance?.DecodeMessage(GetField(fields, 1)),
    };

    [FindsFaults]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !_calls.ContainsKey(call))
        .Select(static call => $"No game does anything when it hears {call.Name}: add that to {nameof(RequestController)}.");

    /// <summary>Returns a field of a remote call, or an empty text if the caller has left it out.</summary>
    private static string GetField(string[] fields, int number) => fields.ElementAtOrDefault(number) ?? "";

    static RequestController() => UserAccount.RegisterReset(static () =>
    {
        _notices.Clear();
        _moderators.Clear();
    });

    /// <summary>Handles a remote call, after the caller's right to send it has been checked.</summary>
    internal static void HandleCall(LobbyCall call, string text, string caller)
    {
        // A player who joins a platoon, or returns to one after a battle, has to be told if it no longer exists. Otherwise they would keep
        // waiting. So even blocked players get a reply to these calls.
        var mustBeAnswered = call == LobbyCalls.IamActualInPlatoonChat || call == LobbyCalls.CheckPlatoon;
        if (call.IsPersonal && !mustBeAnswered && !UserRelations.CheckBlacklist(caller)) return;
        if (_calls.TryGetValue(call, out var take)) take(caller, Records.Split(text, call.Separator));
    }

    /// <summary>
    /// Confirms a remote call by looking for the notification that the caller's game has left on the server. Ignores the call if there are
    /// too many, because the reply would come too late.
    /// </summary>
    private static void VerifyCall(string from, string code, Action<string> found) => CallLimiter.RunNowOrSkip(
        code,
        StrangerInterval,
        () => BackEndManager.Instance?.GetCustomNotifications(from, code, found),
        from);

    /// <summary>
    /// Blocks a word in the chat at a moderator's request. A moderator's first request is confirmed by a notification on the server that
    /// only moderators can leave. Later ones are accepted immediately.
    /// </summary>
    private static void AddForbiddenWord(string from, string word)
    {
        if (_moderators.Contains(from)) VulgarWordList.AddWord(word);
        else VerifyCall(from, NoteCodes.FromServerToOne, _ =>
        {
            _moderators.Add(from);
            VulgarWordList.AddWord(word);
        });
    }

    private static void ReloadClan() => CallLimiter.Run("clan", ClanInterval, static () => ClanManager.Setup());
    private static void ReloadWarTeam() => CallLimiter.Run("team", ClanInterval, BrigadeBattlesController.ReadTeam);
    private static void FetchWarMessages() =>
        CallLimiter.Run("war chat", ClanInterval, BrigadeBattlesController.GetNewClanWarMessages);
    private static void ReloadInbox() => CallLimiter.Run("inbox", StrangerInterval, NotificationController.GetNotification);

    /// <summary>Reloads an officer's inbox, in order to remove join requests that another officer has answered.</summary>
    private static void ReloadJoinRequests()
    {
        if (ClanManager.MyUser is not { CanISeeNotification: true }) return;
        CallLimiter.Run("requests", ClanInterval, NotificationController.GetNotification);
    }

    /// <summary>Called when a player has declined an invitation to a clan. Officers of that clan see a message in the clan chat.</summary>
    private static void HandleInvitationDeclined(string from, string clan)
    {
        if (clan != ClanManager.ClanNameString || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        ReloadInbox();
        VerifyCall(from, NoteCodes.ClanAnswer, text =>
        {
            if (NoteText.InvitationRefused.NameIn(text) != null) ClanManager.ShowNotAcceptClanInvitation(from);
        });
    }

    /// <summary>Tells the officers of the clan which era the player's vehicle is from. It has to match the era of the clan war.</summary>
    private static void SendEra() => ChatManager.CallSigned(LobbyCalls.SendAnswerErasInBrigadeWars, $"{AppManager.era}");

    /// <param name="fields">The nick of the player who has joined or left, and the name of the clan.</param>
    private static void ReloadIfOwnClan(string from, string[] fields)
    {
        if (!ClanManager.HasClan || GetField(fields, 1) != ClanManager.ClanNameString) return;
        var isMember = TrustedPlayers.Clan.ContainsKey(from);
        CallLimiter.Run(isMember ? "clan" : "new member", isMember ? ClanInterval : StrangerInterval, static () =>
        {
            ClanManager.Setup();
            NotificationController.GetNotification();
        });
    }

    /// <summary>Shows the player a system message in a chat.</summary>
    /// <param name="tab">The chat tab; by default the one that is open.</param>
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tidings = NoticeTone.Plain) =>
        AddNotice(
            ChatMessage.CreateNotice(message, tidings), tab ?? ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public);

    /// <summary>
    /// Adds a message to those of a chat that aren't stored on the server. Most of them are system messages, but a former teammate's last
    /// messages are kept there too.
    /// </summary>
    /// <param name="isLate">Whether the message was written before the latest system message but arrived after it. It is then inserted
    /// before that one.</param>
    internal static void AddNotice(ChatMessage line, ActualChatPanel tab, bool isLate = false)
    {
        if (NoticesOf(tab).Count() >= MaxNotices) _notices.RemoveAt(_notices.FindIndex(notice => notice.Tab == tab));
        var last = isLate ? _notices.FindLastIndex(notice => notice.Tab == tab) : -1;
        _notices.Insert(last < 0 ? _notices.Count : last, (tab, line));
    }

    /// <summary>
    /// Tells the player about something that has happened. The message counts as unread unless the player is looking at that chat.
    /// </summary>
    internal static void Report(Phrase news, ActualChatPanel tab, NoticeTone tidings = NoticeTone.Plain)
    {
        PasteSystemMessage(news, tab, tidings);
        NotificationController.AddUnread(tab);
    }

    /// <summary>Tells the player why something couldn't be done, and plays an error sound.</summary>
    /// <inheritdoc cref="PasteSystemMessage"/>
    public static void Refuse(Phrase why, ActualChatPanel? tab = null, NoticeTone tidings = NoticeTone.Plain)
    {
        PasteSystemMessage(why, tab, tidings);
        MenuManager.Instance?.PlayAudioNegative();
    }

    /// <summary>Wraps an action that shows the player why something isn't possible, so that it also plays an error sound.</summary>
    internal static Action<Phrase> WithRefusalSound(Action<Phrase> told) => why =>
    {
        MenuManager.Instance?.PlayAudioNegative();
        told(why);
    };

    /// <summary>Whether a message may be sent to other players. If not, tells the player why.</summary>
    internal static bool CanBeSent(string text, ActualChatPanel tab)
    {
        if (text != "" && RegexUtils.IsValidChatMessage(text) && Records.Clean(text) == text) return true;
        Refuse(text == "" ? Words.WriteFirst : Words.CantBeSent.With(FindRefusedCharacters(text)), tab);
        return false;
    }

    /// <summary>
    /// Returns the characters of a text that aren't allowed in chats. If all of them are allowed, the text contains a record separator, and
    /// every separator contains an asterisk.
    /// </summary>
    private static string FindRefusedCharacters(string text)
    {
        var signs = text.EnumerateRunes()
            .Select(static sign => $"{sign}")
            .Where(static sign => !RegexUtils.IsValidChatMessage(sign));
        return string.Join(' ', signs.Distinct()) is { Length: > 0 } refused ? refused : "*";
    }

    /// <summary>Removes a system message that no longer applies.</summary>
    public static void RemoveSystemMessage(Phrase message) => _notices.RemoveAll(notice => notice.Line.Content == message);

    /// <summary>Removes the system messages and the unread count of a chat whose platoon or clan no longer exists.</summary>
    internal static void ClearNotices(ActualChatPanel tab)
    {
        _notices.RemoveAll(notice => notice.Tab == tab);
        NotificationController.SetAsEmpty(tab);
    }

    internal static IEnumerable<ChatMessage> NoticesOf(ActualChatPanel tab) =>
        _notices.Where(notice => notice.Tab == tab).Select(static notice => notice.Line);
}
