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
    public static void AddLine<T>(this List<T> lines, T line, int most = StaticIdentifiers.MaxMessages)
    {
        if (lines.Count >= most) lines.RemoveAt(0);
        lines.Add(line);
    }
}
