namespace Fenwaith.Game;

/// <summary>The room that something in the hangar takes up, in its node's space: a tap on the floor beside it is none on it.</summary>
public readonly record struct Bulk(Vector3 Low, Vector3 High)
{
    /// <summary>Whether the line of sight through the pointer meets it.</summary>
    public bool IsPointed(Node node)
    {
        if (Scenes.MainCamera is not { } camera) return false;
        var (from, way) = camera.RayThrough(Controls.Pointer);
        var start = node.ToLocal(from);
        var step = node.ToLocal(from + way) - start;
        var (one, other) = ((Low - start) / step, (High - start) / step);
        var (comes, goes) = (Vector3.Min(one, other), Vector3.Max(one, other));
        return MathF.Max(comes.X, MathF.Max(comes.Y, comes.Z)) <= MathF.Min(goes.X, MathF.Min(goes.Y, goes.Z));
    }
}
