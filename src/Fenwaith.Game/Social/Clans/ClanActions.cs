namespace Fenwaith.Game;

/// <summary>What players can do in or for a clan. The server decides about each action.</summary>
public sealed class ClanActions
{
    public ClanActions(
        Messenger messenger, UserSettings profile, Wallet wallet, ChatBan ban, PlayerInbox inbox, PlayerClan clan, WarSchedule wars,
        NoticeBoard notices)
    {
        var clanNotices = notices.In(ChatTab.Clan);
        Founding = new(messenger, profile, wallet, clan, ban, clanNotices,
            isPriceReserved: static () => BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.CreateClan));
        Recruiting = new(messenger, clan, notices);
        Answers = new(messenger, clan, inbox, clanNotices);
        Membership = new(messenger, clan, inbox, wars, notices);
        clan.Cleared += Answers.Clear;
    }

    public ClanFounding Founding { get; }
    public ClanRecruiting Recruiting { get; }
    public ClanAnswers Answers { get; }
    public ClanMembership Membership { get; }
}
