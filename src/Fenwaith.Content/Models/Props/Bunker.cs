namespace Fenwaith.Content;

/// <summary>An abandoned bunker whose gun still fires over the battlefield.</summary>
internal sealed class Bunker(Color wallColor, Color roofColor)
{
    /// <summary>Size of the collider, from the ground to the roof.</summary>
    private static readonly Vector3 _size = new(7.6f, 4, 6);

    public Node Build()
    {
        const float gunPitch = 14;
        var houseMesh = PropMesh.Build(AddHouse);
        var muzzle = new Node("Muzzle", position: new(0, 0, 3.4f));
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
        mesh.UsePaint(0x23242A).AddBox(new(0, 2.3f, 2.65f), new(3.2f, 0.9f, 0.5f)); // the opening for the gun
    }

    private void AddFittings(MeshBuilder mesh)
    {
        const float footHeight = -0.5f;
        mesh.AddSmallPartsToWall(Facing.Back, distance: _size.Z / 2, () =>
        {
            mesh.AddDoor(x: 0, footHeight: 0.5f, PropColors.Iron, roofColor);
            mesh.AddVent(2.2f, 2.6f, width: 1.2f, height: 0.7f, PropColors.Iron);
        }, footHeight, lean: 0.095f);
        foreach (var degrees in new[] { Facing.Right, Facing.Left })
            mesh.AddSmallPartsToWall(degrees, distance: _size.X / 2,
                () => mesh.AddVent(0, 2.8f, width: 1.4f, height: 0.5f, PropColors.Iron),
                footHeight, lean: 0.12f);
    }

    private static Mesh BuildBarrel()
    {
        var mesh = new MeshBuilder();
        mesh.UsePaint(PropColors.Iron).AddLathe(new(0, 0, -0.6f), Vector3.UnitZ, sideCount: 10,
            new Ring(Distance: 0, Radius: 0.3f), new(1.6f, 0.28f), new(1.7f, 0.2f),
            new(3.6f, 0.18f), new(3.65f, 0.28f), new(4, 0.28f), new(4, 0.01f));
        return mesh.ToMesh();
    }

    /// <summary>Moves the barrel back with a jerk, and then slowly forwards again.</summary>
    private static void AnimateRecoil(Node barrel, float progress)
    {
        const float distance = 0.8f;
        barrel.LocalPosition = new(0, 0, -distance * MathF.Exp(-progress * 5) * MathF.Min(progress * 20, 1));
    }
}
