using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan. All changes are made on the server and then read from it; a call only tells the others that they should
/// look again, so every member sees the same.
/// Who joins it and how stands in ClanManager.Joining.cs, what its members do in ClanManager.Members.cs.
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

    /// <summary>Empty until the clan was read.</summary>
    public static string ClanNameString { get; private set; } = "";
    public static string ClanShortcutString => UserSettings.Instance.ShortcutClan;
    public static bool ClanStarValue { get; private set; }
    public static IReadOnlyList<ClanUser> Users { get; private set; } = [];

    /// <summary>As the server has said it last, perhaps before the game was closed.</summary>
    public static bool HasClan => ClanShortcutString != "";

    public static ClanUser? MyUser => Users.FirstOrDefault(static user => user.UserNick == ChatManager.OwnName);
    public static bool Has(string nick) => Users.Any(user => user.UserNick == nick);

    public static IEnumerable<ChatMessage> Messages => _talk.Messages;

    /// <summary>Reads the clan anew, and its wars.</summary>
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
        if (isNew) Forget(); // during a battle the last one may have been disbanded, and another one has taken him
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
            // A player with a new name isn't among those from before.
            if (rank != null && MyUser is { } own && own.UserFunction != rank) TakeRank(own.UserFunction);
        }
        if (hasJoined) UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 0; // the last clan had another place
        // His letter may have got lost. Whoever leads the clan has founded it, and has read that.
        if (hasJoined && MyUser is { IsGeneral: false }) RequestController.Report(Words.YouAreInClan.With(clan.Name), ActualChatPanel.Clan);
        GetClanMessages(); // what was said while the player was away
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

    /// <returns>Whether it is on its way.</returns>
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
