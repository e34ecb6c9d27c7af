namespace Fenwaith.Engine;

/// <summary>A stable sort for short lists: unlike with List.Sort, objects with the same order keep their sequence.</summary>
internal static class StableSorter
{
    public static void Sort<T>(List<T> items, Func<T, float> getOrder)
    {
        for (var i = 1; i < items.Count; i++)
            for (var k = i; k > 0 && getOrder(items[k - 1]) > getOrder(items[k]); k--)
                (items[k - 1], items[k]) = (items[k], items[k - 1]);
    }
}
