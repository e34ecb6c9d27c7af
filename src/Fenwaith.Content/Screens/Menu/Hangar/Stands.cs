namespace Fenwaith.Content;

/// <summary>The round stands of the hangar, each with an inlaid circle on top and a glowing ring around it.</summary>
internal static class Stands
{
    public const float Height = 0.42f, VehicleStandRadius = 4.6f;

    private const int SideCount = 40;

    // Metres by which the foot of a stand and the edges of its glowing ring are outside the stand's radius
    private const float FootOffset = 0.3f, RingInnerOffset = 0.28f, RingOuterOffset = 0.34f;

    private const float VehicleHeading = 143; // in degrees. Vehicles face the camera and a little to the right
    private const float CannonHeading = 112; // a cannon without a vehicle is seen from the side

    private static readonly LazyCache<(float Radius, bool IsLit), StandMeshes> _meshes = new();

    /// <param name="Body">The stand without its inlaid circle, which isn't visible in the reflection.</param>
    private sealed record StandMeshes(Mesh Stand, Mesh Ring, Mesh Body);

    /// <summary>A round stand. Models on it have to stand <see cref="Height"/> metres above the floor.</summary>
    public static Node Build(float radius, bool isLit)
    {
        var (stand, ring, body) = _meshes.Get((radius, isLit),
            () => new(BuildStand(radius).ToMesh(), BuildRing(radius, isLit), BuildBody(radius).ToMesh()));
        return new("Stand")
        {
            new Node("Ground") { new Model { Mesh = stand, Materials = { new Material(MaterialKind.Ground, Color.White) } } },
            new Node("Ring") { new Model { Mesh = ring, Materials = { new Material(MaterialKind.Solid, Color.White) } } },
            Reflections.Create(new Node("Below") { new Model { Mesh = body }, new Node("Ring") { new Model { Mesh = ring } } }),
        };
    }

    public static Node CreateVehiclePlace(string name) => new(name, position: new(0, Height, 0), rotation: new(0, VehicleHeading, 0));

    public static Node BuildCannonMount(string name, bool isOn = true) =>
        new(name, position: new(0, Height, 0), rotation: new(0, CannonHeading, 0), isOn: isOn)
        {
            new GunMountNode { Mount = HangarModels.StandMount, HasPost = true },
        };

    public static Node PlaceAt(this Node stand, float x, float z)
    {
        stand.LocalPosition = new(x, 0, z);
        return stand;
    }

    /// <summary>The lower part of a stand, which is also reflected in the floor.</summary>
    private static MeshBuilder BuildBody(float radius)
    {
        var body = new MeshBuilder().UsePaint(0x566380);
        var outerRadius = radius + FootOffset;
        body.AddLathe(default, Vector3.UnitY, SideCount, new Ring(0, outerRadius), new(Height - 0.14f, outerRadius),
            new(Height, radius + 0.12f));
        return body;
    }

    private static MeshBuilder BuildStand(float radius)
    {
        var stand = BuildBody(radius);
        stand.UsePaint(0x6C7A99); // for the inlaid circle
        var (innerRadius, outerRadius) = (radius * 0.84f, radius * 0.88f);
        stand.AddLathe(new(0, Height, 0), Vector3.UnitY, SideCount,
            new Ring(0, outerRadius), new(0.02f, outerRadius), new(0.02f, innerRadius), new(0, innerRadius), new(0, outerRadius));
        return stand;
    }

    private static Mesh BuildRing(float radius, bool isLit)
    {
        var ring = new MeshBuilder().UseGlow(isLit ? 0xFFB938 : 0x54709E, isLit ? 0.95f : 0.5f);
        var (innerRadius, outerRadius) = (radius + RingInnerOffset, radius + RingOuterOffset);
        ring.AddLathe(default, Vector3.UnitY, SideCount,
            new Ring(0.1f, outerRadius), new(0.18f, outerRadius), new(0.18f, innerRadius), new(0.1f, outerRadius));
        return ring.ToMesh();
    }
}
