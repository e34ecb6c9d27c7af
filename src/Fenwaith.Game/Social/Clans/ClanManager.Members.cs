using Fenwaith.Net;

namespace Fenwaith.Game;

// Ranks of members, and leaving or disbanding a clan. Other members are only notified after the server has made the change.
public static partial class ClanManager
{
    public static void SetRole(string nick, int role)
    {
        var isRankFull = role != ClanRoles.General && Users.Count(user => user.UserFunction == role) >= ClanRoles.GetMaxMembers(role);
        var refusalText = role == ClanRoles.Commander ? UiText.CommanderLimitReached : UiText.RecruiterLimitReached;
        if (isRankFull) ChatNotices.ShowRefusal(refusalText.Format(ClanRoles.GetMaxMembers(role)));
        else BackEndManager.Instance?.Clans.SetRole(nick, role, static _ =>
        {
            ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
            Setup();
        });
    }

    private static void OnRankChanged(int role)
    {
        var rank = role switch
        {
            ClanRoles.General => UiText.General,
            ClanRoles.Commander => UiText.Commander,
            ClanRoles.Recruiter => UiText.Recruiter,
            _ => UiText.Soldier,
        };
        ChatNotices.Report(UiText.YourClanRank.Format(rank), ActualChatPanel.Clan);
        NotificationController.GetNotification(); // loads join requests, which only members of some ranks receive
    }

    public static void SendExclusionFromClan(string nick) => BackEndManager.Instance?.Clans.RemoveMember(nick, _ => Setup(() =>
    {
        if (HasMember(nick))
        {
            ChatNotices.ShowRefusal(UiText.RemovingMemberFailed, ActualChatPanel.Clan);
            return;
        }
        ChatNotices.Show(UiText.MemberRemoved, ActualChatPanel.Clan);
        SendNote(nick, NoteText.ClanExclusion, ClanNameString, LobbyCalls.SendExclusionFromClan);
        ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
    }));

    public static void HandOverClan(string nick) =>
        WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => SetRole(nick, ClanRoles.General));
    public static void SendILeaveFromClan() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(LeaveClan);
    public static void DismissClan() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(DisbandClan);

    internal static void LeaveClan()
    {
        var (clanName, ownNick) = (ClanNameString, ChatManager.OwnName);
        var officers = Users.Where(user => user.CanISeeNotification && user.UserNick != ownNick).ToArray();
        BackEndManager.Instance?.Clans.RemoveMember(ownNick, _ => Setup(() =>
        {
            if (HasClan) return;
            foreach (var officer in officers) SendNote(officer.UserNick, NoteText.MemberLeft, ownNick, LobbyCalls.SendClanRequest);
            ChatManager.CallWithOwnNick(LobbyCalls.SendILeaveFromClan, clanName);
        }));
    }

    internal static void DisbandClan()
    {
        var members = Users.Where(static user => !user.IsGeneral).ToArray();
        BackEndManager.Instance?.Clans.Delete(_ =>
        {
            ChatManager.Instance?.Call(LobbyCalls.SendDismissClan, ""); // has to be sent before the list of members is cleared
            WarPreparation.NotifyOpponent();
            Setup(() =>
            {
                if (HasClan) return;
                foreach (var member in members) SendNote(member.UserNick, NoteText.ClanDisbanded, "", LobbyCalls.SendClanRequest);
                NotificationController.DeleteClanNotificationsAfterDisband();
            });
        });
    }
}
