namespace Fenwaith.Game;

/// <summary>
/// Decides whether a team has won by flag or base, as a client has claimed. Accepts that if this client sees the same within 5 seconds, or
/// once most other players have left the battle, and so have accepted it. In training, accepts it at once.
/// </summary>
/// <param name="onDecided">Called with the winner.</param>
internal sealed class ObjectiveVictory(
    NetworkSession network, FlagRules flagRules, BaseRules baseRules, Action<RoomGameResultEnum> onDecided)
{
    private VictoryClaim? _claim;

    /// <summary>The team that has won. Null until this client has accepted a claim.</summary>
    public RoomGameResultEnum? Winner { get; private set; }

    public void OnClaimed(RoomGameResultEnum winner)
    {
        if (Winner != null) return;
        _claim = new(network, winner);
        CheckClaim();
    }

    /// <summary>Accepts a claimed victory as soon as possible. Called in each frame.</summary>
    public void CheckClaim()
    {
        if (_claim is not { } claim) return;
        var isPlausible = claim.IsRecent && CanHaveWon(claim.Winner == RoomGameResultEnum.VictoryA);
        var isAccepted = isPlausible || network.IsOffline || claim.HaveMostOthersLeft;
        if (!isAccepted) return;
        _claim = null;
        Accept(claim.Winner);
    }

    private bool CanHaveWon(bool isTeamA) => flagRules.CanHaveWon(isTeamA) || baseRules.CanHaveWon(isTeamA);

    public void Accept(RoomGameResultEnum winner)
    {
        Winner = winner;
        onDecided(winner);
    }
}

/// <summary>A victory that a client has claimed. The server can't check it, because it doesn't know the map.</summary>
internal sealed class VictoryClaim(NetworkSession network, RoomGameResultEnum winner)
{
    /// <summary>Seconds to check the claim, because this client may still see the winning vehicle on its way.</summary>
    private const float CheckSeconds = 5;

    private readonly double _claimTime = Clock.Now;
    private readonly int _otherPlayerCountAtClaim = network.Room?.OtherPlayers.Count ?? 0;

    public RoomGameResultEnum Winner => winner;
    public bool IsRecent => Clock.Now < _claimTime + CheckSeconds;

    /// <summary>Whether most others have left, and so have accepted the victory. A single player may have invented it.</summary>
    public bool HaveMostOthersLeft
    {
        get
        {
            if (network.Room is not { } room) return false;
            var remainingCount = room.OtherPlayers.Count;
            var leftCount = _otherPlayerCountAtClaim - remainingCount;
            return leftCount >= 2 && leftCount > _otherPlayerCountAtClaim / 2f;
        }
    }
}
