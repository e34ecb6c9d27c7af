namespace Fenwaith.Game;

/// <summary>A box whose sides are parallel to the axes of the map.</summary>
public readonly record struct BoundingBox(Vector3 Min, Vector3 Max)
{
    public float Volume
    {
        get
        {
            var size = Max - Min;
            return size.X * size.Y * size.Z;
        }
    }

    /// <summary>The box around a collider, however it is rotated.</summary>
    public static BoundingBox GetAround(Collider collider)
    {
        var (node, halfSize) = (collider.Node, collider.Shape.Size / 2);
        var extents = Vector3.Abs(node.Right) * halfSize.X + Vector3.Abs(node.Up) * halfSize.Y + Vector3.Abs(node.Forward) * halfSize.Z;
        return new(node.Position - extents, node.Position + extents);
    }

    /// <summary>The smallest box that contains both.</summary>
    public BoundingBox Combine(BoundingBox other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>Whether a side of the other box is more than some metres away from the same side of this one.</summary>
    public bool DiffersFrom(BoundingBox other, float metres) => IsFarther(other.Min - Min, metres) || IsFarther(other.Max - Max, metres);

    private static bool IsFarther(Vector3 offset, float metres)
    {
        var distances = Vector3.Abs(offset);
        return distances.X > metres || distances.Y > metres || distances.Z > metres;
    }
}
