using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan. All changes are made on the server. The other members then receive a remote call and load the clan again, so that
/// everyone sees the same data.
/// </summary>
public static partial class ClanManager
{
    public const int CoinCount = 1_000_000, MAXPlayerInClan = ClanRoles.MaxMembers;

    /// <summary>Seconds to wait for a reply from the server. Until then, further clicks on the same button are ignored.</summary>
    internal const double ReplyTimeoutSeconds = 3;

    private static GroupChat _chat = new();

    static ClanManager() => UserAccount.RegisterPlayerDataReset(static () =>
    {
        _battleCount = 0;
        Clear();
    });

    /// <summary>Name of the clan, or empty until it has been loaded.</summary>
    public static string ClanNameString { get; private set; } = "";
    public static string ClanShortcutString => UserSettings.Instance.ShortcutClan;
    public static bool ClanStarValue { get; private set; }
    public static IReadOnlyList<ClanUser> Users { get; private set; } = [];

    /// <summary>Whether the player is in a clan, according to the server's last reply, which may be from an earlier session.</summary>
    public static bool HasClan => ClanShortcutString != "";

    public static ClanUser? MyUser => Users.FirstOrDefault(static user => user.UserNick == ChatManager.OwnName);
    public static bool HasMember(string nick) => Users.Any(user => user.UserNick == nick);

    public static IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Loads the clan and its wars from the server.</summary>
    public static void Setup(Action? onLoaded = null) => BackEndManager.Instance?.Clans.FetchOwnClan(reply =>
    {
        SetClanList(reply);
        onLoaded?.Invoke();
    });

    internal static void SetClanList(string reply)
    {
        if (reply == Replies.WrongSender) return;
        if (ClanItem.Read(reply) is not { } clan)
        {
            Clear();
            UserSettings.Instance.ShortcutClan = "";
            return;
        }
        var isNewClan = ClanNameString != clan.Name;
        if (isNewClan) Clear(); // during a battle, the old clan may have been disbanded and another one may have accepted the player
        var hasJoined = UserSettings.Instance.ShortcutClan != clan.Tag; // the player may have joined while the game was closed
        var (previousUsers, previousRank) = (Users, MyUser?.UserFunction);
        ClanNameString = clan.Name;
        ClanStarValue = clan.HasStar;
        Users = clan.Users;
        UserSettings.Instance.ShortcutClan = clan.Tag;
        TrustedPlayers.Clan.Clear();
        foreach (var user in Users) TrustedPlayers.Clan[user.UserNick] = user.UserFunction;
        if (!isNewClan)
        {
            ReportMemberChanges(previousUsers);
            // If the player has changed their name, they aren't found among the previous members, and the previous rank is null.
            if (previousRank != null && MyUser is { } ownUser && ownUser.UserFunction != previousRank) OnRankChanged(ownUser.UserFunction);
        }
        if (hasJoined) UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 0; // the stored rank was that of the previous clan
        // Tells new members that they are in the clan, because the clan's notification may have been lost. The general has created the clan
        // and already knows.
        if (hasJoined && MyUser is { IsGeneral: false })
            ChatNotices.Report(UiText.YouJoinedClan.Format(clan.Name), ActualChatPanel.Clan);
        GetClanMessages(); // also loads messages that the player has missed
        BrigadeBattlesController.Setup();
    }

    private static void Clear()
    {
        ClanNameString = "";
        ClanStarValue = false;
        Users = [];
        ClanAnswers.Reset();
        _chat = new();
        ChatNotices.Clear(ActualChatPanel.Clan);
        TrustedPlayers.Clan.Clear();
        BrigadeBattlesController.Reset();
    }

    // ---- chat ----

    /// <returns>Whether the message was sent.</returns>
    public static bool SendClanMessage(string text)
    {
        text = text.Trim();
        if (ClanNameString == "")
        {
            ChatNotices.ShowRefusal(UiText.ClanNotLoaded, ActualChatPanel.Clan);
            return false;
        }
        if (!OutgoingText.CheckCanBeSent(text, ActualChatPanel.Clan)) return false;
        var message = ChatMessage.CreateOwnMessage(text);
        Add(message);
        BackEndManager.Instance?.Chat.SendToClan(message);
        return true;
    }

    internal static void GetClanMessages() =>
        BackEndManager.Instance?.Chat.FetchClan(_chat.LastMessageId, static messages => _chat.AddMessages(messages));

    internal static void Add(ChatMessage message) => _chat.Add(message);
}
