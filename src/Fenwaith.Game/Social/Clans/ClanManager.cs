using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan. All changes are made on the server and then read from it; a call only tells the others that they should look again, so
/// every member sees the same.
/// </summary>
public static class ClanManager
{
    public const int CoinCount = 1_000_000, MAXPlayerInClan = 50;

    private static readonly List<ChatMessage> _messages = [];
    private static int _lastClanMessage;

    static ClanManager() => GameHost.Fresh += static () => Forget();

    public static string ClanNameString { get; private set; } = "";
    public static string ClanShortcutString { get; private set; } = "";
    public static bool ClanStarValue { get; private set; }
    public static IReadOnlyList<ClanUser> Users { get; private set; } = [];

    public static bool HasClan => ClanNameString != "";
    public static ClanUser? MyUser => Users.FirstOrDefault(static user => user.UserNick == ChatManager.OwnName);

    /// <summary>The oldest line first.</summary>
    public static IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    /// <summary>Reads the clan anew, and its wars.</summary>
    public static void Setup() => BackEndManager.Instance?.GetClanList(SetClanList);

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

    /// <summary>Why a name or a tag can't be taken; nothing when it can.</summary>
    public static Phrase? ProblemOf(string name, string tag) =>
        !RegexUtils.IsValidClanName(name) ? Words.BadClanName : !RegexUtils.IsValidClanTag(tag) ? Words.BadClanTag
        : UserManager.Instance.Coins < CoinCount ? Words.ClanIsTooDear
        : !VulgarWordList.GetCheckedSentence(name) || !VulgarWordList.GetCheckedSentence(tag) ? Words.MindLanguage : null;

    /// <param name="refused">Told why not.</param>
    public static void CreateClan(string name, string tag, Action<Phrase> refused) => BackEndManager.Instance?.CreateClan(name, tag, reply =>
    {
        if (reply != Answers.Ok)
        {
            refused(reply == Answers.ClanNameTaken ? Words.ClanNameIsTaken : reply == Answers.ClanTagTaken ? Words.ClanTagIsTaken : Words.ClanNotMade);
            return;
        }
        UserManager.Instance.Coins -= CoinCount;
        BackEndManager.Instance?.ChangeUserAccount("Create Clan", -CoinCount);
        MenuManager.Instance?.PlayAudioCashRegen();
        Setup();
    });

    /// <summary>Asks a clan's recruiters and its general.</summary>
    public static void JoinToClan(ClanItem clan) => BackEndManager.Instance?.CheckIfUserIsFreeForClan(ChatManager.OwnName, () =>
    {
        foreach (var user in clan.Users.Where(static user => user.CanISendClanInvitation))
        {
            BackEndManager.Instance?.SendNotification(user.UserNick, NoteCodes.ClanRequest, $"Player {ChatManager.OwnName} wants to join the Clan");
            ChatManager.Instance?.Call(LobbyCalls.SendClanRequest, "", user.UserNick);
        }
        RequestController.PasteSystemMessage(Words.ClanWasAsked.With(clan.Name));
    });

    public static void SendClanInvitation(string nick) => BackEndManager.Instance?.CheckIfUserIsFreeForClan(nick, () =>
    {
        BackEndManager.Instance?.SendNotification(nick, NoteCodes.ClanInvitation, $"Clan {ClanNameString} has sent you the invitation to join");
        ChatManager.Instance?.Call(LobbyCalls.SendClanInvitation, Records.Join(Separator.Field, nick, ClanNameString));
        RequestController.PasteSystemMessage(Words.WasInvitedToClan.With(nick));
    });

    /// <summary>Answers an invitation or a request from the inbox.</summary>
    public static void Answer(NotificationMessage note, bool isWelcome)
    {
        var isInvitation = note.MessageCode == NoteCodes.ClanInvitation;
        var (clan, nick) = isInvitation ? (Cut(note.Message, "Clan ", " has sent you the invitation to join"), ChatManager.OwnName) : (ClanNameString, note.FromNick);
        var answer = isInvitation ? $"Player {nick} {(isWelcome ? "accepted" : "did not accept")} the invitation to join" : $"Clan {clan} {(isWelcome ? "accepted" : "did not accept")} your request to join";
        if (!isWelcome) BackEndManager.Instance?.SendNotification(note.FromNick, NoteCodes.ClanAnswer, answer);
        else BackEndManager.Instance?.AddUserToClan(clan, nick, _ =>
        {
            BackEndManager.Instance?.SendNotification(note.FromNick, NoteCodes.ClanAnswer, answer);
            if (isInvitation) ChatManager.Instance?.Call(LobbyCalls.AcceptClanInvitation, Records.Join(Separator.Field, nick, clan));
            else ChatManager.Instance?.Call(LobbyCalls.ClanAcceptUserRequest, Records.Join(Separator.Field, nick, clan));
            Changed("");
        });
        NotificationController.DeleteMessage(note);
    }

    private static string Cut(string text, string before, string behind) => text.Replace(before, "", StringComparison.Ordinal).Replace(behind, "", StringComparison.Ordinal).Trim();

    // ---- members ----

    public static void SetRole(string nick, int role) => BackEndManager.Instance?.SetClanRole(nick, role, Changed);

    public static void SendExclusionFromClan(string nick) => BackEndManager.Instance?.DeleteClanUser(nick, reply =>
    {
        BackEndManager.Instance?.SendNotification(nick, NoteCodes.ClanExclusion, $"You have been excluded from the Clan {ClanNameString}");
        ChatManager.Instance?.Call(LobbyCalls.SendExclusionFromClan, Records.Join(Separator.Field, nick, ClanNameString));
        Changed(reply);
    });

    public static void SendILeaveFromClan() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(Leave);
    public static void DismissClan() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(Dismiss);

    internal static void Leave()
    {
        foreach (var user in Users.Where(static user => user.CanISendClanInvitation)) BackEndManager.Instance?.SendNotification(user.UserNick, NoteCodes.ClanLeft, $"Player {ChatManager.OwnName} left the Brigade.");
        BackEndManager.Instance?.DeleteClanUser(ChatManager.OwnName, Changed);
    }

    internal static void Dismiss()
    {
        foreach (var user in Users.Where(static user => !user.IsGeneral)) BackEndManager.Instance?.SendNotification(user.UserNick, NoteCodes.ClanLeft, "Your Brigade has been disbanded");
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

    internal static void Add(ChatMessage message)
    {
        if (_messages.Count == StaticIdentifiers.MaxMessages) _messages.RemoveAt(0);
        _messages.Add(message);
    }
}
