namespace Fenwaith.Game;

/// <summary>Decides whether a team has won by flag or base, from what other clients report and what this client has seen.</summary>
/// <param name="onDecided">Called with the winner.</param>
internal sealed class ObjectiveVictory(FlagRules flagRules, BaseRules baseRules, Action<RoomGameResultEnum> onDecided)
{
    private VictoryClaim? _claim;

    /// <summary>The team that has won. Null until then.</summary>
    public RoomGameResultEnum? Winner { get; private set; }

    /// <summary>Called when another client has reported a victory.</summary>
    public void OnClaimed(RoomGameResultEnum winner)
    {
        if (Winner != null) return;
        _claim = new(winner);
        CheckClaim();
    }

    /// <summary>
    /// Accepts the reported victory as soon as it is plausible. If it doesn't become plausible within a few seconds, it only counts once
    /// most other players have left.
    /// </summary>
    public void CheckClaim()
    {
        if (_claim is not { } claim) return;
        var isPlausible = claim.IsRecent && CanHaveWon(claim.Winner == RoomGameResultEnum.VictoryA);
        if (!isPlausible && !GameNetwork.IsOfflineGame && !claim.HaveMostOthersLeft) return;
        _claim = null;
        Decide(claim.Winner);
    }

    private bool CanHaveWon(bool isTeamA) => flagRules.CanHaveWon(isTeamA) || baseRules.CanHaveWon(isTeamA);

    public void Decide(RoomGameResultEnum winner)
    {
        Winner = winner;
        onDecided(winner);
    }
}
