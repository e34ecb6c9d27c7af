namespace Fenwaith.Game;

// Somebody tells that his side has reached the aim. The server knows no map, so each machine looks whether it can be.
public sealed partial class CtfManager
{
    /// <summary>
    /// Metres, and a share of a base, by which two machines may see a battle differently; and seconds in which the news may differ.
    /// </summary>
    private const float FlagSlack = 30, BaseSlack = 0.5f, ClaimHolds = 5;

    private RoomGameResultEnum? _claim;
    private double _claimedAt;
    private int _witnesses;

    /// <summary>Looked at again for a while: the winner may just be on his way here, or the others may know better.</summary>
    private void Claim(RoomGameResultEnum winner)
    {
        _claim = winner;
        _claimedAt = Clock.Now;
        _witnesses = GameNetwork.Client.Room?.Others.Count ?? 0;
        LookAtClaim();
    }

    private void LookAtClaim()
    {
        if (_claim is not { } winner) return;
        var isSeen = Clock.Now < _claimedAt + ClaimHolds && CanHaveWon(winner == RoomGameResultEnum.VictoryA);
        if (!isSeen && !GameNetwork.IsOfflineGame && !HaveMostOthersGone()) return;
        _claim = null;
        Win(winner);
    }

    private bool CanHaveWon(bool isTeamA)
    {
        foreach (var flag in Flags)
            if (flag.IsTeamA != isTeamA) return IsBroughtHome(flag);
        foreach (var place in Bases)
            if (place.IsTeamA != isTeamA) return place.BaseCapturedValue <= BaseSlack;
        return false;
    }

    /// <summary>Its enemies carry it, and are with it where their own one stands.</summary>
    private bool IsBroughtHome(CtfFlag flag)
    {
        if (flag is not { IsTakenFairly: true, Carrier: { } carrier } || carrier.isTeamA == flag.IsTeamA) return false;
        return CtfPortal.IsNear(carrier, Other(flag).Node.Position, flag.Radius + FlagSlack);
    }

    /// <summary>They have believed it. A single one who goes may have made it up.</summary>
    private bool HaveMostOthersGone()
    {
        if (GameNetwork.Client.Room is not { Others.Count: var remaining }) return false;
        return remaining <= _witnesses - 2 && remaining < _witnesses / 2f;
    }
}
