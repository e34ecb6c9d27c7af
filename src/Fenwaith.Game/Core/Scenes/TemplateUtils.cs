namespace Fenwaith.Game;

public static class TemplateUtils
{
    /// <summary>Duration of an effect in seconds: that of its longest emitter, on the node or up to two levels below it.</summary>
    public static float GetParticleDuration(Node template) => GetLongestDuration(template, levels: 2);

    private static float GetLongestDuration(Node node, int levels)
    {
        var longest = node.Get<Emitter>()?.Duration ?? 0;
        if (levels == 0) return longest;
        for (var i = 0; i < node.ChildCount; i++) longest = MathUtils.Max(longest, GetLongestDuration(node.Child(i), levels - 1));
        return longest;
    }
}
