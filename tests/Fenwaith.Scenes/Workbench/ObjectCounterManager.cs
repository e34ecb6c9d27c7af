namespace Fenwaith.Tests;

public readonly record struct ObjectCount(string name, int count);

/// <summary>Sorts objects by name, but puts those whose names end in "_c" first.</summary>
public sealed class ObjectCountComparer : IComparer<ObjectCount>
{
    public int Compare(ObjectCount x, ObjectCount y) => Rank(x).CompareTo(Rank(y));

    private static (bool IsLast, string Letters) Rank(ObjectCount thing) =>
        (!thing.name.EndsWith("_c", StringComparison.Ordinal), thing.name.ToUpperInvariant());
}

/// <summary>Shows how many live nodes there are with each name.</summary>
public sealed class ObjectCounterManager : Component
{
    public required Label textList { get; init; }

    public override void Started() => Count();

    public void Count()
    {
        List<Node> all = [];
        foreach (var root in Scenes.Roots) Collect(root, all);
        var counts = all.CountBy(static node => node.Name).Select(static pair => new ObjectCount(pair.Key, pair.Value));
        var lines = counts.Order(new ObjectCountComparer()).Select(static count => $"{count.name}    {count.count}");
        textList.Text = string.Join('\n', lines);
    }

    private static void Collect(Node node, List<Node> into)
    {
        if (!node.IsLive) return;
        into.Add(node);
        for (var i = 0; i < node.ChildCount; i++) Collect(node.Child(i), into);
    }
}
