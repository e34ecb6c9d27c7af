using Fenwaith.Net;

namespace Fenwaith.Game;

// Ranks of members, and leaving or disbanding a clan. Other members are only notified after the server has made the change.
public static partial class ClanManager
{
    public static void SetRole(string nick, int role)
    {
        var isFull = role != ClanRoles.General && Users.Count(user => user.UserFunction == role) >= ClanRoles.GetMaxMembers(role);
        var refusal = role == ClanRoles.Commander ? Words.CommandersAreFull : Words.RecruitersAreFull;
        if (isFull) RequestController.Refuse(refusal.With(ClanRoles.GetMaxMembers(role)));
        else BackEndManager.Instance?.SetClanRole(nick, role, static _ =>
        {
            ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
            Setup();
        });
    }

    private static void OnRankChanged(int role)
    {
        var rank = role switch
        {
            ClanRoles.General => Words.General,
            ClanRoles.Commander => Words.Commander,
            ClanRoles.Recruiter => Words.Recruiter,
            _ => Words.Soldier,
        };
        RequestController.Report(Words.YourRankIs.With(rank), ActualChatPanel.Clan);
        NotificationController.GetNotification(); // members of some ranks also receive join requests
    }

    public static void SendExclusionFromClan(string nick) => BackEndManager.Instance?.DeleteClanUser(nick, _ => Setup(() =>
    {
        if (HasMember(nick))
        {
            RequestController.Refuse(Words.ExclusionFailed, ActualChatPanel.Clan);
            return;
        }
        RequestController.PasteSystemMessage(Words.ExclusionDone, ActualChatPanel.Clan);
        LeaveNote(nick, NoteText.Excluded, ClanNameString, LobbyCalls.SendExclusionFromClan);
        ChatManager.Instance?.Call(LobbyCalls.SendRefreshClanUsers, "");
    }));

    public static void HandOver(string nick) =>
        WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => SetRole(nick, ClanRoles.General));
    public static void SendILeaveFromClan() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(Leave);
    public static void DismissClan() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(Dismiss);

    internal static void Leave()
    {
        var (clan, own) = (ClanNameString, ChatManager.OwnName);
        var officers = Users.Where(user => user.CanISeeNotification && user.UserNick != own).ToArray();
        BackEndManager.Instance?.DeleteClanUser(own, _ => Setup(() =>
        {
            if (HasClan) return;
            foreach (var officer in officers) LeaveNote(officer.UserNick, NoteText.LeftClan, own, LobbyCalls.SendClanRequest);
            ChatManager.CallSigned(LobbyCalls.SendILeaveFromClan, clan);
        }));
    }

    internal static void Dismiss()
    {
        var members = Users.Where(static user => !user.IsGeneral).ToArray();
        BackEndManager.Instance?.DeleteClan(_ =>
        {
            ChatManager.Instance?.Call(LobbyCalls.SendDismissClan, ""); // sent before the list of members is cleared
            BrigadeBattlesController.NotifyOpponent();
            Setup(() =>
            {
                if (HasClan) return;
                foreach (var member in members) LeaveNote(member.UserNick, NoteText.ClanIsGone, "", LobbyCalls.SendClanRequest);
                NotificationController.DeleteClanNotificationsAfterDisband();
            });
        });
    }
}
