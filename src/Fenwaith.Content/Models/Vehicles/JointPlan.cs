namespace Fenwaith.Content;

/// <summary>A moving part, which turns about its pivot and follows its parent. Pivots are in the vehicle's space.</summary>
public readonly record struct JointPlan(string Name, int ParentIndex, Vector3 Pivot)
{
    /// <summary>Whether the part's name is the given one, followed by a number.</summary>
    public bool IsNamed(string name) => Name.StartsWith(name, StringComparison.Ordinal);
}
