using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A row of the table of clan wars.</summary>
public sealed class ClanWar
{
    /// <summary>How long after a war's start the teams may still join it.</summary>
    public const int JoinSeconds = 960;

    /// <summary>
    /// The longest time from a player's joining to the results: waiting for the others, the battle, and the way back to the menu.
    /// </summary>
    private const int MaxBattleSeconds = 1080;

    /// <summary>How long the other side may take to report its result.</summary>
    private const int ReportSeconds = 60;

    /// <summary>After this time a war is over, even if nobody has looked at it.</summary>
    public const int MaxWarSeconds = JoinSeconds + MaxBattleSeconds + ReportSeconds;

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

    /// <summary>When a player last joined the war; 0 if nobody has.</summary>
    public long EnteredAt { get; init; }

    /// <summary>Each side's report: the result, and what that side has destroyed.</summary>
    public string ChallengerReport { get; init; } = "";
    public string InvitedReport { get; init; } = "";
    public long ReportedAt { get; init; }

    public bool IsOpen => Status is WarStates.NotStarted or WarStates.Processing;

    /// <summary>The SQL condition for wars that are open.</summary>
    public const string OpenCondition = $"status IN ('{WarStates.NotStarted}', '{WarStates.Processing}')";

    /// <summary>The status at a given time. A war that nobody has fought ends without a report.</summary>
    public string StatusAt(long now)
    {
        if (!IsOpen) return Status;
        var (one, other) = (GetResult(ChallengerReport), GetResult(InvitedReport));
        if (one == "" && other == "")
        {
            var end = Math.Max(StartsAt + JoinSeconds, EnteredAt + MaxBattleSeconds);
            return now > end ? WarStates.ForfeitBoth : WarStates.NotStarted;
        }
        if (one == "" || other == "") return now > ReportedAt + ReportSeconds ? one + other : WarStates.Processing;
        if (one == other) return one;
        // A side that has fought knows better than one that met nobody.
        return (IsForfeit(one), IsForfeit(other)) switch
        {
            (false, true) => one,
            (true, false) => other,
            _ => WarStates.Draw,
        };
    }

    /// <summary>The result if one of the clans is disbanded.</summary>
    /// <param name="gone">The id of that clan.</param>
    public string StatusWithout(long gone)
    {
        var known = StatusAt(long.MaxValue);
        if (known != WarStates.ForfeitBoth) return known;
        return gone == ChallengerId ? WarStates.ForfeitChallenger : WarStates.ForfeitInvited;
    }

    /// <summary>Whether its fighters may join the room.</summary>
    public bool IsJoinableAt(long now) => StatusAt(now) == WarStates.NotStarted && now >= StartsAt && now < StartsAt + JoinSeconds;

    private static bool IsForfeit(string result) => result is WarStates.ForfeitChallenger or WarStates.ForfeitInvited;
    private static string GetResult(string report) => Records.Split(report, Separator.Field)[0];
}
