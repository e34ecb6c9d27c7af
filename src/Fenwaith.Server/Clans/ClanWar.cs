using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A row of the table of wars.</summary>
public sealed class ClanWar
{
    /// <summary>A battle's longest time and a minute for those who come late.</summary>
    public const int Seconds = 960;

    /// <summary>How long the other side may take to report.</summary>
    private const int SecondsToReport = 60;

    public long Id { get; init; }
    public long ChallengerId { get; init; }
    public long InvitedId { get; init; }
    public string Challenger { get; init; } = "";
    public string Invited { get; init; } = "";
    public long StartsAt { get; init; }
    public string Room { get; init; } = "";
    public string Era { get; init; } = "";
    public int Map { get; init; }
    public string Status { get; init; } = WarStates.NotStarted;

    /// <summary>What each side says: how it ended, and what that side has destroyed.</summary>
    public string ChallengerReport { get; init; } = "";
    public string InvitedReport { get; init; } = "";
    public long ReportedAt { get; init; }

    public bool IsOpen => Status is WarStates.NotStarted or WarStates.Processing;

    /// <summary>How it stands at a time. Nobody has to tell that a war was not fought.</summary>
    public string StatusAt(long now)
    {
        if (!IsOpen) return Status;
        var (one, other) = (WordOf(ChallengerReport), WordOf(InvitedReport));
        if (one == "" && other == "") return now > StartsAt + Seconds ? WarStates.ForfeitBoth : WarStates.NotStarted;
        // A side that has fought knows better than one that saw nobody.
        if (one != "" && other != "")
            return one == other || IsForfeit(other) && !IsForfeit(one) ? one : IsForfeit(one) && !IsForfeit(other) ? other : WarStates.Draw;
        return now > ReportedAt + SecondsToReport ? one + other : WarStates.Processing;
    }

    /// <summary>Whether its fighters may enter the room.</summary>
    public bool IsOnAt(long now) => StatusAt(now) == WarStates.NotStarted && now >= StartsAt && now < StartsAt + Seconds;

    private static bool IsForfeit(string result) => result is WarStates.ForfeitChallenger or WarStates.ForfeitInvited;
    private static string WordOf(string report) => Records.Split(report, Separator.Field)[0];
}
