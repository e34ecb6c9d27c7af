namespace Fenwaith.Engine;

/// <summary>The moments of inertia of a body, per kilogram. By default, they are those of the bounding box of its solid colliders.</summary>
internal sealed class BodyInertia
{
    private Vector3? _explicitValue;
    private Vector3 _boxValue = OfBox(Vector3.One);

    public Vector3 Value { get => _explicitValue ?? _boxValue; set => _explicitValue = value; }

    public static Vector3 OfBox(Vector3 size)
    {
        var sizeSquared = size * size / 12;
        return new(sizeSquared.Y + sizeSquared.Z, sizeSquared.X + sizeSquared.Z, sizeSquared.X + sizeSquared.Y);
    }

    /// <summary>Adapts the default to the colliders.</summary>
    /// <returns>False if the game has set the moments of inertia, or if there is no solid collider.</returns>
    public bool TryUpdateDefault(List<Collider> colliders)
    {
        if (_explicitValue != null) return false;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var collider in colliders)
        {
            if (collider.IsVolume) continue;
            foreach (var solid in collider.Solids.All)
            {
                solid.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var box);
                (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
            }
        }
        if (min.X > max.X) return false;
        _boxValue = OfBox(max - min);
        return true;
    }
}
