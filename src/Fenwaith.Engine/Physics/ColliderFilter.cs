namespace Fenwaith.Engine;

/// <summary>Selects the colliders that a query finds. Trigger volumes are colliders, too.</summary>
internal readonly record struct ColliderFilter(int LayerMask, Body? IgnoredBody = null, bool IgnoresVolumes = false)
{
    public bool Includes(Solid solid)
    {
        if (!Layers.Contains(LayerMask, solid.Layer)) return false;
        if (IgnoresVolumes && solid.Collider.IsVolume) return false;
        return IgnoredBody == null || solid.Collider.Owner != IgnoredBody;
    }
}
