using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan. All changes are made on the server and then read from it; a call only tells the others that they should look again, so
/// every member sees the same.
/// </summary>
public static class ClanManager
{
    public const int CoinCount = 1_000_000, MAXPlayerInClan = ClanRoles.MostMembers;

    private static readonly List<ChatMessage> _messages = [];
    private static int _lastClanMessage;

    static ClanManager() => UserAccount.WhenPlayerLeaves(Forget);

    public static string ClanNameString { get; private set; } = "";
    public static string ClanShortcutString { get; private set; } = "";
    public static bool ClanStarValue { get; private set; }
    public static IReadOnlyList<ClanUser> Users { get; private set; } = [];

    public static bool HasClan => ClanNameString != "";
    public static ClanUser? MyUser => Users.FirstOrDefault(static user => user.UserNick == ChatManager.OwnName);

    /// <summary>The oldest line first.</summary>
    public static IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    /// <summary>Reads the clan anew, and its wars.</summary>
    public static void Setup(Action? then = null) => BackEndManager.Instance?.GetClanList(reply =>
    {
        SetClanList(reply);
        then?.Invoke();
    });

    private static bool Has(string nick) => Users.Any(user => user.UserNick == nick);

    internal static void SetClanList(string reply)
    {
        if (reply == Answers.NotThisNick) return;
        if (ClanItem.Read(reply) is not { } clan)
        {
            Forget();
            UserSettings.Instance.ShortcutClan = "";
            return;
        }
        var isNew = !HasClan;
        (ClanNameString, ClanShortcutString, ClanStarValue, Users, UserSettings.Instance.ShortcutClan) = (clan.Name, clan.Tag, clan.HasStar, clan.Users, clan.Tag);
        Companions.Clan.Clear();
        foreach (var user in Users) Companions.Clan[user.UserNick] = user.UserFunction;
        if (isNew) GetClanMessages();
        BrigadeBattlesController.Setup();
    }

    private static void Forget()
    {
        (ClanNameString, ClanShortcutString, ClanStarValue, Users, _lastClanMessage) = ("", "", false, [], 0);
        _messages.Clear();
        Companions.Clan.Clear();
        BrigadeBattlesController.Forget();
    }

    // ---- joining ----

    /// <summary>Whoever founds a clan has fought so many. The server sets it.</summary>
    private static int BattlesBefore => Preferences.Whole("clanafterbattles");

    /// <summary>Whoever is founding one has laid its price aside.</summary>
    public static bool CanPay => UserManager.Instance.Coins >= CoinCount || BackEndManager.IsOnOrder(Scripts.CreateClan);

    /// <summary>Why a clan of that name and tag can't be founded; nothing when it can.</summary>
    public static Phrase? ProblemOf(string name, string tag) =>
        TankManager.Instance.GetAllBattles() < BattlesBefore ? Words.ClanAfterBattles.With(BattlesBefore)
        : !RegexUtils.IsValidClanName(name) ? Words.BadClanName : !RegexUtils.IsValidClanTag(tag) ? Words.BadClanTag
        : !CanPay ? Words.ClanIsTooDear
        : !VulgarWordList.GetCheckedSentence(name) || !VulgarWordList.GetCheckedSentence(tag) ? Words.MindLanguage : null;

    /// <param name="refused">Told why not.</param>
    public static void CreateClan(string name, string tag, Action<Phrase> refused) => BackEndManager.Instance?.CreateClan(name, tag, reply =>
    {
        if (reply != Answers.Ok)
        {
            refused(reply == Answers.ClanNameTaken ? Words.ClanNameIsTaken : reply == Answers.ClanTagTaken ? Words.ClanTagIsTaken : Words.ClanNotMade);
            return;
        }
        BackEndManager.Instance?.ChangeUserAccount("Create Clan", -CoinCount);
        MenuManager.Instance?.PlayAudioCashRegen();
        Setup();
    });

    /// <summary>Asks a clan's recruiters and its general.</summary>
    /// <param name="told">What has come of it.</param>
    public static void JoinToClan(ClanItem clan, Action<Phrase> told)
    {
        if (clan.Users.Count >= MAXPlayerInClan) told(Words.ClanIsFull);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(ChatManager.OwnName, told, () =>
        {
            Tell(clan.Users.Where(static user => user.CanISendClanInvitation), NoteText.WantsToJoin, ChatManager.OwnName);
            told(Words.ClanWasAsked.With(clan.Name));
        });
    }

    public static void SendClanInvitation(string nick)
    {
        if (Users.Count >= MAXPlayerInClan) RequestController.Refuse(Words.ClanIsFull);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(nick, static why => RequestController.Refuse(why), () =>
        {
            Tell(nick, NoteText.ClanInvites, ClanNameString);
            RequestController.PasteSystemMessage(Words.WasInvitedToClan.With(nick));
        });
    }

