namespace Fenwaith.Game;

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
}
