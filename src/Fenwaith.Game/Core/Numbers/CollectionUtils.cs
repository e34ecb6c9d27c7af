namespace Fenwaith.Game;

/// <summary>For lists of any kind.</summary>
public static class CollectionUtils
{
    public static void shuffleList<T>(IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
        {
            var j = Dice.Whole(0, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    /// <summary>Adds the newest line of a talk; the oldest one gives way when there are many.</summary>
    public static void AddLine<T>(this List<T> lines, T line, int most = StaticIdentifiers.MaxMessages)
    {
        if (lines.Count >= most) lines.RemoveAt(0);
        lines.Add(line);
    }
}
