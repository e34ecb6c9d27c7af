namespace Fenwaith.Tests;

public readonly record struct ObjectCount(string name, int count);

/// <summary>Sorts objects by name, but puts those whose names end in "_c" first.</summary>
public sealed class ObjectCountComparer : IComparer<ObjectCount>
{
    public int Compare(ObjectCount x, ObjectCount y) => GetSortKey(x).CompareTo(GetSortKey(y));

    private static (bool IsLast, string UpperCaseName) GetSortKey(ObjectCount objectCount) =>
        (!objectCount.name.EndsWith("_c", StringComparison.Ordinal), objectCount.name.ToUpperInvariant());
}

/// <summary>Shows how many live nodes there are with each name.</summary>
public sealed class ObjectCounterManager : Component
{
    public required Label CountsLabel { get; init; }

    public override void OnStarted() => CountLiveNodes();

    public void CountLiveNodes()
    {
        List<Node> liveNodes = [];
        foreach (var root in Scenes.Roots) CollectLiveNodes(root, liveNodes);
        var counts = liveNodes.CountBy(static node => node.Name).Select(static pair => new ObjectCount(pair.Key, pair.Value));
        var lines = counts.Order(new ObjectCountComparer()).Select(static count => $"{count.name}    {count.count}");
        CountsLabel.Text = string.Join('\n', lines);
    }

    private static void CollectLiveNodes(Node node, List<Node> liveNodes)
    {
        if (!node.IsLive) return;
        liveNodes.Add(node);
        for (var i = 0; i < node.ChildCount; i++) CollectLiveNodes(node.Child(i), liveNodes);
    }
}
