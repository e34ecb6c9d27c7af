using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>What other players' games tell this one. Private talks have a file of their own.</summary>
public static partial class RequestController
{
    /// <summary>In each chat.</summary>
    private const int MostNotices = 20;

    /// <summary>Between questions to the server: about what only the clan can call, and about what anybody can.</summary>
    private const double SecondsOfClan = 2, SecondsOfStrangers = 30;

    private static readonly List<(ActualChatPanel Tab, ChatMessage Line)> _notices = [];

    /// <summary>Whom the server has confirmed as such.</summary>
    private static readonly HashSet<string> _moderators = [];

    // Who calls, and the fields of what he says. Fields that name the two are not looked at: the room server knows better.
    private static readonly Dictionary<LobbyCall, Action<string, string[]>> _calls = new()
    {
        [LobbyCalls.SendAllChatMessage] = static (_, _) => PublicMessages.HasNews = true,
        [LobbyCalls.SendNewVulgarWord] = static (from, fields) => Forbid(from, fields[0]),
        [LobbyCalls.SendILeftFromApp] = static (from, _) =>
        {
            UserRelations.RememberAsLeft(from);
            PlatoonController.MateLeft(from);
        },

        // The clan stands on the server: whatever has changed there, the game looks again.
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

        // Everybody hears these, and only the clan they name looks.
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

    /// <summary>Empty where the caller has left it out.</summary>
    private static string Field(string[] fields, int number) => fields.ElementAtOrDefault(number) ?? "";

    static RequestController() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _notices.Clear();
        _moderators.Clear();
    });

    /// <summary>A call that has come and is believed.</summary>
    internal static void Take(LobbyCall call, string text, string caller)
    {
        // Whoever joins a platoon, or comes back to one after a battle, must hear that there is none, or he would wait in it.
        var mustBeAnswered = call == LobbyCalls.IamActualInPlatoonChat || call == LobbyCalls.CheckPlatoon;
        if (call.IsPersonal && !mustBeAnswered && !UserRelations.CheckBlacklist(caller)) return;
        if (_calls.TryGetValue(call, out var take)) take(caller, Records.Split(text, call.Separator));
    }

    /// <summary>Asks for the note of which somebody's call speaks. What he wants is no longer true when he has to wait for it.</summary>
    private static void Confirm(string from, string code, Action<string> found) =>
        Errands.RunNowOrNever(code, SecondsOfStrangers, () => BackEndManager.Instance?.GetCustomNotifications(from, code, found), from);

    /// <summary>
    /// Only a moderator can leave such a note. Once it is found his words count at once, however quickly they follow each other.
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

    /// <summary>Requests that another officer has answered are gone.</summary>
    private static void LookAtRequests()
    {
        if (ClanManager.MyUser is not { CanISeeNotification: true }) return;
        Errands.Run("requests", SecondsOfClan, NotificationController.GetNotification);
    }

    /// <summary>Somebody doesn't want to join a clan. Its officers read it among the lines of the chat.</summary>
    private static void HearRefusal(string from, string clan)
    {
        if (clan != ClanManager.ClanNameString || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        LookAtInbox();
        Confirm(from, NoteCodes.ClanAnswer, text =>
        {
            if (NoteText.InvitationRefused.NameIn(text) != null) ClanManager.ShowNotAcceptClanInvitation(from);
        });
    }

    /// <summary>A commander asks whether this player has a vehicle of the war's era.</summary>
    private static void TellEra() => ChatManager.CallSigned(LobbyCalls.SendAnswerErasInBrigadeWars, $"{AppManager.era}");

    /// <param name="fields">Who it is about, and his clan.</param>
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

    /// <summary>Tells the player what has come of something, among the lines of a chat.</summary>
    /// <param name="tab">Where he looks for it; without it where he is.</param>
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, Tidings tidings = Tidings.Plain) =>
        Keep(ChatMessage.Notice(message, tidings), tab ?? ChatPanelController.Instatce?.ActualChatType ?? ActualChatPanel.Public);

    /// <summary>Also a player's line that is to outlast its talk.</summary>
    /// <param name="isLate">It was written before the last notice, and has come after it.</param>
    internal static void Keep(ChatMessage line, ActualChatPanel tab, bool isLate = false)
    {
        if (NoticesOf(tab).Count() >= MostNotices) _notices.RemoveAt(_notices.FindIndex(notice => notice.Tab == tab));
        var last = isLate ? _notices.FindLastIndex(notice => notice.Tab == tab) : -1;
        _notices.Insert(last < 0 ? _notices.Count : last, (tab, line));
    }

    /// <summary>Tells him what somebody else has done. That is news, unless he looks there.</summary>
    internal static void Report(Phrase news, ActualChatPanel tab, Tidings tidings = Tidings.Plain)
    {
        PasteSystemMessage(news, tab, tidings);
        NotificationController.CountNews(tab);
    }

    /// <summary>Tells the player why something was not done.</summary>
    /// <inheritdoc cref="PasteSystemMessage"/>
    public static void Refuse(Phrase why, ActualChatPanel? tab = null, Tidings tidings = Tidings.Plain)
    {
        PasteSystemMessage(why, tab, tidings);
        MenuManager.Instance?.PlayAudioNegative();
    }

    /// <summary>For refusals that have a place of their own on a page: they sound like all others.</summary>
    internal static Action<Phrase> Refusing(Action<Phrase> told) => why =>
    {
        MenuManager.Instance?.PlayAudioNegative();
        told(why);
    };

    /// <summary>Whether a line of the player's may go out to others. Says why, when not.</summary>
    internal static bool CanBeSent(string text, ActualChatPanel tab)
    {
        if (text != "" && RegexUtils.IsValidChatMessage(text) && Records.Clean(text) == text) return true;
        Refuse(text == "" ? Words.WriteFirst : Words.CantBeSent.With(Refused(text)), tab);
        return false;
    }

    /// <summary>Its signs that chats don't take. What separates records has signs that are fine alone, and always a star.</summary>
    private static string Refused(string text)
    {
        var signs = text.EnumerateRunes().Select(static sign => $"{sign}").Where(static sign => !RegexUtils.IsValidChatMessage(sign));
        return string.Join(' ', signs.Distinct()) is { Length: > 0 } refused ? refused : "*";
    }

    /// <summary>What was told before is no longer true.</summary>
    public static void RemoveSystemMessage(Phrase message) => _notices.RemoveAll(notice => notice.Line.Content == message);

    /// <summary>The platoon or clan of that tab is no more, and so nothing there is new.</summary>
    internal static void ForgetNotices(ActualChatPanel tab)
    {
        _notices.RemoveAll(notice => notice.Tab == tab);
        NotificationController.SetAsEmpty(tab);
    }

    internal static IEnumerable<ChatMessage> NoticesOf(ActualChatPanel tab) =>
        _notices.Where(notice => notice.Tab == tab).Select(static notice => notice.Line);
}
