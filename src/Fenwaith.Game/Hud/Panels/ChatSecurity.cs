namespace Fenwaith.Game;

/// <summary>Mutes players who send too many messages in one battle.</summary>
public sealed partial class ChatSecurity
{
    private const int MaxMessagesPerPlayer = 50;

    private readonly Dictionary<int, int> _messageCounts = [];

    static ChatSecurity() => GameHost.GameStarting += static () => Instance.Reset();

    public static ChatSecurity Instance { get; } = new();

    public bool IsMuted(int playerId) => _messageCounts.GetValueOrDefault(playerId) >= MaxMessagesPerPlayer;
    public void CountMessage(int playerId) => _messageCounts[playerId] = _messageCounts.GetValueOrDefault(playerId) + 1;

    /// <summary>Resets the message counts before a new battle, in which other players can have the same ids.</summary>
    public void Reset() => _messageCounts.Clear();
}
