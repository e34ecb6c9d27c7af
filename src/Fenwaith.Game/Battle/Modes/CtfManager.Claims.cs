namespace Fenwaith.Game;

// Verifies victories by flag or base that other clients report. The server doesn't know the map, so each client checks whether they are
// plausible.
public sealed partial class CtfManager
{
    /// <summary>
    /// Tolerances, because a battle looks slightly different on each client: metres between a vehicle and a flag's position, the fraction
    /// of a base that may seem uncaptured, and the seconds for which a claim is checked.
    /// </summary>
    private const float FlagTolerance = 30, BaseTolerance = 0.5f, ClaimCheckSeconds = 5;

    private RoomGameResultEnum? _claim;
    private double _claimedAt;
    private int _othersAtClaim;

    /// <summary>
    /// Starts verifying a victory that another client has reported. This takes a few seconds, because the winning vehicle may still be on
    /// its way here. Afterwards, the victory only counts if most other players have left.
    /// </summary>
    private void Claim(RoomGameResultEnum winner)
    {
        _claim = winner;
        _claimedAt = Clock.Now;
        _othersAtClaim = GameNetwork.Client.Room?.Others.Count ?? 0;
        CheckClaim();
    }

    private void CheckClaim()
    {
        if (_claim is not { } winner) return;
        var isSeen = Clock.Now < _claimedAt + ClaimCheckSeconds && CanHaveWon(winner == RoomGameResultEnum.VictoryA);
        if (!isSeen && !GameNetwork.IsOfflineGame && !HaveMostOthersGone()) return;
        _claim = null;
        SetWinner(winner);
    }

    private bool CanHaveWon(bool isTeamA)
    {
        foreach (var flag in Flags)
            if (flag.IsTeamA != isTeamA) return IsBroughtHome(flag);
        foreach (var place in Bases)
            if (place.IsTeamA != isTeamA) return place.BaseCapturedValue <= BaseTolerance;
        return false;
    }

    /// <summary>Whether an enemy has carried the flag to the home position of their own flag.</summary>
    private bool IsBroughtHome(CtfFlag flag)
    {
        if (flag is not { IsTakingConfirmed: true, Carrier: { } carrier } || carrier.isTeamA == flag.IsTeamA) return false;
        return CtfPortal.IsNear(carrier, GetOtherFlag(flag).Node.Position, flag.Radius + FlagTolerance);
    }

    /// <summary>
    /// Whether most other players have left since the victory was reported, which means that they have accepted it. A single player may
    /// have invented the victory before leaving.
    /// </summary>
    private bool HaveMostOthersGone()
    {
        if (GameNetwork.Client.Room is not { Others.Count: var remaining }) return false;
        return remaining <= _othersAtClaim - 2 && remaining < _othersAtClaim / 2f;
    }
}
