namespace Fenwaith.Engine;

/// <summary>
/// Sorts overlapping objects by drawing order. Unlike List.Sort, this is a stable sort: objects with the same order keep their sequence.
/// Meant for short lists.
/// </summary>
internal static class BackToFront
{
    public static void Sort<T>(List<T> things, Func<T, float> height)
    {
        for (var i = 1; i < things.Count; i++)
            for (var k = i; k > 0 && height(things[k - 1]) > height(things[k]); k--)
                (things[k - 1], things[k]) = (things[k], things[k - 1]);
    }
}
