namespace Fenwaith.Content;

/// <summary>A round stand with a vehicle on it, and both as the floor mirrors them. Another vehicle takes its place when the player has chosen one.</summary>
public sealed class VehicleStand : Component
{
    private const float Height = 0.42f, LiftOfFlyers = 0.9f;

    private static readonly Dictionary<Mesh, Mesh> _mirrored = [];

    static VehicleStand() => GameHost.Fresh += _mirrored.Clear;

    public required Func<Tank> Tank { get; init; }

    /// <summary>Where the vehicle looks, in degrees; 180 is towards the player.</summary>
    public float Turn { get; init; }
    public float Radius { get; init; } = 4.6f;
    public bool IsLit { get; init; }

    private Tank? _shown;
    private Node? _vehicle, _below;

    public override void Created()
    {
        var (ground, ring) = (Ground(), Ring());
        Node.Add(new Node("Stand") { new Model { Mesh = ground, Materials = { new Material(MaterialKind.Ground, Color.White) } } });
        Node.Add(new Node("Ring") { new Model { Mesh = ring, Materials = { new Material(MaterialKind.Solid, Color.White) } } });
        Node.Add(Mirror(new Node("StandBelow") { new Model { Mesh = ground }, new Node("Ring") { new Model { Mesh = ring } } }));
        Frame();
    }

    public override void Frame()
    {
        var tank = Tank();
        if (_shown == tank) return;
        _shown = tank;
        _vehicle?.Destroy();
        _below?.Destroy();
        Node.Add(_vehicle = Vehicle(tank));
        Node.Add(_below = Mirror(Vehicle(tank)));
    }

    private Node Vehicle(Tank tank)
    {
        var design = VehicleTemplates.DesignOf(tank);
        var vehicle = VehicleShape.Of(design).Build(Paints.Friend);
        vehicle.LocalPosition += new Vector3(0, Height + (design.Kind == VehicleKind.Flying ? LiftOfFlyers : 0), 0);
        vehicle.LocalAngles = new(0, Turn, 0);
        return vehicle;
    }

    private Mesh Ground()
    {
        var ground = new MeshBuilder().Use(0x566380);
        ground.Turned(default, Vector3.UnitY, 40, new Vector2(0, Radius + 0.3f), new(Height - 0.14f, Radius + 0.3f), new(Height, Radius + 0.12f));
        ground.Use(0x6C7A99);
        ground.Turned(new(0, Height, 0), Vector3.UnitY, 40, new Vector2(0, Radius * 0.88f), new(0.02f, Radius * 0.88f), new(0.02f, Radius * 0.84f), new(0, Radius * 0.84f), new(0, Radius * 0.88f));
        return ground.ToMesh();
    }

    private Mesh Ring()
    {
        var ring = new MeshBuilder().Shine(IsLit ? 0xFFB938 : 0x54709E, IsLit ? 0.95f : 0.5f);
        var (inner, outer) = (Radius + 0.28f, Radius + 0.34f);
        ring.Turned(default, Vector3.UnitY, 40, new Vector2(0.1f, outer), new(0.18f, outer), new(0.18f, inner), new(0.1f, inner), new(0.1f, outer));
        return ring.ToMesh();
    }

    /// <summary>Turns a finished model upside down below the floor, which is sheer and so shows it as a mirror would.</summary>
    private static Node Mirror(Node node)
    {
        var (at, turn) = (node.LocalPosition, node.LocalRotation);
        (node.LocalPosition, node.LocalRotation) = (at with { Y = -at.Y }, new(-turn.X, turn.Y, -turn.Z, turn.W));
        if (node.Get<Model>() is { Mesh: { } mesh } model) (model.Mesh, model.Plainer, model.CastsShadow) = (Mirror(mesh), [], false);
        for (var i = 0; i < node.ChildCount; i++) Mirror(node.Child(i));
        return node;
    }

    private static Mesh Mirror(Mesh mesh)
    {
        if (_mirrored.TryGetValue(mesh, out var known)) return known;
        Corner[] corners = [.. mesh.Corners];
        for (var i = 0; i < corners.Length; i++) corners[i].Position.Y = -corners[i].Position.Y; // the normals stay: it is lit as if it stood upright
        int[] order = [.. mesh.Indices];
        for (var i = 0; i + 2 < order.Length; i += 3) (order[i + 1], order[i + 2]) = (order[i + 2], order[i + 1]);
        return _mirrored[mesh] = new(corners, order);
    }
}
