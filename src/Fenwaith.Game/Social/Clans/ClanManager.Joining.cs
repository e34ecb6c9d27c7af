using Fenwaith.Net;

namespace Fenwaith.Game;

// Founding a clan, asking one, and the answers. The server gives each question one answer, whoever else was asked.
public static partial class ClanManager
{
    /// <summary>Whoever founds a clan has fought so many. The server sets it.</summary>
    private static int BattlesBefore => Preferences.Whole("clanafterbattles");

    private static int _battles;

    /// <summary>The player has to fight more before he may found one.</summary>
    public static bool IsLocked => _battles < BattlesBefore;

    /// <summary>Counts his battles, whenever the messages open or his profile changes behind them.</summary>
    internal static void SetLock()
    {
        FWDebug.Log($"--------------------battle_to_unlock: {BattlesBefore}");
        _battles = TankManager.Instance.GetAllBattles();
    }

    public static void ShowLockInfo() => WindowManager.ShowWindowSystemMessage()?.ShowClanCreateDenied(BattlesBefore);

    /// <summary>Whoever is founding one has laid its price aside.</summary>
    public static bool CanPay => UserManager.Instance.Coins >= CoinCount || BackEndManager.IsOnOrder(Scripts.CreateClan);

    private static Phrase NoMoreMembers => Words.NoMoreMembers.With(MAXPlayerInClan);

    /// <summary>Why a clan of that name and tag can't be founded; nothing when it can.</summary>
    private static Phrase? ProblemOf(string name, string tag)
    {
        if (name == "") return Words.NoClanName;
        if (tag == "") return Words.NoClanTag;
        if (!RegexUtils.IsValidClanName(name)) return Words.BadClanName;
        if (!RegexUtils.IsValidClanTag(tag)) return Words.BadClanTag;
        if (!CanPay) return Words.ClanIsTooDear;
        if (!VulgarWordList.GetCheckedSentence(name)) return Words.RudeClanName;
        return VulgarWordList.GetCheckedSentence(tag) ? null : Words.RudeClanTag;
    }

