namespace Fenwaith.Game;

// Verifies reports from other clients that a team has won by flag or base. The server doesn't know the map, so each client checks whether
// the victory is plausible.
public sealed partial class CtfManager
{
    // Tolerances for reports from other clients, because a battle looks slightly different on each client.
    /// <summary>How far a carrier may seem to be from the place where the flag is taken or delivered, in metres.</summary>
    private const float FlagDistanceTolerance = 30;

    /// <summary>
    /// Largest fraction of a base that may still be uncaptured on this client when another client reports the base as captured.
    /// </summary>
    private const float BaseProgressTolerance = 0.5f;

    /// <summary>Seconds for which this client checks whether a reported victory is plausible.</summary>
    private const float VictoryCheckSeconds = 5;

    private RoomGameResultEnum? _claimedResult;
    private double _victoryClaimTime;
    private int _otherPlayerCountAtClaim;

    /// <summary>
    /// Starts verifying a victory that another client has reported. This takes a few seconds, because this client may still see the winning
    /// vehicle on its way. Afterwards, the victory only counts if most other players have left.
    /// </summary>
    private void VerifyVictory(RoomGameResultEnum winner)
    {
        _claimedResult = winner;
        _victoryClaimTime = Clock.Now;
        _otherPlayerCountAtClaim = GameNetwork.Client.Room?.OtherPlayers.Count ?? 0;
        CheckClaimedVictory();
    }

    private void CheckClaimedVictory()
    {
        if (_claimedResult is not { } winner) return;
        var isPlausible = Clock.Now < _victoryClaimTime + VictoryCheckSeconds && CanHaveWon(winner == RoomGameResultEnum.VictoryA);
        if (!isPlausible && !GameNetwork.IsOfflineGame && !HaveMostOthersLeft()) return;
        _claimedResult = null;
        SetWinner(winner);
    }

    private bool CanHaveWon(bool isTeamA)
    {
        foreach (var flag in Flags)
            if (flag.IsTeamA != isTeamA) return HasReachedHome(flag);
        foreach (var teamBase in Bases)
            if (teamBase.IsTeamA != isTeamA) return teamBase.BaseCapturedValue <= BaseProgressTolerance;
        return false;
    }

    /// <summary>Whether an enemy has carried the flag to the home position of their own flag.</summary>
    private bool HasReachedHome(CtfFlag flag)
    {
        if (flag is not { IsPickupConfirmed: true, Carrier: { } carrier } || carrier.isTeamA == flag.IsTeamA) return false;
        return CtfPortal.IsNear(carrier, GetOtherFlag(flag).Node.Position, flag.Radius + FlagDistanceTolerance);
    }

    /// <summary>
    /// Whether most other players have left since the victory was reported, which means that they have accepted it. One player alone isn't
    /// enough, because that player may have invented the victory.
    /// </summary>
    private bool HaveMostOthersLeft()
    {
        if (GameNetwork.Client.Room is not { OtherPlayers.Count: var remainingPlayers }) return false;
        return remainingPlayers <= _otherPlayerCountAtClaim - 2 && remainingPlayers < _otherPlayerCountAtClaim / 2f;
    }
}
