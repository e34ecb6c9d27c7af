using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles calls from other players' games. Those for private chats are in RequestController.Private.cs.</summary>
public static partial class RequestController
{
    /// <summary>The most notices that are kept for each chat.</summary>
    private const int MostNotices = 20;

    /// <summary>
    /// Seconds between requests to the server that other players' calls cause: for calls that only clan members can make, and for those
    /// that anyone can make.
    /// </summary>
    private const double SecondsOfClan = 2, SecondsOfStrangers = 30;

    private static readonly List<(ActualChatPanel Tab, ChatMessage Line)> _notices = [];

    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private static readonly HashSet<string> _moderators = [];

    // Each handler gets the caller's nick and the fields of the call. It ignores fields that name the caller or the receiver, because the
    // room server tells reliably who they are.
    private static readonly Dictionary<LobbyCall, Action<string, string[]>> _calls = new()
    {
        [LobbyCalls.SendAllChatMessage] = static (_, _) => PublicMessages.HasNews = true,
        [LobbyCalls.SendNewVulgarWord] = static (from, fields) => Forbid(from, fields[0]),
        [LobbyCalls.SendILeftFromApp] = static (from, _) =>
        {
            UserRelations.RememberAsLeft(from);
            PlatoonController.MateLeft(from);
        },

        // The clan is stored on the server, so the game reads it again whenever something has changed.
        [LobbyCalls.SendRefreshClanUsers] = static (_, _) => LookAtClan(),
        [LobbyCalls.SendDismissClan] = static (_, _) => LookAtClan(),
        [LobbyCalls.SendExclusionFromClan] = static (_, _) =>
        {
            LookAtClan();
            LookAtInbox();
        },
        [LobbyCalls.ClanInvitationDone] = static (_, fields) =>
        {
            LookAtClan();
            LookAtRequests();
            ClanManager.HearAnswer(fields[0], Field(fields, 1));
        },
        [LobbyCalls.ClanAcceptUserRequest] = static (_, _) =>
        {
            Errands.Run("new clan", SecondsOfStrangers, static () => ClanManager.Setup());
            LookAtInbox();
        },

        // Everybody receives these, but only members of the clan that they name react.
        [LobbyCalls.AcceptClanInvitation] = static (from, fields) => LookIfOwn(from, fields),
        [LobbyCalls.SendILeaveFromClan] = static (from, fields) => LookIfOwn(from, fields),
        [LobbyCalls.SendNotAcceptClanInvitation] = static (from, fields) => HearRefusal(from, Field(fields, 1)),

        [LobbyCalls.SendClanInvitation] = static (_, _) => LookAtInbox(),
        [LobbyCalls.SendClanRequest] = static (_, _) => LookAtInbox(),
        [LobbyCalls.ClanNotAcceptUserRequest] = static (_, _) => LookAtInbox(),
        [LobbyCalls.SendClanChatMessage] = static (_, _) => Errands.Run("clan chat", SecondsOfClan, static () =>
        {
            ClanManager.GetClanMessages();
            NotificationController.CountNews(ActualChatPanel.Clan);
        }),

        [LobbyCalls.SendCheckYourWar] = static (_, _) => Errands.Run("war", SecondsOfStrangers, static () =>
        {
            if (!ClanManager.HasClan) return;
            BrigadeBattlesController.Setup();
            NotificationController.GetNotification();
            NotificationController.CountNews(ActualChatPanel.BrigadeBattle);
        }),
        [LobbyCalls.SendInvidationToBrigadeBattle] = static (_, _) => LookAtTeam(),
        [LobbyCalls.DeleteuserFromBrigadeBattle] = static (_, _) => LookAtTeam(),
        [LobbyCalls.SendCheckErasInBrigadeWars] = static (_, _) => TellEra(),
        [LobbyCalls.SendAnswerErasInBrigadeWars] = static (from, fields) => BrigadeBattlesController.AnswerEra(from, Field(fields, 1)),
        [LobbyCalls.SendBrigadebattleMessage] = static (_, _) => LookAtWarChat(),

        [LobbyCalls.SendPrivateRequest] = static (from, _) => Confirm(from, NoteCodes.PrivateInvitation, _ => RecievePrivateRequest(from)),
        [LobbyCalls.SendPrivateDenied] = static (from, _) => EndPrivate(from, Words.Denied),
        [LobbyCalls.IamActualInPrivateChat] = static (from, _) => UserAcceptedPrivateRequest(from),
        [LobbyCalls.IDisconnectFromPrivateChat] = static (from, _) => EndPrivate(from, Words.TalkEnds),
        [LobbyCalls.SendPrivateMessage] = static (from, _) => FetchPrivateMessages(from),

        [LobbyCalls.SendPlatoonInvite] = static (from, _) =>
            Confirm(from, NoteCodes.PlatoonInvitation, note => PlatoonController.TakeInvitation(from, note)),
        [LobbyCalls.IamActualInPlatoonChat] = static (from, _) => PlatoonController.MateAccepted(from),
        [LobbyCalls.SendPlatoonDenied] = static (from, _) => PlatoonController.MateLeft(from, Words.Denied),
        [LobbyCalls.IDisconnectFromPlatoonChat] = static (from, _) => PlatoonController.MateLeft(from),
        [LobbyCalls.NotAcceptPlatoon] = static (from, _) => PlatoonController.MateLeft(from, Words.PlatoonUnheard),
        [LobbyCalls.IBusyForPlatoonRequest] = static (from, _) => PlatoonController.MateLeft(from, Words.IsInOther),
        [LobbyCalls.IHavePlatoonRequest] = static (from, _) => PlatoonController.MateLeft(from, Words.IsInvitedByOther),
        [LobbyCalls.SetNonCorrectVersion] = static (from, _) => PlatoonController.MateLeft(from, Words.OtherVersion),
        [LobbyCalls.SendReadyInfo] = static (_, fields) => PlatoonController.SetMateReady(Field(fields, 2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.SendPlatoonMessage] = static (from, _) => BackEndManager.Instance?.GetPlatoonChatMessage(from),
        [LobbyCalls.CheckPlatoon] = static (from, _) =>
            Errands.Run("check", SecondsOfStrangers, () => PlatoonController.AnswerCheck(from), from),
        [LobbyCalls.MyCheckPlatoon] = static (from, fields) => PlatoonController.TakeCheck(from, Field(fields, 2)),
        [LobbyCalls.SendChatMessageForPlatoon] = static (_, fields) => ChatManager.Instance?.DecodeMessage(Field(fields, 1)),
    };

    [FindsFaults]
    internal static IEnumerable<string> Unheard() => LobbyCalls.All
        .Where(static call => !_calls.ContainsKey(call))
        .Select(static call => $"No game does anything when it hears {call.Name}: add that to {nameof(RequestController)}.");

    /// <summary>Returns an empty text for a field that the caller has left out.</summary>
    private static string Field(string[] fields, int number) => fields.ElementAtOrDefault(number) ?? "";

    static RequestController() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _notices.Clear();
        _moderators.Clear();
    });

    /// <summary>Handles a call whose caller has been checked.</summary>
    internal static void Take(LobbyCall call, string text, string caller)
    {
        // A player who joins a platoon, or returns to one after a battle, has to be told if it no longer exists. Otherwise they would wait
        // in it.
        var mustBeAnswered = call == LobbyCalls.IamActualInPlatoonChat || call == LobbyCalls.CheckPlatoon;
        if (call.IsPersonal && !mustBeAnswered && !UserRelations.CheckBlacklist(caller)) return;
        if (_calls.TryGetValue(call, out var take)) take(caller, Records.Split(text, call.Separator));
    }

    /// <summary>
    /// Checks a call by the note that its caller has left on the server. Skipped if there are too many such calls, because the answer would
    /// come too late.
    /// </summary>
    private static void Confirm(string from, string code, Action<string> found) =>
        Errands.RunNowOrNever(code, SecondsOfStrangers, () => BackEndManager.Instance?.GetCustomNotifications(from, code, found), from);

    /// <summary>
    /// Blocks a word in the chat if a moderator asks for it. The first time, a note that only moderators can leave has to prove that; after
    /// that, their words count at once.
    /// </summary>
    private static void Forbid(string from, string word)
    {
        if (_moderators.Contains(from)) VulgarWordList.AddWord(word);
        else Confirm(from, NoteCodes.FromServerToOne, _ =>
        {
            _moderators.Add(from);
            VulgarWordList.AddWord(word);
        });
    }

    private static void LookAtClan() => Errands.Run("clan", SecondsOfClan, static () => ClanManager.Setup());
    private static void LookAtTeam() => Errands.Run("team", SecondsOfClan, BrigadeBattlesController.ReadTeam);
    private static void LookAtWarChat() => Errands.Run("war chat", SecondsOfClan, BrigadeBattlesController.GetNewClanWarMessages);
    private static void LookAtInbox() => Errands.Run("inbox", SecondsOfStrangers, NotificationController.GetNotification);

    /// <summary>Updates an officer's inbox: requests that another officer has answered are gone.</summary>
    private static void LookAtRequests()
    {
        if (ClanManager.MyUser is not { CanISeeNotification: true }) return;
        Errands.Run("requests", SecondsOfClan, NotificationController.GetNotification);
    }

    /// <summary>A player has declined to join a clan. If it is this one, its officers are told in the clan's chat.</summary>
    private static void HearRefusal(string from, string clan)
    {
        if (clan != ClanManager.ClanNameString || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        LookAtInbox();
        Confirm(from, NoteCodes.ClanAnswer, text =>
        {
            if (NoteText.InvitationRefused.NameIn(text) != null) ClanManager.ShowNotAcceptClanInvitation(from);
        });
    }

    /// <summary>Answers a commander who asks which era the player's vehicle is from. It has to be the war's.</summary>
    private static void TellEra() => ChatManager.CallSigned(LobbyCalls.SendAnswerErasInBrigadeWars, $"{AppManager.era}");

    /// <param name="fields">The nick of the player who has joined or left, and the clan's name.</param>
    private static void LookIfOwn(string from, string[] fields)
    {
        if (!ClanManager.HasClan || Field(fields, 1) != ClanManager.ClanNameString) return;
        var isMember = Companions.Clan.ContainsKey(from);
        Errands.Run(isMember ? "clan" : "new member", isMember ? SecondsOfClan : SecondsOfStrangers, static () =>
        {
            ClanManager.Setup();
            NotificationController.GetNotification();
        });
    }

    /// <summary>Shows the player a system message in a chat.</summary>
    /// <param name="tab">The chat; by default the one that is open.</param>
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, Tidings tidings = Tidings.Plain) =>
        Keep(ChatMessage.Notice(message, tidings), tab ?? ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public);

    /// <summary>Adds a message that stays when its chat is cleared. It can be a player's message too.</summary>
    /// <param name="isLate">The message was written before the last notice but arrived after it, so it is inserted above.</param>
    internal static void Keep(ChatMessage line, ActualChatPanel tab, bool isLate = false)
    {
        if (NoticesOf(tab).Count() >= MostNotices) _notices.RemoveAt(_notices.FindIndex(notice => notice.Tab == tab));
        var last = isLate ? _notices.FindLastIndex(notice => notice.Tab == tab) : -1;
        _notices.Insert(last < 0 ? _notices.Count : last, (tab, line));
    }

    /// <summary>Tells the player what another player has done. It counts as unread unless the player is looking at that chat.</summary>
    internal static void Report(Phrase news, ActualChatPanel tab, Tidings tidings = Tidings.Plain)
    {
        PasteSystemMessage(news, tab, tidings);
        NotificationController.CountNews(tab);
    }

    /// <summary>Tells the player why something couldn't be done, with the sound of a refusal.</summary>
    /// <inheritdoc cref="PasteSystemMessage"/>
    public static void Refuse(Phrase why, ActualChatPanel? tab = null, Tidings tidings = Tidings.Plain)
    {
        PasteSystemMessage(why, tab, tidings);
        MenuManager.Instance?.PlayAudioNegative();
    }

    /// <summary>Adds the sound of a refusal, for pages that show the reason themselves instead of in a chat.</summary>
    internal static Action<Phrase> Refusing(Action<Phrase> told) => why =>
    {
        MenuManager.Instance?.PlayAudioNegative();
        told(why);
    };

    /// <summary>Whether the player's message can be sent to others. If not, tells the player why.</summary>
    internal static bool CanBeSent(string text, ActualChatPanel tab)
    {
        if (text != "" && RegexUtils.IsValidChatMessage(text) && Records.Clean(text) == text) return true;
        Refuse(text == "" ? Words.WriteFirst : Words.CantBeSent.With(Refused(text)), tab);
        return false;
    }

    /// <summary>
    /// The characters that chats don't accept. If each is valid by itself, the text contains a separator of records, and all of those have
    /// a star.
    /// </summary>
    private static string Refused(string text)
    {
        var signs = text.EnumerateRunes().Select(static sign => $"{sign}").Where(static sign => !RegexUtils.IsValidChatMessage(sign));
        return string.Join(' ', signs.Distinct()) is { Length: > 0 } refused ? refused : "*";
    }

    /// <summary>Removes a system message that is no longer true.</summary>
    public static void RemoveSystemMessage(Phrase message) => _notices.RemoveAll(notice => notice.Line.Content == message);

    /// <summary>Removes the notices and the unread count of a tab whose platoon or clan no longer exists.</summary>
    internal static void ForgetNotices(ActualChatPanel tab)
    {
        _notices.RemoveAll(notice => notice.Tab == tab);
        NotificationController.SetAsEmpty(tab);
    }

    internal static IEnumerable<ChatMessage> NoticesOf(ActualChatPanel tab) =>
        _notices.Where(notice => notice.Tab == tab).Select(static notice => notice.Line);
}
