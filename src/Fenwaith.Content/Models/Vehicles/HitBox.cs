namespace Fenwaith.Content;

/// <summary>A box that shots or other vehicles hit, in the vehicle's space.</summary>
public readonly record struct HitBox(Vector3 Centre, Vector3 Size)
{
    // Layers determine what touches a collider: shots, other vehicles and obstacles, or only the volumes that look for it.
    public const string TargetLayer = "Vehicle", ClashLayer = "TankClashCollider", DetectionLayer = "Ignore Raycast";

    private const float RearArmourFraction = 0.35f; // the part of a hull's length that has thin armour

    public static HitBox operator *(HitBox box, float scale) => new(box.Centre * scale, box.Size * scale);

    public static HitBox FromBounds(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    public HitBox Mirror() => this with { Centre = Centre * new Vector3(-1, 1, 1) };

    /// <param name="parent">The node that will contain the new one. If it is null, the vehicle will.</param>
    public Node CreateCollider(string name, string layer, Node? parent = null) =>
        new(name, position: Centre - (parent?.LocalPosition ?? default), layer: Layers.GetNumber(layer))
        {
            new Collider { Shape = ColliderShape.Box(Size.X, Size.Y, Size.Z) },
        };

    /// <summary>Creates the colliders of a hull: front, thinly armoured rear, and flammable engine.</summary>
    public Node CreateHull(string name, HitBox engine)
    {
        var rearSize = Size with { Z = Size.Z * RearArmourFraction };
        var front = new HitBox(Centre + new Vector3(0, 0, rearSize.Z / 2), Size with { Z = Size.Z - rearSize.Z });
        var frontNode = front.CreateCollider(name, TargetLayer);
        frontNode.Add(new HitBox(new(0, 0, -Size.Z / 2), rearSize).CreateCollider("Back_0.4x", TargetLayer));
        frontNode.Add(engine.CreateCollider("EngineCollider", TargetLayer, parent: frontNode));
        return frontNode;
    }
}
