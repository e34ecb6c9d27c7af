namespace Fenwaith.Game;

/// <summary>Shows the parts of a map that belong to the selected graphics quality.</summary>
public sealed class QualityManager : Component, IRegistered
{
    public IReadOnlyList<Node> lowQualityParents { get; set; } = [];
    public IReadOnlyList<Node> highQualityParents { get; set; } = [];

    public static QualityManager? Instance
    {
        get
        {
            if (Registry<QualityManager>.Newest is { } quality) return quality;
            FWDebug.LogErrorOnce("QualityManager.instance is null! Add QualityManager to the scene.");
            return null;
        }
    }

    public void RefreshObjectsAccordingToQuality(bool isGameGfxLowQuality)
    {
        var (shown, hidden) = isGameGfxLowQuality
            ? (lowQualityParents, highQualityParents)
            : (highQualityParents, lowQualityParents);
        foreach (var node in hidden) SceneNodeUtils.DeActivate(node);
        foreach (var node in shown) SceneNodeUtils.Activate(node);
    }
}