    /// <summary>Answers an invitation or a request from the inbox. What can't be answered now stays there.</summary>
    /// <param name="told">What has come of it.</param>
    public static void Answer(NotificationMessage note, bool isWelcome, Action<Phrase> told)
    {
        var invitation = note.MessageCode == NoteCodes.ClanInvitation ? NoteText.ClanInvites.NameIn(note.Message) : null;
        var (clan, nick) = invitation != null ? (invitation, ChatManager.OwnName) : (ClanNameString, note.FromNick);
        if (!isWelcome) End(invitation != null ? NoteText.InvitationRefused : NoteText.ClanRefuses, Words.AnswerWasSent);
        else if (invitation == null && Users.Count >= MAXPlayerInClan) told(Words.ClanIsFull);
        else BackEndManager.Instance?.CheckIfUserIsFreeForClan(nick, told, () => BackEndManager.Instance?.AddUserToClan(clan, nick, _ => Setup(() =>
        {
            if (!Has(nick))
            {
                told(Words.ClanNotJoined);
                return;
            }
            End(invitation != null ? NoteText.InvitationTaken : NoteText.ClanAccepts, invitation != null ? Words.YouAreInClan.With(clan) : Words.IsInYourClan.With(nick));
            ChatManager.Instance?.Call(invitation != null ? LobbyCalls.AcceptClanInvitation : LobbyCalls.ClanAcceptUserRequest, Records.Join(Separator.Field, nick, clan));
            if (invitation == null) ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, ""); // nobody believes it yet of a new member
        })));

        void End(NoteText answer, Phrase result)
        {
            Tell(note.FromNick, answer, invitation != null ? nick : clan);
            NotificationController.DeleteMessage(note);
            told(result);
        }
    }

    /// <summary>Leaves a note in an inbox. Its owner looks there at once, if he is online.</summary>
    private static void Tell(string nick, NoteText text, string name) =>
        BackEndManager.Instance?.SendNotification(nick, text.Code, text.With(name), () => ChatManager.Instance?.Call(LobbyCalls.SendClanRequest, "", nick));

    private static void Tell(IEnumerable<ClanUser> users, NoteText text, string name = "")
    {
        foreach (var user in users) Tell(user.UserNick, text, name);
    }

    // ---- members ----

    public static void SetRole(string nick, int role)
    {
        if (role != ClanRoles.General && Users.Count(user => user.UserFunction == role) >= ClanRoles.Most(role)) RequestController.Refuse(Words.RankIsFull.With(ClanRoles.Most(role)));
        else BackEndManager.Instance?.SetClanRole(nick, role, Changed);
    }

    public static void SendExclusionFromClan(string nick) => BackEndManager.Instance?.DeleteClanUser(nick, _ => Setup(() =>
    {
        if (Has(nick)) return;
        Tell(nick, NoteText.Excluded, ClanNameString);
        ChatManager.Instance?.Call(LobbyCalls.SendExclusionFromClan, Records.Join(Separator.Field, nick, ClanNameString));
        ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
    }));

    public static void HandOver(string nick) => WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => SetRole(nick, ClanRoles.General));
    public static void SendILeaveFromClan() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(Leave);
    public static void DismissClan() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(Dismiss);

    internal static void Leave()
    {
        Tell(Users.Where(static user => user.CanISendClanInvitation && user.UserNick != ChatManager.OwnName), NoteText.LeftClan, ChatManager.OwnName);
        BackEndManager.Instance?.DeleteClanUser(ChatManager.OwnName, Changed);
    }

    internal static void Dismiss()
    {
        Tell(Users.Where(static user => !user.IsGeneral), NoteText.ClanIsGone);
        BackEndManager.Instance?.DeleteClan(Changed);
    }

    /// <summary>The others look again, and so does this game. Those who were members a moment ago hear it too.</summary>
    private static void Changed(string reply)
    {
        ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
        Setup();
    }

    // ---- chat ----

    /// <returns>Whether it is on its way.</returns>
    public static bool SendClanMessage(string text)
    {
        text = text.Trim().ToLowerInvariant();
        if (!HasClan || !RequestController.CanBeSent(text, ActualChatPanel.Clan)) return false;
        Add(new(ChatManager.OwnName, text));
        BackEndManager.Instance?.SendClanChatMessage(text);
        return true;
    }

    internal static void GetClanMessages() => BackEndManager.Instance?.GetClanChatMessage(_lastClanMessage, static lines =>
    {
        if (_lastClanMessage == 0) _messages.Clear();
        foreach (var line in lines.Where(static line => line.Id > _lastClanMessage))
        {
            Add(new(line.Nick, line.Text));
            _lastClanMessage = line.Id;
        }
    });

    internal static void Add(ChatMessage message) => _messages.AddLine(message);
}
