namespace Fenwaith.Engine;

/// <summary>Moments of inertia per kilogram: by default, those of the solid colliders' bounding box.</summary>
internal sealed class BodyInertia
{
    private Vector3? _explicitValue;
    private Vector3 _boxValue = Body.GetBoxInertia(Vector3.One);

    public Vector3 Value { get => _explicitValue ?? _boxValue; set => _explicitValue = value; }

    /// <returns>False if the game has set the moments of inertia, or if there is no solid collider.</returns>
    public bool TryUpdateDefault(List<Collider> colliders)
    {
        if (_explicitValue != null) return false;
        var box = JBoundingBox.SmallBox; // empty
        foreach (var collider in colliders)
        {
            if (collider.IsVolume) continue;
            foreach (var solid in collider.Solids.All)
            {
                solid.CalculateBoundingBox(JQuaternion.Identity, JVector.Zero, out var solidBox);
                box = JBoundingBox.CreateMerged(box, solidBox);
            }
        }
        if (box.Min.X > box.Max.X) return false;
        _boxValue = Body.GetBoxInertia(box.Max - box.Min);
        return true;
    }
}
