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
