using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A row of the table of wars.</summary>
public sealed class ClanWar
{
    /// <summary>So long after its time the teams may still go there.</summary>
    public const int SecondsToCome = 960;

    /// <summary>
    /// From the moment in which somebody goes there: the wait for the others, the longest battle,
    /// and the way back to the results.
    /// </summary>
    private const int SecondsOfBattle = 1080;

    /// <summary>How long the other side may take to report.</summary>
    private const int SecondsToReport = 60;

    /// <summary>After that it is over, whether anybody has looked or not.</summary>
    public const int LongestSeconds = SecondsToCome + SecondsOfBattle + SecondsToReport;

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

    /// <summary>When somebody went there last; 0 before that.</summary>
    public long EnteredAt { get; init; }

    /// <summary>What each side says: how it ended, and what that side has destroyed.</summary>
    public string ChallengerReport { get; init; } = "";
    public string InvitedReport { get; init; } = "";
    public long ReportedAt { get; init; }

    public bool IsOpen => Status is WarStates.NotStarted or WarStates.Processing;

    /// <summary>The same for rows of the table.</summary>
    public const string AreOpen = $"status IN ('{WarStates.NotStarted}', '{WarStates.Processing}')";

    /// <summary>How it stands at a time. Nobody has to tell that a war was not fought.</summary>
    public string StatusAt(long now)
    {
        if (!IsOpen) return Status;
        var (one, other) = (WordOf(ChallengerReport), WordOf(InvitedReport));
        if (one == "" && other == "")
        {
            var end = Math.Max(StartsAt + SecondsToCome, EnteredAt + SecondsOfBattle);
            return now > end ? WarStates.ForfeitBoth : WarStates.NotStarted;
        }
        if (one == "" || other == "") return now > ReportedAt + SecondsToReport ? one + other : WarStates.Processing;
        if (one == other) return one;
        // A side that has fought knows better than one that saw nobody.
        return (IsForfeit(one), IsForfeit(other)) switch
        {
            (false, true) => one,
            (true, false) => other,
            _ => WarStates.Draw,
        };
    }

    /// <summary>How it ends when one of the clans is there no longer.</summary>
    /// <param name="gone">Its number.</param>
    public string StatusWithout(long gone)
    {
        var known = StatusAt(long.MaxValue);
        if (known != WarStates.ForfeitBoth) return known;
        return gone == ChallengerId ? WarStates.ForfeitChallenger : WarStates.ForfeitInvited;
    }

    /// <summary>Whether its fighters may enter the room.</summary>
    public bool IsOnAt(long now) => StatusAt(now) == WarStates.NotStarted && now >= StartsAt && now < StartsAt + SecondsToCome;

    private static bool IsForfeit(string result) => result is WarStates.ForfeitChallenger or WarStates.ForfeitInvited;
    private static string WordOf(string report) => Records.Split(report, Separator.Field)[0];
}
