namespace Fenwaith.Game;

public static class CollectionUtils
{
    public static void shuffleList<T>(IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var j = Dice.NextInteger(0, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    /// <summary>Adds a chat message to a list. If the list is full, the oldest message is removed.</summary>
    public static void AddMessage<T>(this List<T> messages, T message, int maxCount = StaticIdentifiers.MaxMessages)
    {
        if (messages.Count >= maxCount) messages.RemoveAt(0);
        messages.Add(message);
    }
}
