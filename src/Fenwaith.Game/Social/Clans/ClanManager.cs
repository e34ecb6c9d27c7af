namespace Fenwaith.Game;

/// <summary>Short names for the player's clan. See <see cref="PlayerClan"/>.</summary>
public static class ClanManager
{
    public const int CoinCount = ClanFounding.Price, MAXPlayerInClan = PlayerClan.MaxMembers;

    public static string ClanNameString => Social.Instance.Clan.Name;
    public static string ClanShortcutString => Social.Instance.Clan.Tag;
    public static bool ClanStarValue => Social.Instance.Clan.HasStar;
    public static bool HasClan => Social.Instance.Clan.IsJoined;
    public static bool IsLocked => Social.Instance.ClanFounding.IsLocked;
    public static ClanUser? MyUser => Social.Instance.Clan.OwnMember;
    public static IReadOnlyList<ClanUser> Users => Social.Instance.Clan.Members;

    public static void Setup(Action? onLoaded = null) => Social.Instance.Clan.Load(onLoaded);
    public static void SetClanList(string reply) => Social.Instance.Clan.Receive(reply);
    public static void GetClanMessages() => Social.Instance.Clan.FetchMessages();
    public static bool SendClanMessage(string text) => Social.Instance.Clan.SendMessage(text);

    public static void SetLock() => Social.Instance.ClanFounding.UpdateLock();
    public static void ShowLockInfo() => ClanFounding.ExplainLock();
    public static void CreateClan(string name, string tag, Action<Phrase> onRefused) => Social.Instance.ClanFounding.Found(name, tag, onRefused);
    public static void JoinToClan(ClanItem clan, Action<Phrase> onResult) => Social.Instance.ClanRecruiting.AskToJoin(clan, onResult);
    public static void SendClanInvitation(string nick) => Social.Instance.ClanRecruiting.Invite(nick);
    public static void ShowNotAcceptClanInvitation(string nick) =>
        Social.Instance.Notices.In(ActualChatPanel.Clan).Show(UiText.InvitationDeclined.Format(nick));
    public static void SendExclusionFromClan(string nick) => Social.Instance.ClanMembership.Exclude(nick);
    public static void SendILeaveFromClan() => Social.Instance.ClanMembership.AskToLeave();
    public static void DismissClan() => Social.Instance.ClanMembership.AskToDisband();
}
