namespace Fenwaith.Game;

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
