using Jitter2.Collision;
using Jitter2.DataStructures;

namespace Fenwaith.Engine;

/// <summary>Wakes bodies that have fallen asleep on a static collider when that is removed, so that they fall.</summary>
internal sealed class SleepingBodies(World world)
{
    /// <summary>Bodies that rest on a collider are slightly above it, by up to this number of metres.</summary>
    private const float RestingMargin = 0.1f;

    private readonly List<Body> _bodiesToWake = []; // reused for each search

    public static JBoundingBox GetSurroundings(Collider collider)
    {
        var box = JBoundingBox.SmallBox; // empty
        foreach (var solid in collider.Solids.All) box = JBoundingBox.CreateMerged(box, solid.WorldBoundingBox);
        var margin = new JVector(RestingMargin);
        return new(box.Min - margin, box.Max + margin);
    }

    public void WakeInside(in JBoundingBox box)
    {
        BodyCollector collector = new(_bodiesToWake);
        world.DynamicTree.Query(ref collector, box);
        foreach (var body in _bodiesToWake) body.RigidBody.SetActivationState(true);
        _bodiesToWake.Clear();
    }

    private readonly struct BodyCollector(List<Body> results) : ISink<IDynamicTreeProxy>
    {
        public void Add(in IDynamicTreeProxy proxy)
        {
            if (((Solid)proxy).Collider.Owner is { IsKinematic: false } body) results.Add(body);
        }
    }
}
