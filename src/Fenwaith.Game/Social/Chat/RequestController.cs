using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles remote calls from other players in the main menu.</summary>
public static partial class RequestController
{
    /// <summary>Limits the requests that calls from other players can trigger.</summary>
    internal static CallLimiter Limiter { get; } = new(static () => Clock.Now);

    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private static readonly HashSet<string> _moderators = [];

    // The handler for each type of call gets the caller's nick and the fields of the call. The nick comes from the room server, so it can
    // be trusted, unlike names in the fields.
    private static readonly Dictionary<LobbyCall, Action<string, string[]>> _callHandlers = new()
    {
        [LobbyCalls.SendAllChatMessage] = static (_, _) => PublicMessages.HasNewMessages = true,
        [LobbyCalls.SendNewVulgarWord] = static (caller, fields) => AddForbiddenWord(caller, fields[0]),
        [LobbyCalls.SendILeftFromApp] = static (caller, _) =>
        {
            UserRelations.MarkAsLeft(caller);
            PlatoonController.OnTeammateLeft(caller);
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
            ClanAnswers.OnRequestAnswered(fields[0], GetField(fields, 1));
        },
        [LobbyCalls.ClanAcceptUserRequest] = static (_, _) =>
        {
            Limiter.Run(LimitedRequest.NewClan, static () => ClanManager.Setup());
            ReloadInbox();
        },

        // These calls are sent to everybody, but each one names a clan, and only the members of that clan handle it.
        [LobbyCalls.AcceptClanInvitation] = static (caller, fields) => ReloadIfOwnClan(caller, fields),
        [LobbyCalls.SendILeaveFromClan] = static (caller, fields) => ReloadIfOwnClan(caller, fields),
        [LobbyCalls.SendNotAcceptClanInvitation] = static (caller, fields) => HandleInvitationDeclined(caller, GetField(fields, 1)),

        [LobbyCalls.SendClanInvitation] = static (_, _) => ReloadInbox(),
        [LobbyCalls.SendClanRequest] = static (_, _) => ReloadInbox(),
        [LobbyCalls.ClanNotAcceptUserRequest] = static (_, _) => ReloadInbox(),
        [LobbyCalls.SendClanChatMessage] = static (_, _) => Limiter.Run(LimitedRequest.ClanChat, static () =>
        {
            ClanManager.GetClanMessages();
            NotificationController.AddUnread(ActualChatPanel.Clan);
        }),

        [LobbyCalls.SendCheckYourWar] = static (_, _) => Limiter.Run(LimitedRequest.Wars, static () =>
        {
            if (!ClanManager.HasClan) return;
            BrigadeBattlesController.Setup();
            NotificationController.GetNotification();
            NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
        }),
        [LobbyCalls.SendInvidationToBrigadeBattle] = static (_, _) => ReloadWarTeam(),
        [LobbyCalls.DeleteuserFromBrigadeBattle] = static (_, _) => ReloadWarTeam(),
        [LobbyCalls.SendCheckErasInBrigadeWars] = static (_, _) => SendEra(),
        [LobbyCalls.SendAnswerErasInBrigadeWars] = static (caller, fields) =>
            BrigadeBattlesController.HandleEraReply(caller, GetField(fields, 1)),
        [LobbyCalls.SendBrigadebattleMessage] = static (_, _) => FetchWarMessages(),

        [LobbyCalls.SendPrivateRequest] = static (caller, _) =>
            VerifyCall(caller, NoteCodes.PrivateInvitation, _ => RecievePrivateRequest(caller)),
        [LobbyCalls.SendPrivateDenied] = static (caller, _) => OnPrivateChatEnded(caller, UiText.PlayerDeclined),
        [LobbyCalls.IamActualInPrivateChat] = static (caller, _) => UserAcceptedPrivateRequest(caller),
        [LobbyCalls.IDisconnectFromPrivateChat] = static (caller, _) => OnPrivateChatEnded(caller, UiText.PlayerLeftChat),
        [LobbyCalls.SendPrivateMessage] = static (caller, _) => FetchPrivateMessages(caller),

        [LobbyCalls.SendPlatoonInvite] = static (caller, _) =>
            VerifyCall(caller, NoteCodes.PlatoonInvitation, note => PlatoonController.HandleInvitation(caller, note)),
        [LobbyCalls.IamActualInPlatoonChat] = static (caller, _) => PlatoonController.OnTeammateAccepted(caller),
        [LobbyCalls.SendPlatoonDenied] = static (caller, _) => PlatoonController.OnTeammateLeft(caller, UiText.PlayerDeclined),
        [LobbyCalls.IDisconnectFromPlatoonChat] = static (caller, _) => PlatoonController.OnTeammateLeft(caller),
        [LobbyCalls.NotAcceptPlatoon] = static (caller, _) => PlatoonController.OnTeammateLeft(caller, UiText.PlatoonRequestIgnored),
        [LobbyCalls.IBusyForPlatoonRequest] = static (caller, _) => PlatoonController.OnTeammateLeft(caller, UiText.PlayerInOtherPlatoon),
        [LobbyCalls.IHavePlatoonRequest] = static (caller, _) => PlatoonController.OnTeammateLeft(caller, UiText.PlayerAlreadyInvited),
        [LobbyCalls.SetNonCorrectVersion] = static (caller, _) => PlatoonController.OnTeammateLeft(caller, UiText.VersionOrEraMismatch),
        [LobbyCalls.SendReadyInfo] = static (_, fields) =>
            PlatoonController.SetTeammateReady(GetField(fields, 2) == StaticIdentifiers.I_AM_READY),
        [LobbyCalls.SendPlatoonMessage] = static (caller, _) => BackEndManager.Instance?.Chat.FetchFromTeammate(caller),
        [LobbyCalls.CheckPlatoon] = static (caller, _) =>
            Limiter.Run(LimitedRequest.PlatoonCheck, () => PlatoonController.ReplyToCheck(caller), caller),
        [LobbyCalls.MyCheckPlatoon] = static (caller, fields) => PlatoonController.HandleCheckReply(caller, GetField(fields, 2)),
        [LobbyCalls.SendChatMessageForPlatoon] = static (_, fields) => ChatManager.Instance?.DecodeMessage(GetField(fields, 1)),
    };

