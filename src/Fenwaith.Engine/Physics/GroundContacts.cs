namespace Fenwaith.Engine;

/// <summary>Adds contacts with the terrain: at probes (such as corners) below it, and at points of its grid inside colliders.</summary>
internal sealed class GroundContacts
{
    /// <param name="Point">The point of the body that is below the ground.</param>
    private readonly record struct GroundContact(Vector3 Point, Vector3 Normal, float Depth);

    private readonly World _world;
    private readonly CollisionRules _rules;
    private readonly ContactReports _reports;

    // In the physics library, a contact is between two shapes with their bodies. These stand for the terrain, which has neither.
    private readonly ulong _groundId = World.RequestId();
    private readonly RigidBody _groundBody;

    public GroundContacts(World world, CollisionRules rules, ContactReports reports)
    {
        _world = world;
        _rules = rules;
        _reports = reports;
        _groundBody = world.CreateRigidBody();
        _groundBody.MotionType = MotionType.Static;
    }

    public void Add(Body body)
    {
        if (Terrain.Active is not { Field: { } field } terrain) return;
        foreach (var collider in body.Colliders)
        {
            if (collider.IsVolume) continue;
            if (!_rules.CanCollide(collider.Node.Layer, Layers.GroundLayer) || !_rules.CanCollide(collider, terrain)) continue;
            foreach (var solid in collider.Solids.All)
            {
                var contacts = new SolidContacts(this, solid);
                AddContacts(field, solid, ref contacts);
                var deepest = contacts.Deepest;
                if (deepest.Depth > 0) _reports.Add(collider, terrain, deepest.Point, deepest.Normal);
            }
        }
    }

    private static void AddContacts(HeightField field, Solid solid, ref SolidContacts contacts)
    {
        var box = solid.WorldBoundingBox;
        var gridRange = field.GetGridRange(box.Min, box.Max);
        if (!field.IsHigherThan(box.Min.Y, gridRange)) return;
        AddContactsAtProbes(field, solid, ref contacts);
        var isRound = solid.ProbeRadius > 0;
        if (isRound) return; // balls and capsules only touch the ground at their probes
        for (var z = gridRange.MinZ; z <= gridRange.MaxZ; z++)
            for (var x = gridRange.MinX; x <= gridRange.MaxX; x++)
            {
                var point = field.GetGridPoint(x, z);
                var isInBox = point.Y > box.Min.Y
                    && point.X >= box.Min.X && point.X <= box.Max.X && point.Z >= box.Min.Z && point.Z <= box.Max.Z;
                if (isInBox) AddContactAtGridPoint(field, point, solid, ref contacts);
            }
    }

    private static void AddContactsAtProbes(HeightField field, Solid solid, ref SolidContacts contacts)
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
            if (depth > 0) contacts.Add(new(point - normal * radius, normal, depth));
        }
    }

    private static void AddContactAtGridPoint(HeightField field, Vector3 point, Solid solid, ref SolidContacts contacts)
    {
        // Cast a ray upwards, from below the collider, to see how far the grid point sticks into it.
        var rayOrigin = point with { Y = solid.WorldBoundingBox.Min.Y - 1 };
        if (!solid.RayCast(rayOrigin, JVector.UnitY, out _, out var hitDistance)) return;
        var isInside = rayOrigin.Y + hitDistance < point.Y;
        if (!isInside) return;
        var normal = field.NormalAt(point.X, point.Z);
        var depth = (point.Y - rayOrigin.Y - hitDistance) * normal.Y;
        contacts.Add(new(point - normal * depth, normal, depth));
    }

    /// <summary>Passes the contacts between a solid and the ground to the physics library, and remembers the deepest one.</summary>
    private struct SolidContacts(GroundContacts ground, Solid solid)
    {
        private Arbiter? _arbiter; // holds all contacts between two shapes in the physics library

        /// <summary>The deepest contact. It has a depth of 0 if there is none.</summary>
        public GroundContact Deepest { get; private set; }

        public void Add(in GroundContact contact)
        {
            if (_arbiter == null)
                ground._world.GetOrCreateArbiter(ground._groundId, solid.ShapeId, ground._groundBody, solid.RigidBody, out _arbiter);
            var pointOnGround = contact.Point + contact.Normal * contact.Depth;
            ground._world.RegisterContact(_arbiter, pointOnGround, contact.Point, contact.Normal);
            if (contact.Depth > Deepest.Depth) Deepest = contact;
        }
    }
}
