namespace Fenwaith.Content;

/// <summary>Creates a cannon's model once it is placed on a vehicle, in the size that fits the vehicle's mount.</summary>
internal sealed class CannonFitter : Component
{
    private const float PostHeight = 1.15f;

    private static readonly Lazy<Mesh> _postMesh = new(static () =>
    {
        var mesh = new MeshBuilder().UsePaint(VehiclePaints.Gunmetal);
        mesh.AddLathe(default, Vector3.UnitY, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.62f), new(0.08f, 0.6f), new(0.2f, 0.24f),
            new(PostHeight - 0.2f, 0.17f), new(PostHeight - 0.1f, 0.3f), new(PostHeight, 0.3f));
        return mesh.ToMesh();
    });

    public required Armament Armament { get; init; }
    public required bool IsElite { get; init; }
    public required ImmutableArray<Barrel> Barrels { get; init; }

    public override void OnCreated()
    {
        var mountNode = Node.GetAbove<GunMountNode>();
        var shape = CannonModels.GetShape(Armament, IsElite, mountNode?.Mount ?? new(Length: 2, BarrelRadius: 0.1f));
        if (mountNode is { HasPost: true }) PlaceOnPost(mountNode.Mount);
        var (cannonNode, fireAnimators) = shape.BuildModel();
        Node.Add(cannonNode);
        for (var i = 0; i < Barrels.Length; i++)
        {
            Barrels[i].Muzzle!.LocalPosition = shape.GetMuzzlePosition(i);
            Barrels[i].ShotAnimation = fireAnimators[i];
        }
    }

    private void PlaceOnPost(GunMount mount)
    {
        Node.LocalPosition = new(0, PostHeight, -mount.Length * 0.45f);
        var postModel = new Model
        {
            Mesh = _postMesh.Value,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, Color.White) },
        };
        Node.Add(new Node("Post", position: new(0, -PostHeight, mount.Length * 0.2f)) { postModel });
    }
}
