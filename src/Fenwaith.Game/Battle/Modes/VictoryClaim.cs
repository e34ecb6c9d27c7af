namespace Fenwaith.Game;

/// <summary>
/// A victory by flag or base that another client has reported. The server doesn't know the map, so each client checks whether the victory
/// is plausible.
/// </summary>
internal sealed class VictoryClaim(RoomGameResultEnum winner)
{
    /// <summary>Seconds to check the claim, because this client may still see the winning vehicle on its way.</summary>
    private const float CheckSeconds = 5;

    private readonly double _claimTime = Clock.Now;
    private readonly int _otherPlayerCountAtClaim = GameNetwork.Client.Room?.OtherPlayers.Count ?? 0;

    public RoomGameResultEnum Winner => winner;
    public bool IsRecent => Clock.Now < _claimTime + CheckSeconds;

    /// <summary>
    /// Whether most other players have left since the victory was reported, which means that they have accepted it. One player alone isn't
    /// enough, because that player may have invented the victory.
    /// </summary>
    public bool HaveMostOthersLeft
    {
        get
        {
            if (GameNetwork.Client.Room is not { OtherPlayers.Count: var remainingPlayers }) return false;
            return remainingPlayers <= _otherPlayerCountAtClaim - 2 && remainingPlayers < _otherPlayerCountAtClaim / 2f;
        }
    }
}
