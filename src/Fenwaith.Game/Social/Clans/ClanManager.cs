namespace Fenwaith.Game;

/// <summary>Short names for the player's clan. See <see cref="PlayerClan"/>.</summary>
public static class ClanManager
{
    public const int CoinCount = ClanFounding.Price, MAXPlayerInClan = PlayerClan.MaxMembers;

    public static string ClanNameString => Social.Clan.Name;
    public static string ClanShortcutString => Social.Clan.Tag;
    public static bool ClanStarValue => Social.Clan.HasStar;
    public static bool HasClan => Social.Clan.IsJoined;
    public static bool IsLocked => Social.ClanFounding.IsLocked;
    public static ClanUser? MyUser => Social.Clan.OwnMember;
    public static IReadOnlyList<ClanUser> Users => Social.Clan.Members;

    public static void Setup(Action? onLoaded = null) => Social.Clan.Load(onLoaded);
    public static void SetClanList(string reply) => Social.Clan.Receive(reply);
    public static void GetClanMessages() => Social.Clan.FetchMessages();
    public static bool SendClanMessage(string text) => Social.Clan.SendMessage(text);

    public static void SetLock() => Social.ClanFounding.UpdateLock();
    public static void ShowLockInfo() => ClanFounding.ExplainLock();
    public static void CreateClan(string name, string tag, Action<Phrase> onRefused) => Social.ClanFounding.Found(name, tag, onRefused);
    public static void JoinToClan(ClanItem clan, Action<Phrase> onResult) => Social.ClanRecruiting.AskToJoin(clan, onResult);
    public static void SendClanInvitation(string nick) => Social.ClanRecruiting.Invite(nick);
    public static void ShowNotAcceptClanInvitation(string nick) => ClanRecruiting.OnInvitationDeclined(nick);
    public static void SendExclusionFromClan(string nick) => Social.ClanMembership.Exclude(nick);
    public static void SendILeaveFromClan() => Social.ClanMembership.AskToLeave();
    public static void DismissClan() => Social.ClanMembership.AskToDisband();
}
