namespace Fenwaith.Game;

public static class TemplateUtils
{
    /// <summary>Returns the seconds of the longest emitter, on the node itself or up to two levels below.</summary>
    public static float GetParticleDuration(Node template) => GetLongestDuration(template, depth: 2);

    private static float GetLongestDuration(Node node, int depth)
    {
        var maxDuration = node.Get<Emitter>()?.Duration ?? 0;
        if (depth == 0) return maxDuration;
        for (var i = 0; i < node.ChildCount; i++) maxDuration = Math.Max(maxDuration, GetLongestDuration(node.Child(i), depth - 1));
        return maxDuration;
    }
}
