using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles remote calls from other players. Calls for private chats are in RequestController.Private.cs.</summary>
public static partial class RequestController
{
    /// <summary>The most notices that are kept for each chat.</summary>
    private const int MaxNotices = 20;

    /// <summary>
    /// Shortest intervals between requests to the server that other players' calls trigger, in seconds: for calls that only clan members
    /// can make, and for calls that anyone can make.
    /// </summary>
    private const double ClanInterval = 2, StrangerInterval = 30;

    private static readonly List<(ActualChatPanel Tab, ChatMessage Line)> _notices = [];

    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private static readonly HashSet<string> _moderators = [];

    // Each handler gets the caller's nick and the fields of the call. It ignores fields that name the caller or the receiver, because the
    // room server identifies both reliably.
    private static readonly Dictionary<LobbyCall, Action<string, string[]>> _calls = new()
    {
        [LobbyCalls.SendAllChatMessage] = static (_, _) => PublicMessages.HasNewMessages = true,
        [LobbyCalls.SendNewVulgarWord] = static (from, fields) => AddForbiddenWord(from, fields[0]),
        [LobbyCalls.SendILeftFromApp] = static (from, _) =>
        {
            UserRelations.MarkAsLeft(from);
            PlatoonController.MateLeft(from);
        },

        // The clan is stored on the server, so the game reads it again whenever something has changed.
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
            ClanManager.OnRequestAnswered(fields[0], Field(fields, 1));
        },
        [LobbyCalls.ClanAcceptUserRequest] = static (_, _) =>
        {
            CallLimiter.Run("new clan", StrangerInterval, static () => ClanManager.Setup());
            ReloadInbox();
        },

        // Everybody receives these, but only members of the clan that they name react.
        [LobbyCalls.AcceptClanInvitation] = static (from, fields) => ReloadIfOwnClan(from, fields),
        [LobbyCalls.SendILeaveFromClan] = static (from, fields) => ReloadIfOwnClan(from, fields),
        [LobbyCalls.SendNotAcceptClanInvitation] = static (from, fields) => HandleInvitationDeclined(from, Field(fields, 1)),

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
        [LobbyCalls.SendAnswerErasInBrigadeWars] = static (from, fields) => BrigadeBattlesController.HandleEraReply(from, Field(fields, 1)),
        [LobbyCalls.SendBrigadebattleMessage] = static (_, _) => FetchWarMessages(),

        [LobbyCalls.SendPrivateRequest] = static (from, _) => VerifyCall(from, NoteCodes.PrivateInvitation, _ => RecievePrivateRequest(from)),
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
        [LobbyCalls.SendReadyInfo] = static (_, fields) => PlatoonController.SetMateReady(Field(fields, 2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.SendPlatoonMessage] = static (from, _) => BackEndManager.Instance?.GetPlatoonChatMessage(from),
        [LobbyCalls.CheckPlatoon] = static (from, _) =>
            CallLimiter.Run("check", StrangerInterval, () => PlatoonController.AnswerCheck(from), from),
        [LobbyCalls.MyCheckPlatoon] = static (from, fields) => PlatoonController.HandleCheckReply(from, Field(fields, 2)),
        [LobbyCalls.SendChatMessageForPlatoon] = static (_, fields) => ChatManager.Instance?.DecodeMessage(Field(fields, 1)),
    };

