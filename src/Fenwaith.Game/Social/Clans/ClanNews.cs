namespace Fenwaith.Game;

/// <summary>Tells the player what has changed in the clan, based on the server's list of members, which nobody can fake.</summary>
internal sealed class ClanNews(Messenger messenger, PlayerInbox inbox, ChatNotices notices)
{
    public void ReportChanges(IReadOnlyList<ClanUser> previousMembers, IReadOnlyList<ClanUser> members)
    {
        var ownNick = messenger.OwnNick;
        var ownMember = members.FirstOrDefault(member => member.UserNick == ownNick);
        if (ownMember is { CanRecruit: true }) ReportMembers(GetNicks(previousMembers), GetNicks(members));
        // If the player has changed their name, they aren't found among the previous members.
        var previousRank = previousMembers.FirstOrDefault(member => member.UserNick == ownNick)?.UserFunction;
        if (previousRank != null && ownMember != null && ownMember.UserFunction != previousRank)
            ReportRank(ownMember.UserFunction);
    }

    private static string[] GetNicks(IReadOnlyList<ClanUser> members) => [.. members.Select(static member => member.UserNick)];

    private void ReportMembers(string[] previousNicks, string[] nicks)
    {
        // The server sorts members by account, so a member who has changed their name has the same index as before.
        for (var index = 0; previousNicks.Length == nicks.Length && index < nicks.Length; index++)
        {
            var isRenamed = !nicks.Contains(previousNicks[index]) && !previousNicks.Contains(nicks[index]);
            if (isRenamed) previousNicks[index] = nicks[index];
        }
        foreach (var nick in previousNicks.Except(nicks)) notices.Show(UiText.PlayerLeftClan.Format(nick));
        foreach (var nick in nicks.Except(previousNicks)) notices.Show(UiText.PlayerJoinedClan.Format(nick));
    }

    private void ReportRank(int role)
    {
        var rank = role switch
        {
            ClanRoles.General => UiText.General,
            ClanRoles.Commander => UiText.Commander,
            ClanRoles.Recruiter => UiText.Recruiter,
            _ => UiText.Soldier,
        };
        notices.ShowNews(UiText.YourClanRank.Format(rank));
        inbox.Load(); // loads join requests, which only members of some ranks receive
    }
}
