namespace Fenwaith.Engine;

/// <summary>
/// Sorts the few objects that lie over each other by drawing order. Unlike List.Sort it is stable: objects of the same order aren't
/// swapped.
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
