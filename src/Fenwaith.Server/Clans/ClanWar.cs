using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>A row of the "clan_war" table.</summary>
public sealed class ClanWar
{
    /// <summary>How long the teams may still join after the start of a war, in seconds.</summary>
    public const int JoinSeconds = 960;

    /// <summary>
    /// The longest time between joining a war and reporting its result: waiting for the others, the battle, and the way back to the menu.
    /// </summary>
    private const int MaxBattleSeconds = 1080;

    /// <summary>How long the other clan may take to report its result, in seconds.</summary>
    private const int ReportSeconds = 60;

    /// <summary>Seconds after its start at which a war is always over, even if its result hasn't been stored yet.</summary>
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

    /// <summary>The challenger's report: the result, and how many vehicles and hit points the clan has destroyed.</summary>
    public string ChallengerReport { get; init; } = "";

    /// <summary>The invited clan's report, in the same format.</summary>
    public string InvitedReport { get; init; } = "";
    public long ReportedAt { get; init; }

    public bool IsOpen => Status is WarStates.NotStarted or WarStates.Processing;

    /// <summary>The SQL condition for wars that are open.</summary>
    public const string OpenCondition = $"status IN ('{WarStates.NotStarted}', '{WarStates.Processing}')";

    /// <summary>Returns the status at a given time. If neither clan reports a result in time, both have forfeited the war.</summary>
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
        // A clan that has fought knows better than one that has met nobody.
        return (IsForfeit(one), IsForfeit(other)) switch
        {
            (false, true) => one,
            (true, false) => other,
            _ => WarStates.Draw,
        };
    }

    /// <summary>Returns the war's result if one of the clans is disbanded.</summary>
    /// <param name="gone">The id of the disbanded clan.</param>
    public string StatusWithout(long gone)
    {
        var known = StatusAt(long.MaxValue);
        if (known != WarStates.ForfeitBoth) return known;
        return gone == ChallengerId ? WarStates.ForfeitChallenger : WarStates.ForfeitInvited;
    }

    /// <summary>Whether the teams may join the war's room.</summary>
    public bool IsJoinableAt(long now) => StatusAt(now) == WarStates.NotStarted && now >= StartsAt && now < StartsAt + JoinSeconds;

    private static bool IsForfeit(string result) => result is WarStates.ForfeitChallenger or WarStates.ForfeitInvited;
    private static string GetResult(string report) => Records.Split(report, Separator.Field)[0];
}
