namespace Fenwaith.Game;

/// <summary>Shows the parts of a map that belong to the selected graphics quality.</summary>
public sealed class QualityManager : Component, IRegistered
{
    public IReadOnlyList<Node> lowQualityParents { get; set; } = [];
    public IReadOnlyList<Node> highQualityParents { get; set; } = [];

    public static QualityManager? Instance =>
        Registry<QualityManager>.NewestComponent.OrLogError("QualityManager.instance is null! Add QualityManager to the scene.");

    public void RefreshObjectsAccordingToQuality(bool isGameGfxLowQuality)
    {
        var (shownNodes, hiddenNodes) = isGameGfxLowQuality
            ? (lowQualityParents, highQualityParents)
            : (highQualityParents, lowQualityParents);
        foreach (var node in hiddenNodes) SceneNodeUtils.DeActivate(node);
        foreach (var node in shownNodes) SceneNodeUtils.Activate(node);
    }
}
