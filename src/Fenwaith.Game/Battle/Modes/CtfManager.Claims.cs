namespace Fenwaith.Game;

// Checks victories by flag or base that other clients report. The server doesn't know the map, so each client judges whether they're
// possible.
public sealed partial class CtfManager
{
    /// <summary>
    /// Tolerances, because two clients see a battle differently: metres for the place of a flag, the share of a base that may still seem to
    /// be left, and seconds for which a claim is checked.
    /// </summary>
    private const float FlagTolerance = 30, BaseTolerance = 0.5f, ClaimCheckSeconds = 5;

    private RoomGameResultEnum? _claim;
    private double _claimedAt;
    private int _othersAtClaim;

    /// <summary>
    /// Starts checking a victory that another client has reported. It's checked for a while, because the winner may only be arriving here,
    /// and the other players may know better.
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

    /// <summary>Whether an enemy is carrying the flag and has reached the place of their own one.</summary>
    private bool IsBroughtHome(CtfFlag flag)
    {
        if (flag is not { IsTakingConfirmed: true, Carrier: { } carrier } || carrier.isTeamA == flag.IsTeamA) return false;
        return CtfPortal.IsNear(carrier, Other(flag).Node.Position, flag.Radius + FlagTolerance);
    }

    /// <summary>
    /// Whether most other players have left, because they accepted the victory. If only a single one leaves, that player may have made it
    /// up.
    /// </summary>
    private bool HaveMostOthersGone()
    {
        if (GameNetwork.Client.Room is not { Others.Count: var remaining }) return false;
        return remaining <= _othersAtClaim - 2 && remaining < _othersAtClaim / 2f;
    }
}
