using Jitter2.Collision;

namespace Fenwaith.Engine;

/// <summary>Collects everything that a ray hits, and keeps only the nearest hit of each collider.</summary>
internal sealed class RayHits
{
    private static readonly Comparison<Hit> _nearestFirst = static (a, b) => a.Distance.CompareTo(b.Distance);

    private readonly List<Hit> _hits = [];
    private Vector3 _origin, _direction;

    public RayHits() => Collector = Collect;

    /// <summary>The callback that gets the hits from the physics library. Created only once, to avoid garbage.</summary>
    public DynamicTree.RayCastFilterPost Collector { get; }

    /// <param name="direction">Normalised.</param>
    public void Begin(Vector3 origin, Vector3 direction)
    {
        (_origin, _direction) = (origin, direction);
        _hits.Clear();
    }

    public void Add(in Hit hit) => _hits.Add(hit);

    private bool Collect(DynamicTree.RayCastResult result)
    {
        var distance = result.Lambda; // as a multiple of the direction, which has a length of 1
        _hits.Add(new(((Solid)result.Entity!).Collider, _origin + _direction * distance, result.Normal, distance));
        return false; // reject the hit, so that the search continues with the colliders behind it
    }

    /// <summary>Returns the first hit of each collider, nearest first. A ray can hit a mesh several times.</summary>
    public ReadOnlySpan<Hit> GetNearestPerCollider()
    {
        _hits.Sort(_nearestFirst);
        for (var i = _hits.Count - 1; i > 0; i--)
            if (IsColliderHitBefore(i)) _hits.RemoveAt(i);
        return CollectionsMarshal.AsSpan(_hits);
    }

    private bool IsColliderHitBefore(int index)
    {
        for (var i = 0; i < index; i++)
            if (_hits[i].Collider == _hits[index].Collider) return true;
        return false;
    }
}
