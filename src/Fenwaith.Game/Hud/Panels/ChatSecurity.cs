namespace Fenwaith.Game;

/// <summary>Mutes players who send too many messages in one battle.</summary>
public sealed class ChatSecurity
{
    private const int MaxChatMessagesPerPlayer = 50;

    private readonly Dictionary<int, int> playerDict = [];

    static ChatSecurity() => GameHost.GameStarting += static () => Instance.Reset();

    public static ChatSecurity Instance { get; } = new();

    public bool IsPlayerBanned(int playerId) => playerDict.GetValueOrDefault(playerId) >= MaxChatMessagesPerPlayer;
    public void RegisterNextChatCall(int playerId) => playerDict[playerId] = playerDict.GetValueOrDefault(playerId) + 1;

    /// <summary>Resets the message counts before a new battle, in which other players can have the same ids.</summary>
    public void Reset() => playerDict.Clear();
}
