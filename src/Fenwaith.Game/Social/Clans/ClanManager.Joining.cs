using Fenwaith.Net;

namespace Fenwaith.Game;

// Creating and joining a clan, with invitations and join requests. A request goes to several officers, but only one of them answers it.
public static partial class ClanManager
{
    /// <summary>Number of battles that a player has to fight before they can create a clan. Set by the server.</summary>
    private static int MinBattles => Preferences.GetInteger("clanafterbattles");

    private static int _battleCount;

    /// <summary>Whether the player has to fight more battles before they can create a clan.</summary>
    public static bool IsLocked => _battleCount < MinBattles;

    /// <summary>Updates the player's number of battles, which determines whether they can create a clan.</summary>
    internal static void SetLock()
    {
        FWDebug.Log($"--------------------battle_to_unlock: {MinBattles}");
        _battleCount = TankManager.Instance.GetAllBattles();
    }

    public static void ShowLockInfo() => WindowManager.ShowWindowSystemMessage()?.ShowClanCreateDenied(MinBattles);

    /// <summary>
    /// Whether the player can afford to create a clan. While a clan is being created, its price has already been reserved.
    /// </summary>
    public static bool CanAffordClan => UserManager.Instance.Coins >= CoinCount || BackEndManager.HasOpenOrder(Scripts.CreateClan);

    private static Phrase NoMoreMembers => Words.NoMoreMembers.With(MAXPlayerInClan);

    /// <summary>Returns the reason why a clan with this name and tag can't be created, or null if it can.</summary>
    private static Phrase? FindProblem(string name, string tag)
    {
        if (name == "") return Words.NoClanName;
        if (tag == "") return Words.NoClanTag;
        if (!RegexUtils.IsValidClanName(name)) return Words.BadClanName;
        if (!RegexUtils.IsValidClanTag(tag)) return Words.BadClanTag;
        if (!CanAffordClan) return Words.NewClanCosts;
        if (!VulgarWordList.GetCheckedSentence(name)) return Words.RudeClanName;
        return VulgarWordList.GetCheckedSentence(tag) ? null : Words.RudeClanTag;
    }

    /// <param name="refused">Called with the reason if the clan can't be created.</param>
    public static void CreateClan(string name, string tag, Action<Phrase> refused)
    {
        refused = RequestController.WithRefusalSound(refused);
        if (IsLocked) ShowLockInfo();
        else if (FindProblem(name, tag) is { } problem) refused(problem);
        else BackEndManager.Instance?.CreateClan(name, tag, reply =>
        {
            if (reply == Answers.Ok) PayForClan();
            else refused(reply switch
            {
                Answers.ClanNameTaken => Words.ClanNameIsTaken,
                Answers.ClanTagTaken => Words.ClanTagIsTaken,
                Answers.LeftClanRecently => Words.YouLeftClanRecently,
                _ => Words.ClanNotCreated,
            });
        });
    }

    internal static void PayForClan()
    {
        BackEndManager.Instance?.ChangeUserAccount("Create Clan", -CoinCount);
        MenuManager.Instance?.PlayAudioCashRegen();
        Setup(static () =>
        {
            if (!HasClan) return;
            RequestController.PasteSystemMessage(Words.YourRankIs.With(Words.General), ActualChatPanel.Clan);
            RequestController.PasteSystemMessage(Words.ClanIsFounded, ActualChatPanel.Clan);
        });
    }

    /// <summary>Sends a request to join a clan to its general and its recruiters.</summary>
    /// <param name="told">Called with a text that describes the result.</param>
    public static void JoinToClan(ClanItem clan, Action<Phrase> told)
    {
        var refused = RequestController.WithRefusalSound(told);
        if (clan.Users.Count >= MAXPlayerInClan) refused(Words.ClanIsFull);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(ChatManager.OwnName, refused, () =>
        {
            foreach (var officer in clan.Users.Where(static user => user.CanISeeNotification))
                LeaveNote(officer.UserNick, NoteText.WantsToJoin, ChatManager.OwnName, LobbyCalls.SendClanRequest);
            told(Words.ClanRequestSent);
        });
    }

    public static void SendClanInvitation(string nick)
    {
        if (Users.Count >= MAXPlayerInClan) RequestController.Refuse(NoMoreMembers);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(nick, static why => RequestController.Refuse(why), () =>
        {
            LeaveNote(nick, NoteText.ClanInvites, ClanNameString, LobbyCalls.SendClanInvitation);
            RequestController.PasteSystemMessage(Words.WasInvitedToClan.With(nick));
        });
    }

    /// <summary>Seconds to wait for a reply from the server. Until then, further clicks on the same button are ignored.</summary>
    internal const double ReplyTimeoutSeconds = 3;

    private static (string Note, double Until) _pendingAnswer = ("", 0);

    /// <summary>
    /// Answers an invitation or a join request in the inbox. The notification is deleted, unless it can't be answered at the moment.
    /// </summary>
    /// <param name="told">Called with a text that describes the result.</param>
    public static void Answer(NotificationMessage note, bool isWelcome, Action<Phrase> told)
    {
        if (_pendingAnswer.Note == note.MessageID && Clock.Now < _pendingAnswer.Until) return;
        _pendingAnswer = (note.MessageID, Clock.Now + ReplyTimeoutSeconds);
        var refused = RequestController.WithRefusalSound(Say);
        if (note.MessageCode == NoteCodes.ClanInvitation) AnswerInvitation(note, isWelcome, refused, End);
        else if (MyUser != null) AnswerRequest(note.FromNick, isWelcome, refused, End);
        else Setup(() => AnswerRequest(note.FromNick, isWelcome, refused, End)); // the clan hasn't been loaded yet

        void End(Phrase result)
        {
            NotificationController.DeleteSameNotifications(note.MessageCode, note.Message);
            Say(result);
        }

        void Say(Phrase result)
        {
            _pendingAnswer = ("", 0);
            told(result);
        }
    }

