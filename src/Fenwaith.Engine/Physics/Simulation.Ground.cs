using Jitter2;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Fenwaith.Engine;

internal sealed partial class Simulation
{
    private readonly ulong _groundId = World.RequestId();

    /// <summary>
    /// Adds contacts between a body and the terrain: at corners of its colliders that are below the ground, and at points of the terrain's
    /// grid that are inside a collider. The normal is always that of the ground, so that bodies neither catch on edges nor fall through.
    /// </summary>
    private void AddGroundContacts(Body body)
    {
        if (Terrain.Active is not { Field: { } field } terrain) return;
        foreach (var collider in body.Colliders)
        {
            if (collider.IsVolume) continue;
            if (!Layers.CanCollide(collider.Node.Layer, Layers.GroundLayer) || !Layers.CanCollide(collider, terrain)) continue;
            foreach (var solid in collider.Solids) AddGroundContacts(field, solid, terrain);
        }
    }

    private void AddGroundContacts(HeightField field, Solid solid, Terrain terrain)
    {
        var box = solid.WorldBoundingBox;
        if (!field.TryFindGridPoints(box.Min, box.Max, out var gridRange)) return;

        ref var data = ref solid.RigidBody.Data;
        Span<JVector> corners = stackalloc JVector[Solid.MaxCorners];
        var count = solid.GetCorners(corners, out var radius);
        GroundContact deepestContact = default;
        Arbiter? arbiter = null;
        for (var i = 0; i < count; i++)
        {
            Vector3 corner = JVector.Transform(corners[i], data.Orientation) + data.Position;
            var normal = field.NormalAt(corner.X, corner.Z);
            var depth = (field.HeightAt(corner.X, corner.Z) - corner.Y) * normal.Y + radius;
            if (depth > 0) AddContact(solid, ref arbiter, new(corner - normal * radius, normal, depth), ref deepestContact);
        }
        for (var z = gridRange.MinZ; z <= gridRange.MaxZ && radius == 0; z++)
            for (var x = gridRange.MinX; x <= gridRange.MaxX; x++)
            {
                var point = field.GetGridPoint(x, z);
                if (point.Y <= box.Min.Y) continue;
                if (point.X < box.Min.X || point.X > box.Max.X || point.Z < box.Min.Z || point.Z > box.Max.Z) continue;
                // Cast a ray upwards to see how far the grid point sticks into the collider.
                var rayOrigin = point with { Y = box.Min.Y - 1 };
                if (!solid.RayCast(rayOrigin, JVector.UnitY, out _, out var hitDistance) || rayOrigin.Y + hitDistance >= point.Y) continue;
                var normal = field.NormalAt(point.X, point.Z);
                var depth = (point.Y - rayOrigin.Y - hitDistance) * normal.Y;
                AddContact(solid, ref arbiter, new(point - normal * depth, normal, depth), ref deepestContact);
            }
        if (deepestContact.Depth > 0) RecordContact(solid.Collider, terrain, deepestContact.Point, deepestContact.Normal);
    }

    private readonly record struct GroundContact(Vector3 Point, Vector3 Normal, float Depth);

    private void AddContact(Solid solid, ref Arbiter? arbiter, in GroundContact contact, ref GroundContact deepestContact)
    {
        if (arbiter == null) _world.GetOrCreateArbiter(_groundId, solid.ShapeId, _groundBody, solid.RigidBody, out arbiter);
        _world.RegisterContact(arbiter, contact.Point + contact.Normal * contact.Depth, contact.Point, contact.Normal);
        if (contact.Depth > deepestContact.Depth) deepestContact = contact;
    }
}
