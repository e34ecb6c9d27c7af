namespace Fenwaith.Content;

/// <summary>An abandoned bunker whose gun still fires over the battlefield.</summary>
internal sealed class Bunker(Color wallColor, Color roofColor)
{
    /// <summary>Size of the collider, from the ground to the roof. The walls reach into the ground.</summary>
    private static readonly Vector3 _size = new(7.6f, 4, 6);

    /// <summary>Length of the barrel in front of and behind the point around which it turns.</summary>
    private const float BarrelFrontLength = 3.4f, BarrelRearLength = 0.6f;

    private static readonly Color _openingColor = 0x23242A;

    public Node Build()
    {
        const float gunPitch = 14; // degrees upwards
        var houseMesh = PropMesh.Build(AddHouse);
        var muzzle = new Node("Muzzle", position: new(0, 0, BarrelFrontLength));
        var recoilAnimator = new Animator { new(0.9f, AnimateRecoil) };
        var barrel = new Node("Barrel") { PropMesh.CreateModel(BuildBarrel()), muzzle, recoilAnimator };
        return new("Bunker")
        {
            PropMesh.CreateModel(houseMesh),
            PropMesh.CreateModel(PropMesh.Build(AddFittings)),
            new Collider
            {
                Shape = ColliderShape.Box(_size.X, _size.Y, _size.Z) with { DrawnMesh = houseMesh },
                Centre = Vector3.UnitY * (_size.Y / 2),
            },
            new BlobShadow { Radius = 5 },
            new Node("Mount", position: new(0, 2.4f, 2.4f), rotation: new(-gunPitch, 0, 0)) { barrel },
            new BunkerController
            {
                Muzzle = muzzle,
                Recoil = recoilAnimator,
                ShotSound = Library.Find<Sound>("SOUNDS/ShotLarge"),
            },
        };
    }

    private void AddHouse(MeshBuilder mesh)
    {
        mesh.UsePaint(wallColor).AddBox(new(0, 1.4f, 0), _size with { Y = 3.8f }, bevel: 0.4f, taper: 0.88f);
        mesh.UsePaint(roofColor).AddBox(new(0, 3.6f, 0), new(7.4f, 0.8f, 5.8f), bevel: 0.25f, taper: 0.9f);
        mesh.UsePaint(_openingColor).AddBox(new(0, 2.3f, 2.65f), new(3.2f, 0.9f, 0.5f)); // for the gun
    }

    private void AddFittings(MeshBuilder mesh)
    {
        const float footHeight = -0.5f;
        const float backLean = 0.095f, sideLean = 0.12f; // follow from the taper of the house
        mesh.AddSmallPartsToWall(new(Facing.Back, _size.Z / 2, footHeight, backLean), () =>
        {
            mesh.AddDoor(x: 0, footHeight: 0.5f, PropColors.Iron, roofColor);
            mesh.AddVent(2.2f, 2.6f, width: 1.2f, height: 0.7f, PropColors.Iron);
        });
        foreach (var side in new[] { Facing.Right, Facing.Left })
            mesh.AddSmallPartsToWall(new(side, _size.X / 2, footHeight, sideLean),
                () => mesh.AddVent(0, 2.8f, width: 1.4f, height: 0.5f, PropColors.Iron));
    }

    private static Mesh BuildBarrel()
    {
        var mesh = new MeshBuilder();
        mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 0, -BarrelRearLength), Vector3.UnitZ, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.3f), new(1.6f, 0.28f), new(1.7f, 0.2f),
            new(3.6f, 0.18f), new(3.65f, 0.28f), new(4, 0.28f), new(4, 0.01f)); // the thicker muzzle, and its end
        return mesh.ToMesh();
    }

    /// <summary>Throws the barrel back at once, and lets it slide forwards again.</summary>
    private static void AnimateRecoil(Node barrel, float progress)
    {
        const float distance = 0.8f;
        var kickFraction = MathF.Min(progress * 20, 1);
        var remainingFraction = MathF.Exp(-progress * 5);
        barrel.LocalPosition = new(0, 0, -distance * remainingFraction * kickFraction);
    }
}
