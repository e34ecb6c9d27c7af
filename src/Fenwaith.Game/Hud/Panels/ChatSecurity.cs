namespace Fenwaith.Game;

/// <summary>Mutes players who send too many quick chat messages in one battle.</summary>
public sealed partial class ChatSecurity
{
    private const int MaxMessagesPerPlayer = 50;

    private readonly Dictionary<int, int> _messageCounts = []; // by the players' ids in the battle

    public bool IsMuted(int playerId) => _messageCounts.GetValueOrDefault(playerId) >= MaxMessagesPerPlayer;
    public void CountMessage(int playerId) => _messageCounts[playerId] = _messageCounts.GetValueOrDefault(playerId) + 1;
}
