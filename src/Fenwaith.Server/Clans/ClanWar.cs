namespace Fenwaith.Server;

/// <summary>What the result of a war means for one of its clans.</summary>
public enum WarOutcome { Victory, Draw, Defeat, Forfeit }

/// <summary>A war between two clans, which is a row of the table "clan_war".</summary>
public sealed class ClanWar
{
    public const int JoinPeriodSeconds = 16 * 60; // how long the teams can join a war after its start
    private const int MaxBattleSeconds = 18 * 60; // from joining to reporting the result
    private const int SecondReportSeconds = 60; // for the other clan, after the first report

    /// <summary>How many seconds after its start a war is certainly over, even if no result has been stored.</summary>
    public const int MaxWarSeconds = JoinPeriodSeconds + MaxBattleSeconds + SecondReportSeconds;

    public long Id { get; init; }
    public long ChallengerId { get; init; }
    public long InvitedId { get; init; }
    public string Challenger { get; init; } = ""; // the tag of the clan that has declared the war
    public string Invited { get; init; } = ""; // the tag of the other clan
    public long StartsAt { get; init; } // when the war starts, in seconds since 1970 like all times here
    public string Room { get; init; } = "";
    public string Era { get; init; } = ""; // the era of the vehicles, which only matters to the game
    public int Map { get; init; }

    /// <summary>One of <see cref="WarStates"/>, as stored. <see cref="GetStatusAt"/> returns the current one.</summary>
    public string Status { get; init; } = WarStates.NotStarted;
    public long EnteredAt { get; init; } // when a player last joined the war, or 0 if nobody has
    public string ChallengerReport { get; init; } = ""; // the result, destroyed vehicles and damage
    public string InvitedReport { get; init; } = ""; // the same for the other clan
    public long ReportedAt { get; init; } // when the first of the two reports arrived

    public bool IsOpen => WarStates.IsOpen(Status);

    /// <summary>Returns a clan's side: 1 for the challenger, 2 for the invited clan, 0 for any other.</summary>
    public int GetSide(long clanId)
    {
        if (clanId == ChallengerId) return 1;
        return clanId == InvitedId ? 2 : 0;
    }

    /// <summary>
    /// Returns the status at a given time. Until a clan reports the result, a war counts as not started, even while the
    /// teams are fighting. If neither clan reports one in time, both have forfeited the war.
    /// </summary>
    public string GetStatusAt(long now)
    {
        if (!IsOpen) return Status;
        var (challengerResult, invitedResult) = (GetResult(ChallengerReport), GetResult(InvitedReport));
        var hasChallengerReported = challengerResult != "";
        var hasInvitedReported = invitedResult != "";

        if (!hasChallengerReported && !hasInvitedReported)
        {
            var deadline = Math.Max(StartsAt + JoinPeriodSeconds, EnteredAt + MaxBattleSeconds);
            return now > deadline ? WarStates.ForfeitBoth : WarStates.NotStarted;
        }
        if (!hasChallengerReported || !hasInvitedReported)
        {
            var onlyResult = hasChallengerReported ? challengerResult : invitedResult;
            return now > ReportedAt + SecondReportSeconds ? onlyResult : WarStates.Processing;
        }
        return challengerResult == invitedResult ? challengerResult : SettleDispute(challengerResult, invitedResult);
    }

    /// <summary>
    /// Decides between two contradicting reports, usually for a draw. But if only one clan reports that a team didn't
    /// come, the other clan is right, because it has fought.
    /// </summary>
    private static string SettleDispute(string challengerResult, string invitedResult)
    {
        if (IsForfeit(challengerResult) == IsForfeit(invitedResult)) return WarStates.Draw;
        return IsForfeit(challengerResult) ? invitedResult : challengerResult;
    }

    /// <summary>Whether the teams can join the war's room at a given time.</summary>
    public bool IsJoinableAt(long now) =>
        GetStatusAt(now) == WarStates.NotStarted && now >= StartsAt && now < StartsAt + JoinPeriodSeconds;

    /// <summary>
    /// Returns an open war's result if a clan is disbanded. That clan has forfeited the war, unless a result was
    /// reported before.
    /// </summary>
    public string GetStatusWithoutClan(long disbandedClanId)
    {
        var reportedStatus = GetStatusAt(long.MaxValue); // as if nobody reported anything else
        if (reportedStatus != WarStates.ForfeitBoth) return reportedStatus;
        return disbandedClanId == ChallengerId ? WarStates.ForfeitChallenger : WarStates.ForfeitInvited;
    }

    /// <param name="status">The status of a war that is over.</param>
    public static WarOutcome GetOutcome(string status, bool isChallenger) => status switch
    {
        WarStates.Draw => WarOutcome.Draw,
        WarStates.ForfeitBoth => WarOutcome.Forfeit,
        WarStates.VictoryChallenger => isChallenger ? WarOutcome.Victory : WarOutcome.Defeat,
        WarStates.VictoryInvited => isChallenger ? WarOutcome.Defeat : WarOutcome.Victory,
        WarStates.ForfeitChallenger => isChallenger ? WarOutcome.Forfeit : WarOutcome.Victory,
        WarStates.ForfeitInvited => isChallenger ? WarOutcome.Victory : WarOutcome.Forfeit,
        _ => throw new ArgumentException($"A war with the status {status} isn't over.", nameof(status)),
    };

    private static bool IsForfeit(string result) => result is WarStates.ForfeitChallenger or WarStates.ForfeitInvited;

    /// <summary>Returns the result in a clan's report, or an empty string if the clan hasn't sent one yet.</summary>
    private static string GetResult(string report) => Records.Split(report, Separator.Field)[0];
}
