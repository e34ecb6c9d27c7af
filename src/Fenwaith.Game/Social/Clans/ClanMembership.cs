using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Changes the ranks of the clan's members, removes them, and lets the player leave or disband the clan. Other members are only notified
/// after the server has made the change.
/// </summary>
public sealed class ClanMembership(Messenger messenger, PlayerClan clan, PlayerInbox inbox, WarSchedule wars)
{
    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.Clan);

    public void SetRole(string nick, int role)
    {
        var isRankFull = role != ClanRoles.General && clan.Members.Count(user => user.UserFunction == role) >= ClanRoles.GetMaxMembers(role);
        if (isRankFull)
        {
            var refusalText = role == ClanRoles.Commander ? UiText.CommanderLimitReached : UiText.RecruiterLimitReached;
            ChatNotices.InOpenTab().ShowRefusal(refusalText.Format(ClanRoles.GetMaxMembers(role)));
        }
        else messenger.Server?.Clans.SetRole(nick, role, _ =>
        {
            messenger.Call(LobbyCalls.SendRefreshClanUsers, "");
            clan.Load();
        });
    }

    public void Exclude(string nick) => messenger.Server?.Clans.RemoveMember(nick, _ => clan.Load(() =>
    {
        if (clan.HasMember(nick))
        {
            _notices.ShowRefusal(UiText.RemovingMemberFailed);
            return;
        }
        _notices.Show(UiText.MemberRemoved);
        messenger.SendNote(nick, NoteText.ClanExclusion, clan.Name, LobbyCalls.SendExclusionFromClan, nick, clan.Name);
        messenger.Call(LobbyCalls.SendRefreshClanUsers, "");
    }));

    public void Leave()
    {
        var (clanName, ownNick) = (clan.Name, messenger.OwnNick);
        var officers = clan.Members.Where(user => user.CanISeeNotification && user.UserNick != ownNick).ToArray();
        messenger.Server?.Clans.RemoveMember(ownNick, _ => clan.Load(() =>
        {
            if (clan.IsJoined) return;
            foreach (var officer in officers) SendNoteToFormerMember(officer, NoteText.MemberLeft, ownNick);
            messenger.CallWithOwnNick(LobbyCalls.SendILeaveFromClan, clanName);
        }));
    }

    public void Disband()
    {
        var members = clan.Members.Where(static user => !user.IsGeneral).ToArray();
        messenger.Server?.Clans.Delete(_ =>
        {
            messenger.Call(LobbyCalls.SendDismissClan, ""); // has to be sent before the list of members is cleared
            wars.NotifyOpponent();
            clan.Load(() =>
            {
                if (clan.IsJoined) return;
                foreach (var member in members) SendNoteToFormerMember(member, NoteText.ClanDisbanded, "");
                inbox.DeleteJoinRequests();
            });
        });
    }

    /// <summary>Sends a notification after the player has left the clan. The remote call therefore doesn't name it.</summary>
    private void SendNoteToFormerMember(ClanUser member, NoteText noteText, string name) =>
        messenger.SendNote(member.UserNick, noteText, name, LobbyCalls.SendClanRequest, member.UserNick, "");

    // ---- questions before changes that can't be undone ----

    public void AskToHandOver(string nick) =>
        WindowManager.ShowWindowSystemMessage()?.SetHandOverClan(nick, () => SetRole(nick, ClanRoles.General));
    public void AskToLeave() => WindowManager.ShowWindowSystemMessage()?.SetReallyLeaveFromClan(Leave);
    public void AskToDisband() => WindowManager.ShowWindowSystemMessage()?.SetDismissClan(Disband);
}
