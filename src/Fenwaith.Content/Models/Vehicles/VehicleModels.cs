namespace Fenwaith.Content;

/// <summary>Creates the nodes of vehicles from their shapes.</summary>
public static class VehicleModels
{
    private const float LowDetailDistance = 32;

    /// <summary>Creates the vehicle's nodes: "Body" with "Turret", "Gun", wheels, legs or rotors below it, and its own cannon.</summary>
    /// <param name="teamColor">Colour of the lamps, which show the vehicle's team.</param>
    public static Node BuildModel(this VehicleShape shape, Color teamColor) => shape.BuildModel(teamColor, shape.Cannon);

    /// <param name="cannon">A cannon for this vehicle's mount. If it is null, the mount stays empty.</param>
    public static Node BuildModel(this VehicleShape shape, Color teamColor, CannonShape? cannon)
    {
        var joints = CreateJoints(shape);
        joints[VehicleBuilder.GunJoint].Add(CreateMount(shape, cannon));
        // the rocket tubes, in which rockets and muzzle flashes appear
        var tubePivot = shape.Joints[shape.TubeJoint].Pivot;
        for (var i = 0; i < shape.TubePositions.Length; i++)
            joints[shape.TubeJoint].Add(new Node($"Tube{i}", position: shape.TubePositions[i] - tubePivot));
        var body = joints[VehicleBuilder.BodyJoint];
        body.Add(new Model
        {
            Mesh = shape.Mesh,
            Lods = [(LowDetailDistance, shape.LowDetailMesh)],
            Joints = joints,
            CastsShadow = true,
            Materials = { new Material(MaterialKind.Solid, teamColor) },
        });
        return body;
    }

    private static Node[] CreateJoints(VehicleShape shape)
    {
        var nodes = new Node[shape.Joints.Length];
        for (var i = 0; i < nodes.Length; i++)
        {
            var joint = shape.Joints[i];
            var parentPivot = joint.ParentIndex < 0 ? default : shape.Joints[joint.ParentIndex].Pivot;
            nodes[i] = new Node(joint.Name, position: joint.Pivot - parentPivot);
            if (joint.ParentIndex >= 0) nodes[joint.ParentIndex].Add(nodes[i]);
            // only the links of tracks can be hidden
            if (joint.IsHidden) nodes[i].LocalScale = TankTrack.HiddenLinkScale;
        }
        return nodes;
    }

    private static Node CreateMount(VehicleShape shape, CannonShape? cannon)
    {
        var gunPivot = shape.Joints[VehicleBuilder.GunJoint].Pivot;
        var mountNode = new Node(VehicleNodeNames.Barrel, position: shape.MountPosition - gunPivot)
        {
            new GunMountNode { Mount = shape.Mount },
        };
        if (cannon == null) return mountNode;
        var cannonNode = cannon.BuildModel().Node;
        for (var i = 0; i < cannon.BarrelCount; i++) cannonNode.Add(new Node($"Muzzle{i}", position: cannon.GetMuzzlePosition(i)));
        mountNode.Add(cannonNode);
        return mountNode;
    }
}

/// <summary>The outline around the vehicle that the player aims at.</summary>
public static class VehicleOutlines
{
    [Resource("Materials/TankEnemyOutlined")] internal static Material CreateEnemyOutline() => CreateOutline(0xFF6A5C, 2.5f);
    [Resource("Materials/TankFriendOutlined")] internal static Material CreateFriendOutline() => CreateOutline(0x7FB4FF, 2.5f);

    // Vehicles look larger in the scope, so a thinner outline is enough there, and hides less of them.
    [Resource("Materials/TankEnemyOutlined_Sniper")] internal static Material CreateEnemyScopeOutline() => CreateOutline(0xFF6A5C, 2.2f);
    [Resource("Materials/TankFriendOutlined_Sniper")] internal static Material CreateFriendScopeOutline() => CreateOutline(0x7FB4FF, 2.2f);

    private static Material CreateOutline(Color color, float width)
    {
        var material = new Material(MaterialKind.Outline, color);
        material.SetNumber("_Outline", width);
        return material;
    }
}
