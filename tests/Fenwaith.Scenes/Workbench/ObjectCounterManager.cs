namespace Fenwaith.Tests;

public readonly record struct ObjectCount(string name, int count);

/// <summary>Names that end in "_c" come first, then all by their letters.</summary>
public sealed class ObjectCountComparer : IComparer<ObjectCount>
{
    public int Compare(ObjectCount x, ObjectCount y) => (IsLast(x), x.name.ToUpperInvariant()).CompareTo((IsLast(y), y.name.ToUpperInvariant()));

    private static bool IsLast(ObjectCount thing) => !thing.name.EndsWith("_c", StringComparison.Ordinal);
}

/// <summary>Lists how many live nodes of each name there are.</summary>
public sealed class ObjectCounterManager : Component
{
    public required Label textList { get; init; }

    public override void Started() => Count();

    public void Count()
    {
        List<Node> all = [];
        foreach (var root in Scenes.Roots) Collect(root, all);
        var counts = all.GroupBy(static node => node.Name, static (name, nodes) => new ObjectCount(name, nodes.Count())).Order(new ObjectCountComparer());
        textList.Text = string.Join('\n', counts.Select(static count => $"{count.name}    {count.count}"));
    }

    private static void Collect(Node node, List<Node> into)
    {
        if (!node.IsLive) return;
        into.Add(node);
        for (var i = 0; i < node.ChildCount; i++) Collect(node.Child(i), into);
    }
}
