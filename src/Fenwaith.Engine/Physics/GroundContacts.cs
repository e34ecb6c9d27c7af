namespace Fenwaith.Engine;

/// <summary>Finds where bodies touch the terrain, and passes these contacts to the physics library.</summary>
/// <remarks>
/// Everything below the surface is solid. So a shape touches the ground where one of its probes (such as corners) is
/// below the surface, and where the ground sticks into it from below, like a rock between the wheels of a car. For
/// that, the points of the height map are tested.
/// </remarks>
internal sealed class GroundContacts
{
    /// <param name="Point">The point of the body that is below the ground.</param>
    private readonly record struct GroundContact(Vector3 Point, Vector3 Normal, float Depth);

    private readonly World _world;
    private readonly CollisionRules _rules;
    private readonly ContactReports _reports;
    private readonly List<GroundContact> _contacts = []; // those of one shape; reused for the next one

    // For the physics library, a contact is between two shapes, which have bodies.
    // The terrain has neither, so these stand for it.
    private readonly ulong _groundId = World.RequestId();
    private readonly RigidBody _groundBody;

    public GroundContacts(World world, CollisionRules rules, ContactReports reports)
    {
        (_world, _rules, _reports) = (world, rules, reports);
        _groundBody = world.CreateRigidBody();
        _groundBody.MotionType = MotionType.Static;
    }

    /// <summary>Finds all contacts of a body with the active terrain.</summary>
    public void Add(Body body)
    {
        if (Terrain.Active is not { Field: { } field } terrain) return;
        foreach (var collider in body.Colliders)
        {
            if (collider.IsVolume) continue;
            if (!_rules.CanCollide(collider.Node.Layer, Layers.GroundLayer)) continue;
            if (!_rules.CanCollide(collider, terrain)) continue;
            foreach (var solid in collider.Solids.All)
            {
                FindContacts(field, solid);
                if (_contacts.Count == 0) continue;
                var deepest = RegisterContacts(solid);
                if (deepest.Depth > 0) _reports.Add(collider, terrain, deepest.Point, deepest.Normal);
                _contacts.Clear();
            }
        }
    }

    private void FindContacts(HeightField field, Solid solid)
    {
        var box = solid.WorldBoundingBox;
        var gridRange = field.GetGridRange(box.Min, box.Max);
        if (!field.IsHigherThan(box.Min.Y, gridRange)) return; // all of the solid is above the ground

        FindContactsAtProbes(field, solid);
        var isRound = solid.ProbeRadius > 0;
        if (isRound) return; // balls and capsules only touch the ground at their probes

        for (var z = gridRange.MinZ; z <= gridRange.MaxZ; z++)
            for (var x = gridRange.MinX; x <= gridRange.MaxX; x++)
            {
                var point = field.GetGridPoint(x, z);
                var isInBox = point.Y > box.Min.Y
                    && point.X >= box.Min.X && point.X <= box.Max.X && point.Z >= box.Min.Z && point.Z <= box.Max.Z;
                if (isInBox) FindContactAtGridPoint(field, point, solid);
            }
    }

    private void FindContactsAtProbes(HeightField field, Solid solid)
    {
        ref var data = ref solid.RigidBody.Data;
        var radius = solid.ProbeRadius;
        Span<JVector> points = stackalloc JVector[Solid.MaxProbes];
        var count = solid.GetProbes(points);
        for (var i = 0; i < count; i++)
        {
            Vector3 point = JVector.Transform(points[i], data.Orientation) + data.Position;
            var normal = field.NormalAt(point.X, point.Z);
            var verticalDepth = field.HeightAt(point.X, point.Z) - point.Y;
            var depth = verticalDepth * normal.Y + radius; // along the normal, if the ground is flat around the point
            if (depth > 0) _contacts.Add(new(point - normal * radius, normal, depth));
        }
    }

    private void FindContactAtGridPoint(HeightField field, Vector3 point, Solid solid)
    {
        // Cast a ray upwards, from below the collider, to see how far the grid point sticks into it.
        var rayOrigin = point with { Y = solid.WorldBoundingBox.Min.Y - 1 };
        if (!solid.RayCast(rayOrigin, JVector.UnitY, out _, out var hitDistance)) return;
        var isInside = rayOrigin.Y + hitDistance < point.Y;
        if (!isInside) return;
        var normal = field.NormalAt(point.X, point.Z);
        var depth = (point.Y - rayOrigin.Y - hitDistance) * normal.Y;
        _contacts.Add(new(point - normal * depth, normal, depth));
    }

    /// <summary>Passes the contacts of a solid to the physics library, and returns the deepest one.</summary>
    private GroundContact RegisterContacts(Solid solid)
    {
        GroundContact deepest = default;
        // An arbiter holds all contacts between two shapes.
        _world.GetOrCreateArbiter(_groundId, solid.ShapeId, _groundBody, solid.RigidBody, out var arbiter);
        foreach (var contact in _contacts)
        {
            var pointOnGround = contact.Point + contact.Normal * contact.Depth;
            _world.RegisterContact(arbiter, pointOnGround, contact.Point, contact.Normal);
            if (contact.Depth > deepest.Depth) deepest = contact;
        }
        return deepest;
    }
}