    private static void AnswerInvitation(NotificationMessage note, bool isWelcome, Action<Phrase> refused, Action<Phrase> end)
    {
        var (server, own) = (BackEndManager.Instance, ChatManager.OwnName);
        var clan = NoteText.ClanInvites.NameIn(note.Message) ?? "";
        if (HasClan && clan == ClanNameString)
        {
            end(Words.YouAreMember); // already accepted, but the server's reply was lost
            return;
        }
        if (!isWelcome)
        {
            LeaveNote(note.FromNick, NoteText.InvitationRefused, own, LobbyCalls.SendNotAcceptClanInvitation, own, clan);
            end(Words.AnswerWasSent);
            return;
        }
        server?.CheckIfUserIsFreeForClan(own, refused, () => server.CheckUserCountInCLan(clan, members =>
        {
            if (members == null) end(Words.ClanIsDisbanded);
            else if (members >= MAXPlayerInClan) refused(NoMoreMembers);
            else server.AddUserToClan(clan, own, _ => Setup(TellWhetherIn));
        }));

        void TellWhetherIn()
        {
            if (!HasClan)
            {
                end(Words.InvitationIsOver);
                return;
            }
            LeaveNote(note.FromNick, NoteText.InvitationTaken, own, LobbyCalls.AcceptClanInvitation, own, clan);
            end(Words.YouAreInClan.With(clan));
        }
    }

    private static void AnswerRequest(string nick, bool isWelcome, Action<Phrase> refused, Action<Phrase> end)
    {
        var server = BackEndManager.Instance;
        if (MyUser is not { CanISendClanInvitation: true }) end(Words.RequestIsOver); // the player has lost their rank since
        else if (HasMember(nick)) end(Words.IsInYourClan);
        else if (!isWelcome)
        {
            LeaveNote(nick, NoteText.ClanRefuses, ClanNameString, LobbyCalls.ClanNotAcceptUserRequest);
            NotifyMembers(nick, Declined);
            MenuManager.Instance?.PlayAudioNegative();
            end(Words.AnswerWasSent);
        }
        else if (Users.Count >= MAXPlayerInClan) refused(NoMoreMembers);
        else
        {
            server?.CheckIfUserISInClan(
                nick, refused, end, () => server.AddUserToClan(ClanNameString, nick, _ => Setup(TellWhetherIn)));
        }

        void TellWhetherIn()
        {
            if (!HasMember(nick))
            {
                end(Words.RequestIsOver);
                return;
            }
            LeaveNote(nick, NoteText.ClanAccepts, ClanNameString, LobbyCalls.ClanAcceptUserRequest);
            NotifyMembers(nick, AcceptedReply);
            end(Words.HasJoinedClan.With(nick));
        }
    }

    /// <summary>Sends a notification to a player's inbox. If they are online, their game loads it immediately.</summary>
    /// <param name="call">Remote call that announces the notification. It contains two names.</param>
    /// <param name="first">First name in the remote call, by default the receiver's.</param>
    /// <param name="second">Second name in the remote call, by default that of the player's clan.</param>
    private static void LeaveNote(
        string nick, NoteText text, string name, LobbyCall call, string? first = null, string? second = null)
    {
        var names = Records.Join(Separator.Field, first ?? nick, second ?? ClanNameString);
        BackEndManager.Instance?.SendNotification(
            nick, text.Code, text.With(name), () => ChatManager.Instance?.Call(call, names, nick));
    }

    // ---- messages to members ----

    private const string AcceptedReply = "INV_ACCEPTED", Declined = "INV_NOT_ACCEPTED";

    private static void NotifyMembers(string nick, string answer)
    {
        ChatManager.Instance?.Call(LobbyCalls.ClanInvitationDone, Records.Join(Separator.Field, nick, answer));
        if (answer == Declined) RequestController.PasteSystemMessage(Words.RequestDeclined.With(nick), ActualChatPanel.Clan);
    }

    /// <summary>Called when another officer has answered a request to join the clan.</summary>
    internal static void OnRequestAnswered(string nick, string answer)
    {
        if (answer != Declined || MyUser is not { CanISeeNotification: true }) return;
        RequestController.PasteSystemMessage(Words.RequestDeclined.With(nick), ActualChatPanel.Clan);
    }

    internal static void ShowNotAcceptClanInvitation(string nick) =>
        RequestController.PasteSystemMessage(Words.InvitationDeclined.With(nick), ActualChatPanel.Clan);

    /// <summary>
    /// Tells officers in the clan chat who has joined or left the clan. This is based on the server's list of members, so players can't
    /// fake it.
    /// </summary>
    private static void ReportMemberChanges(IReadOnlyList<ClanUser> before)
    {
        if (MyUser is not { CanISeeNotification: true }) return;
        var old = before.Select(static user => user.UserNick).ToArray();
        var now = Users.Select(static user => user.UserNick).ToArray();
        // The server sorts members by account, so a member who has changed their name has the same index as before.
        for (var place = 0; old.Length == now.Length && place < old.Length; place++)
        {
            var isRenamed = !now.Contains(old[place]) && !old.Contains(now[place]);
            if (isRenamed) old[place] = now[place];
        }
        foreach (var nick in old.Except(now))
            RequestController.PasteSystemMessage(Words.HasLeftClan.With(nick), ActualChatPanel.Clan);
        foreach (var nick in now.Except(old))
            RequestController.PasteSystemMessage(Words.HasJoinedClan.With(nick), ActualChatPanel.Clan);
    }
}
