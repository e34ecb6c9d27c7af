namespace Fenwaith.Game;

/// <summary>Changes the clan's members. The server doesn't confirm this, so the clan is loaded again before others are notified.</summary>
public sealed class ClanMembership(Messenger messenger, PlayerClan clan, PlayerInbox inbox, WarSchedule wars, NoticeBoard notices)
{
    public void SetRole(string nick, int role)
    {
        if (FindRankRefusal(role) is { } refusal) notices.InOpenTab.ShowRefusal(refusal);
        else messenger.Server?.Clans.SetRole(nick, role, _ =>
        {
            messenger.Call(LobbyCalls.ClanMembersChanged, "");
            clan.Load();
        });
    }

    /// <summary>Returns the reason why no more members can get a rank, or null if they can.</summary>
    private Phrase? FindRankRefusal(int role)
    {
        if (role == ClanRoles.General) return null; // the new general replaces the old one
        var maxMembers = ClanRoles.GetMaxMembers(role);
        if (clan.Members.Count(user => user.UserFunction == role) < maxMembers) return null;
        var refusal = role == ClanRoles.Commander ? UiText.CommanderLimitReached : UiText.RecruiterLimitReached;
        return refusal.Format(maxMembers);
    }

    public void Exclude(string nick) => messenger.Server?.Clans.RemoveMember(nick, _ => clan.Load(() => ReportExclusion(nick)));

    private void ReportExclusion(string nick)
    {
        var clanNotices = notices.In(ChatTab.Clan);
        if (clan.HasMember(nick))
        {
            clanNotices.ShowRefusal(UiText.RemovingMemberFailed);
            return;
        }
        clanNotices.Show(UiText.MemberRemoved);
        messenger.SendNote(nick, NoteText.ClanExclusion, name: clan.Name, LobbyCalls.ClanExclusion, callFields: [nick, clan.Name]);
        messenger.Call(LobbyCalls.ClanMembersChanged, "");
    }

    public void Leave()
    {
        // These are no longer known once the player has left.
        var (clanName, ownNick) = (clan.Name, messenger.OwnNick);
        var officers = clan.Members.Where(user => user.CanRecruit && user.UserNick != ownNick).ToArray();
        messenger.Server?.Clans.RemoveMember(ownNick, _ => clan.Load(() =>
        {
            if (clan.IsJoined) return;
            foreach (var officer in officers) SendNoteAfterLeaving(officer, NoteText.MemberLeft, ownNick);
            messenger.CallWithOwnNick(LobbyCalls.ClanLeft, clanName);
        }));
    }

    public void Disband()
    {
        var members = clan.Members.Where(static user => !user.IsGeneral).ToArray();
        messenger.Server?.Clans.Delete(_ =>
        {
            messenger.Call(LobbyCalls.ClanDisbanded, ""); // has to be sent before the list of members is cleared
            wars.NotifyNextOpponent();
            clan.Load(() => ReportDisbanded(members));
        });
    }

    private void ReportDisbanded(ClanUser[] formerMembers)
    {
        if (clan.IsJoined) return;
        foreach (var member in formerMembers) SendNoteAfterLeaving(member, NoteText.ClanDisbanded, name: "");
        inbox.DeleteJoinRequests();
    }

    /// <summary>Sends a notification after the player has left the clan. The lobby call therefore doesn't name it.</summary>
    private void SendNoteAfterLeaving(ClanUser member, NoteText noteText, string name) =>
        messenger.SendNote(member.UserNick, noteText, name, LobbyCalls.ClanNoteSent, callFields: [member.UserNick, ""]);
}