    [FindsFaults]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !_calls.ContainsKey(call))
        .Select(static call => $"No game does anything when it hears {call.Name}: add that to {nameof(RequestController)}.");

    /// <summary>Returns an empty text for a field that the caller has left out.</summary>
    private static string Field(string[] fields, int number) => fields.ElementAtOrDefault(number) ?? "";

    static RequestController() => UserAccount.RegisterReset(static () =>
    {
        _notices.Clear();
        _moderators.Clear();
    });

    /// <summary>Handles a call whose caller has been checked.</summary>
    internal static void HandleCall(LobbyCall call, string text, string caller)
    {
        // A player who joins a platoon, or returns to one after a battle, has to be told if it no longer exists. Otherwise they would wait
        // in it.
        var mustBeAnswered = call == LobbyCalls.IamActualInPlatoonChat || call == LobbyCalls.CheckPlatoon;
        if (call.IsPersonal && !mustBeAnswered && !UserRelations.CheckBlacklist(caller)) return;
        if (_calls.TryGetValue(call, out var take)) take(caller, Records.Split(text, call.Separator));
    }

    /// <summary>
    /// Verifies a call by the note that its caller must have left on the server. If there are too many such calls, the call is ignored,
    /// because the reply would come too late.
    /// </summary>
    private static void VerifyCall(string from, string code, Action<string> found) =>
        CallLimiter.RunNowOrSkip(code, StrangerInterval, () => BackEndManager.Instance?.GetCustomNotifications(from, code, found), from);

    /// <summary>
    /// Blocks a word in the chat at a moderator's request. The first time, the request is verified by a note that only moderators can
    /// leave. After that, the moderator's words are blocked immediately.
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
    private static void FetchWarMessages() => CallLimiter.Run("war chat", ClanInterval, BrigadeBattlesController.GetNewClanWarMessages);
    private static void ReloadInbox() => CallLimiter.Run("inbox", StrangerInterval, NotificationController.GetNotification);

    /// <summary>Reloads an officer's inbox, to remove requests that another officer has answered.</summary>
    private static void ReloadJoinRequests()
    {
        if (ClanManager.MyUser is not { CanISeeNotification: true }) return;
        CallLimiter.Run("requests", ClanInterval, NotificationController.GetNotification);
    }

    /// <summary>Handles a player's refusal to join a clan. If it's this player's clan, its officers are told in the clan chat.</summary>
    private static void HandleInvitationDeclined(string from, string clan)
    {
        if (clan != ClanManager.ClanNameString || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        ReloadInbox();
        VerifyCall(from, NoteCodes.ClanAnswer, text =>
        {
            if (NoteText.InvitationRefused.NameIn(text) != null) ClanManager.ShowNotAcceptClanInvitation(from);
        });
    }

    /// <summary>Answers a commander who asks which era the player's vehicle is from. It has to match the war's era.</summary>
    private static void SendEra() => ChatManager.CallSigned(LobbyCalls.SendAnswerErasInBrigadeWars, $"{AppManager.era}");

    /// <param name="fields">The nick of the player who has joined or left, and the clan's name.</param>
    private static void ReloadIfOwnClan(string from, string[] fields)
    {
        if (!ClanManager.HasClan || Field(fields, 1) != ClanManager.ClanNameString) return;
        var isMember = TrustedPlayers.Clan.ContainsKey(from);
        CallLimiter.Run(isMember ? "clan" : "new member", isMember ? ClanInterval : StrangerInterval, static () =>
        {
            ClanManager.Setup();
            NotificationController.GetNotification();
        });
    }

    /// <summary>Shows the player a system message in a chat.</summary>
    /// <param name="tab">The chat; by default the one that is open.</param>
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tidings = NoticeTone.Plain) =>
        AddNotice(ChatMessage.CreateNotice(message, tidings), tab ?? ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public);

    /// <summary>
    /// Adds a message to a chat's notices, which are stored separately from its other messages. It can also be a player's message.
    /// </summary>
    /// <param name="isLate">Whether the message was written before the last notice but arrived after it. It is then inserted before the
    /// notice.</param>
    internal static void AddNotice(ChatMessage line, ActualChatPanel tab, bool isLate = false)
    {
        if (NoticesOf(tab).Count() >= MaxNotices) _notices.RemoveAt(_notices.FindIndex(notice => notice.Tab == tab));
        var last = isLate ? _notices.FindLastIndex(notice => notice.Tab == tab) : -1;
        _notices.Insert(last < 0 ? _notices.Count : last, (tab, line));
    }

    /// <summary>
    /// Tells the player what another player has done. The message counts as unread unless the player is looking at that chat.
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

    /// <summary>Adds the error sound to an action that shows the reason. For pages that don't show it in a chat.</summary>
    internal static Action<Phrase> WithRefusalSound(Action<Phrase> told) => why =>
    {
        MenuManager.Instance?.PlayAudioNegative();
        told(why);
    };

    /// <summary>Whether the player's message can be sent to others. If not, tells the player why.</summary>
    internal static bool CanBeSent(string text, ActualChatPanel tab)
    {
        if (text != "" && RegexUtils.IsValidChatMessage(text) && Records.Clean(text) == text) return true;
        Refuse(text == "" ? Words.WriteFirst : Words.CantBeSent.With(FindRefusedCharacters(text)), tab);
        return false;
    }

    /// <summary>
    /// The characters that aren't allowed in chats. If each one is allowed by itself, the text contains a record separator, and all of
    /// these contain an asterisk.
    /// </summary>
    private static string FindRefusedCharacters(string text)
    {
        var signs = text.EnumerateRunes().Select(static sign => $"{sign}").Where(static sign => !RegexUtils.IsValidChatMessage(sign));
        return string.Join(' ', signs.Distinct()) is { Length: > 0 } refused ? refused : "*";
    }

    /// <summary>Removes a system message that is no longer true.</summary>
    public static void RemoveSystemMessage(Phrase message) => _notices.RemoveAll(notice => notice.Line.Content == message);

    /// <summary>Removes the notices and the unread count of a tab whose platoon or clan no longer exists.</summary>
    internal static void ClearNotices(ActualChatPanel tab)
    {
        _notices.RemoveAll(notice => notice.Tab == tab);
        NotificationController.SetAsEmpty(tab);
    }

    internal static IEnumerable<ChatMessage> NoticesOf(ActualChatPanel tab) =>
        _notices.Where(notice => notice.Tab == tab).Select(static notice => notice.Line);
}