    [ContentCheck]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !_callHandlers.ContainsKey(call))
        .Select(static call => $"No game does anything when it hears {call.Name}: add that to {nameof(RequestController)}.");

    /// <summary>Returns a field of a remote call, or an empty text if the caller has left it out.</summary>
    private static string GetField(string[] fields, int index) => fields.ElementAtOrDefault(index) ?? "";

    static RequestController() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        Limiter.Clear();
        _moderators.Clear();
    });

    /// <summary>Handles a remote call, after the caller's right to send it has been checked.</summary>
    internal static void HandleCall(LobbyCall lobbyCall, string text, string caller)
    {
        // Blocked players get a reply to these calls too. Otherwise, they would keep waiting for a platoon that no longer exists.
        var mustBeHandled = lobbyCall == LobbyCalls.IamActualInPlatoonChat || lobbyCall == LobbyCalls.CheckPlatoon;
        if (lobbyCall.IsPersonal && !mustBeHandled && !UserRelations.CheckBlacklist(caller)) return;
        if (_callHandlers.TryGetValue(lobbyCall, out var handler)) handler(caller, Records.Split(text, lobbyCall.Separator));
    }

    /// <summary>
    /// Checks that a remote call is genuine: the caller's game must have left a notification on the server. Ignores the call if there are
    /// too many.
    /// </summary>
    private static void VerifyCall(string caller, string notificationCode, Action<string> onVerified) => Limiter.RunNowOrSkip(
        LimitedRequest.CreateVerification(notificationCode),
        () => BackEndManager.Instance?.Players.FetchInvitation(caller, notificationCode, onVerified),
        caller);

    /// <summary>
    /// Blocks a word in the chat at a moderator's request. A moderator's first request is confirmed by a notification on the server that
    /// only moderators can leave. Later ones are accepted immediately.
    /// </summary>
    private static void AddForbiddenWord(string caller, string word)
    {
        if (_moderators.Contains(caller)) VulgarWordList.AddWord(word);
        else VerifyCall(caller, NoteCodes.FromServerToPlayer, _ =>
        {
            _moderators.Add(caller);
            VulgarWordList.AddWord(word);
        });
    }

    private static void ReloadClan() => Limiter.Run(LimitedRequest.Clan, static () => ClanManager.Setup());
    private static void ReloadWarTeam() => Limiter.Run(LimitedRequest.WarTeam, BrigadeBattlesController.LoadTeam);
    private static void FetchWarMessages() => Limiter.Run(LimitedRequest.WarChat, BrigadeBattlesController.GetNewClanWarMessages);
    private static void ReloadInbox() => Limiter.Run(LimitedRequest.Inbox, NotificationController.GetNotification);

    /// <summary>Reloads an officer's inbox, in order to remove join requests that another officer has answered.</summary>
    private static void ReloadJoinRequests()
    {
        if (ClanManager.MyUser is not { CanISeeNotification: true }) return;
        Limiter.Run(LimitedRequest.JoinRequests, NotificationController.GetNotification);
    }

    /// <summary>Called when a player has declined an invitation to a clan. Officers of that clan see a message in the clan chat.</summary>
    private static void HandleInvitationDeclined(string caller, string clanName)
    {
        if (clanName != ClanManager.ClanNameString || ClanManager.MyUser is not { CanISeeNotification: true }) return;
        ReloadInbox();
        VerifyCall(caller, NoteCodes.ClanReply, text =>
        {
            if (NoteText.InvitationRejected.FindName(text) != null) ClanManager.ShowNotAcceptClanInvitation(caller);
        });
    }

    /// <summary>
    /// Tells the clan's officers which era the player's vehicle is from. They can only choose players whose vehicle matches the era of the
    /// war.
    /// </summary>
    private static void SendEra() => ChatManager.CallWithOwnNick(LobbyCalls.SendAnswerErasInBrigadeWars, $"{AppManager.era}");

    /// <param name="fields">The nick of the player who has joined or left, and the name of the clan.</param>
    private static void ReloadIfOwnClan(string caller, string[] fields)
    {
        if (!ClanManager.HasClan || GetField(fields, 1) != ClanManager.ClanNameString) return;
        var isMember = TrustedPlayers.Clan.ContainsKey(caller);
        Limiter.Run(isMember ? LimitedRequest.Clan : LimitedRequest.NewMember, static () =>
        {
            ClanManager.Setup();
            NotificationController.GetNotification();
        });
    }

    /// <inheritdoc cref="ChatNotices.Show"/>
    public static void PasteSystemMessage(Phrase message, ActualChatPanel? tab = null, NoticeTone tone = NoticeTone.Neutral) =>
        ChatNotices.Show(message, tab, tone);

    /// <inheritdoc cref="ChatNotices.Remove"/>
    public static void RemoveSystemMessage(Phrase message) => ChatNotices.Remove(message);
}
