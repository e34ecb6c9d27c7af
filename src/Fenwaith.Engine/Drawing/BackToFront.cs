namespace Fenwaith.Engine;

/// <summary>
/// Puts the few things that lie over each other in drawing order. Those that lie level stay as they came; a plain sort may swap them.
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
