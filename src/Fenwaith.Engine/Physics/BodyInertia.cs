namespace Fenwaith.Engine;

/// <summary>A body's moments of inertia per kilogram: by default, those of the bounding box of its solid colliders.</summary>
internal sealed class BodyInertia
{
    private Vector3? _explicitValue;
    private Vector3 _boxValue = Body.GetBoxInertia(Vector3.One);

    public Vector3 Value { get => _explicitValue ?? _boxValue; set => _explicitValue = value; }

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
        _boxValue = Body.GetBoxInertia(max - min);
        return true;
    }
}