    /// <param name="refused">Told why not.</param>
    public static void CreateClan(string name, string tag, Action<Phrase> refused)
    {
        refused = RequestController.Refusing(refused);
        if (IsLocked) ShowLockInfo();
        else if (ProblemOf(name, tag) is { } problem) refused(problem);
        else BackEndManager.Instance?.CreateClan(name, tag, reply =>
        {
            if (reply == Answers.Ok) PayForClan();
            else refused(reply switch
            {
                Answers.ClanNameTaken => Words.ClanNameIsTaken,
                Answers.ClanTagTaken => Words.ClanTagIsTaken,
                Answers.LeftLately => Words.LeftClanLately,
                _ => Words.ClanNotMade,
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

    /// <summary>Asks a clan's recruiters and its general.</summary>
    /// <param name="told">What has come of it.</param>
    public static void JoinToClan(ClanItem clan, Action<Phrase> told)
    {
        var refused = RequestController.Refusing(told);
        if (clan.Users.Count >= MAXPlayerInClan) refused(Words.ClanIsFull);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(ChatManager.OwnName, refused, () =>
        {
            foreach (var officer in clan.Users.Where(static user => user.CanISeeNotification))
                Tell(officer.UserNick, NoteText.WantsToJoin, ChatManager.OwnName, LobbyCalls.SendClanRequest);
            told(Words.ClanWasAsked);
        });
    }

    public static void SendClanInvitation(string nick)
    {
        if (Users.Count >= MAXPlayerInClan) RequestController.Refuse(NoMoreMembers);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(nick, static why => RequestController.Refuse(why), () =>
        {
            Tell(nick, NoteText.ClanInvites, ClanNameString, LobbyCalls.SendClanInvitation);
            RequestController.PasteSystemMessage(Words.WasInvitedToClan.With(nick));
        });
    }

    /// <summary>So long the server may think about an answer. A second click on the same button gives no second one.</summary>
    internal const double SecondsToThink = 3;

    private static (string Note, double Until) _answering = ("", 0);

    /// <summary>
    /// Answers an invitation or a request from the inbox. What can't be answered now stays there, what nobody waits for any more vanishes.
    /// </summary>
    /// <param name="told">What has come of it.</param>
    public static void Answer(NotificationMessage note, bool isWelcome, Action<Phrase> told)
    {
        if (_answering.Note == note.MessageID && Clock.Now < _answering.Until) return;
        _answering = (note.MessageID, Clock.Now + SecondsToThink);
        var refused = RequestController.Refusing(Say);
        if (note.MessageCode == NoteCodes.ClanInvitation) AnswerInvitation(note, isWelcome, refused, End);
        else if (MyUser != null) AnswerRequest(note.FromNick, isWelcome, refused, End);
        else Setup(() => AnswerRequest(note.FromNick, isWelcome, refused, End)); // the clan was not read yet

        void End(Phrase result)
        {
            NotificationController.DeleteSameNotifications(note.MessageCode, note.Message);
            Say(result);
        }

        void Say(Phrase result)
        {
            _answering = ("", 0);
            told(result);
        }
    }

    private static void AnswerInvitation(NotificationMessage note, bool isWelcome, Action<Phrase> refused, Action<Phrase> end)
    {
        var (server, own) = (BackEndManager.Instance, ChatManager.OwnName);
        var clan = NoteText.ClanInvites.NameIn(note.Message) ?? "";
        if (HasClan && clan == ClanNameString)
        {
            end(Words.YouAreMember); // he has taken it, and the server's word got lost
            return;
        }
        if (!isWelcome)
        {
            Tell(note.FromNick, NoteText.InvitationRefused, own, LobbyCalls.SendNotAcceptClanInvitation, own, clan);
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
            Tell(note.FromNick, NoteText.InvitationTaken, own, LobbyCalls.AcceptClanInvitation, own, clan);
            end(Words.YouAreInClan.With(clan));
        }
    }

    private static void AnswerRequest(string nick, bool isWelcome, Action<Phrase> refused, Action<Phrase> end)
    {
        var server = BackEndManager.Instance;
        if (MyUser is not { CanISendClanInvitation: true }) end(Words.RequestIsOver); // he was an officer when he was asked
        else if (Has(nick)) end(Words.IsInYourClan);
        else if (!isWelcome)
        {
            Tell(nick, NoteText.ClanRefuses, ClanNameString, LobbyCalls.ClanNotAcceptUserRequest);
            TellMembers(nick, Declined);
            MenuManager.Instance?.PlayAudioNegative();
            end(Words.AnswerWasSent);
        }
        else if (Users.Count >= MAXPlayerInClan) refused(NoMoreMembers);
        else server?.CheckIfUserISInClan(nick, refused, end, () => server.AddUserToClan(ClanNameString, nick, _ => Setup(TellWhetherIn)));

        void TellWhetherIn()
        {
            if (!Has(nick))
            {
                end(Words.RequestIsOver);
                return;
            }
            Tell(nick, NoteText.ClanAccepts, ClanNameString, LobbyCalls.ClanAcceptUserRequest);
            TellMembers(nick, Accepted);
            end(Words.HasJoinedClan.With(nick));
        }
    }

    /// <summary>Leaves a note in an inbox. Its owner looks there at once, if he is online.</summary>
    /// <param name="call">Wakes whom it concerns, and names two: without others the owner and the clan.</param>
    private static void Tell(string nick, NoteText text, string name, LobbyCall call, string? first = null, string? second = null)
    {
        var names = Records.Join(Separator.Field, first ?? nick, second ?? ClanNameString);
        BackEndManager.Instance?.SendNotification(nick, text.Code, text.With(name), () => ChatManager.Instance?.Call(call, names, nick));
    }

    // ---- what the clan hears of it ----

    private const string Accepted = "INV_ACCEPTED", Declined = "INV_NOT_ACCEPTED";

    private static void TellMembers(string nick, string answer)
    {
        ChatManager.Instance?.Call(LobbyCalls.ClanInvitationDone, Records.Join(Separator.Field, nick, answer));
        if (answer == Declined) RequestController.PasteSystemMessage(Words.RequestDeclined.With(nick), ActualChatPanel.Clan);
    }

    /// <summary>Another officer has answered somebody.</summary>
    internal static void HearAnswer(string nick, string answer)
    {
        if (answer != Declined || MyUser is not { CanISeeNotification: true }) return;
        RequestController.PasteSystemMessage(Words.RequestDeclined.With(nick), ActualChatPanel.Clan);
    }

    internal static void ShowNotAcceptClanInvitation(string nick) =>
        RequestController.PasteSystemMessage(Words.InvitationDeclined.With(nick), ActualChatPanel.Clan);

    /// <summary>Officers read it among the lines of the chat. The server's list is the proof, so nobody can make it up.</summary>
    private static void TellWhoCameAndWent(IReadOnlyList<ClanUser> before)
    {
        if (MyUser is not { CanISeeNotification: true }) return;
        var old = before.Select(static user => user.UserNick).ToArray();
        var now = Users.Select(static user => user.UserNick).ToArray();
        // Members stand in the order of their accounts: who has another name has the same place.
        for (var place = 0; old.Length == now.Length && place < old.Length; place++)
        {
            var isRenamed = !now.Contains(old[place]) && !old.Contains(now[place]);
            if (isRenamed) old[place] = now[place];
        }
        foreach (var nick in old.Except(now)) RequestController.PasteSystemMessage(Words.HasLeftClan.With(nick), ActualChatPanel.Clan);
        foreach (var nick in now.Except(old)) RequestController.PasteSystemMessage(Words.HasJoinedClan.With(nick), ActualChatPanel.Clan);
    }
}
