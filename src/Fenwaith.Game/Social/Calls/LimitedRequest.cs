namespace Fenwaith.Game;

/// <summary>A kind of request to the server that other players can trigger, and that is therefore limited.</summary>
/// <param name="IntervalSeconds">Minimum interval between requests, once the first few have been sent.</param>
public sealed record LimitedRequest(string Name, double IntervalSeconds)
{
    /// <summary>Interval for requests that only members of the clan or partners in a chat can trigger.</summary>
    private const double TrustedSeconds = 2;

    /// <summary>Interval for requests that anyone can trigger.</summary>
    private const double StrangerSeconds = 30;

    /// <summary>Interval for requests about players who leave the lobby room.</summary>
    private const double DepartureSeconds = 5;

    public static readonly LimitedRequest
        Clan = new("clan", TrustedSeconds),
        ClanChat = new("clan chat", TrustedSeconds),
        JoinRequests = new("join requests", TrustedSeconds),
        WarTeam = new("war team", TrustedSeconds),
        WarChat = new("war chat", TrustedSeconds),
        PrivateChat = new("private chat", TrustedSeconds),

        NewClan = new("new clan", StrangerSeconds),
        NewMember = new("new member", StrangerSeconds),
        Wars = new("wars", StrangerSeconds),
        Inbox = new("inbox", StrangerSeconds),
        NewPrivateChat = new("new private chat", StrangerSeconds),
        PlatoonCheck = new("platoon check", StrangerSeconds),

        DepartedTeammate = new("departed teammate", DepartureSeconds),
        DepartedPlayers = new("departed players", DepartureSeconds),
        BusyFriends = new("busy friends", DepartureSeconds),
        BusyClanMembers = new("busy clan members", DepartureSeconds);

    /// <summary>Looks up the notification that proves a call to be genuine. Each kind of notification has a limit of its own.</summary>
    public static LimitedRequest CreateVerification(string notificationCode) =>
        new($"verify {notificationCode}", StrangerSeconds);
}
