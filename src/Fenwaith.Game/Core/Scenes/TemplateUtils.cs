namespace Fenwaith.Game;

public static class TemplateUtils
{
    /// <summary>
    /// Duration of a particle effect in seconds. The longest emitter counts, on the node itself or up to two levels below.
    /// </summary>
    public static float GetParticleDuration(Node template) => GetLongestDuration(template, levels: 2);

    private static float GetLongestDuration(Node node, int levels)
    {
        var longest = node.Get<Emitter>()?.Duration ?? 0;
        if (levels == 0) return longest;
        for (var i = 0; i < node.ChildCount; i++) longest = MathUtils.Max(longest, GetLongestDuration(node.Child(i), levels - 1));
        return longest;
    }
}
