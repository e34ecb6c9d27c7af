using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan. All changes are made on the server. A call then tells the other members to read the clan again, so everyone sees the
/// same. Joining a clan is in ClanManager.Joining.cs, ranks and leaving in ClanManager.Members.cs.
/// </summary>
public static partial class ClanManager
{
    public const int CoinCount = 1_000_000, MAXPlayerInClan = ClanRoles.MostMembers;

    private static GroupTalk _talk = new();

    static ClanManager() => UserAccount.WhenPlayerLeaves(static () =>
    {
        _battles = 0;
        Forget();
    });

    /// <summary>Empty until the clan has been loaded.</summary>
    public static string ClanNameString { get; private set; } = "";
    public static string ClanShortcutString => UserSettings.Instance.ShortcutClan;
    public static bool ClanStarValue { get; private set; }
    public static IReadOnlyList<ClanUser> Users { get; private set; } = [];

    /// <summary>Whether the player has a clan, according to the server's last answer. That may be from an earlier session.</summary>
    public static bool HasClan => ClanShortcutString != "";

    public static ClanUser? MyUser => Users.FirstOrDefault(static user => user.UserNick == ChatManager.OwnName);
    public static bool Has(string nick) => Users.Any(user => user.UserNick == nick);

    public static IEnumerable<ChatMessage> Messages => _talk.Messages;

    /// <summary>Loads the clan and its wars from the server.</summary>
    public static void Setup(Action? then = null) => BackEndManager.Instance?.GetClanList(reply =>
    {
        SetClanList(reply);
        then?.Invoke();
    });

    internal static void SetClanList(string reply)
    {
        if (reply == Answers.NotThisNick) return;
        if (ClanItem.Read(reply) is not { } clan)
        {
            Forget();
            UserSettings.Instance.ShortcutClan = "";
            return;
        }
        var isNew = ClanNameString != clan.Name;
        if (isNew) Forget(); // the old clan may have been disbanded during a battle, and another one has accepted the player
        var hasJoined = UserSettings.Instance.ShortcutClan != clan.Tag; // perhaps while the game was closed
        var (before, rank) = (Users, MyUser?.UserFunction);
        ClanNameString = clan.Name;
        ClanStarValue = clan.HasStar;
        Users = clan.Users;
        UserSettings.Instance.ShortcutClan = clan.Tag;
        Companions.Clan.Clear();
        foreach (var user in Users) Companions.Clan[user.UserNick] = user.UserFunction;
        if (!isNew)
        {
            TellWhoCameAndWent(before);
            // After a change of name, the player isn't found among the previous members.
            if (rank != null && MyUser is { } own && own.UserFunction != rank) TakeRank(own.UserFunction);
        }
        if (hasJoined) UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 0; // this was the previous clan's place
        // The clan's letter may have been lost. Its general is the founder, who has already been told.
        if (hasJoined && MyUser is { IsGeneral: false }) RequestController.Report(Words.YouAreInClan.With(clan.Name), ActualChatPanel.Clan);
        GetClanMessages(); // including messages that the player has missed
        BrigadeBattlesController.Setup();
    }

    private static void Forget()
    {
        ClanNameString = "";
        ClanStarValue = false;
        Users = [];
        _answering = ("", 0);
        _talk = new();
        RequestController.ForgetNotices(ActualChatPanel.Clan);
        Companions.Clan.Clear();
        BrigadeBattlesController.Forget();
    }

    // ---- chat ----

    /// <returns>Whether the message was sent.</returns>
    public static bool SendClanMessage(string text)
    {
        text = text.Trim();
        if (ClanNameString == "")
        {
            RequestController.Refuse(Words.ClanIsUnread, ActualChatPanel.Clan);
            return false;
        }
        if (!RequestController.CanBeSent(text, ActualChatPanel.Clan)) return false;
        var line = ChatMessage.Own(text);
        Add(line);
        BackEndManager.Instance?.SendClanChatMessage(line);
        return true;
    }

    internal static void GetClanMessages() =>
        BackEndManager.Instance?.GetClanChatMessage(_talk.Last, static lines => _talk.Take(lines));

    internal static void Add(ChatMessage message) => _talk.Add(message);
}
