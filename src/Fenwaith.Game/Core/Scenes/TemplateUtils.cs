namespace Fenwaith.Game;

public static class TemplateUtils
{
    /// <summary>Seconds that an effect plays: the longest of its emitters, two levels down.</summary>
    public static float GetParticleDuration(Node template) => Longest(template, levels: 2);

    private static float Longest(Node node, int levels)
    {
        var longest = node.Get<Emitter>()?.Duration ?? 0;
        if (levels == 0) return longest;
        for (var i = 0; i < node.ChildCount; i++) longest = MathUtils.Max(longest, Longest(node.Child(i), levels - 1));
        return longest;
    }
}
