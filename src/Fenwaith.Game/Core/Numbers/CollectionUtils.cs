namespace Fenwaith.Game;

public static partial class CollectionUtils
{
    /// <summary>Adds a chat message to a list. If the list is full, the oldest message is removed.</summary>
    public static void AddMessage<T>(this List<T> messages, T message, int maxCount = StaticIdentifiers.MaxMessages)
    {
        if (messages.Count >= maxCount) messages.RemoveAt(0);
        messages.Add(message);
    }
}
