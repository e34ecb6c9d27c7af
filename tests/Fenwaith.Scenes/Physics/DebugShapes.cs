using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Creates simple models for objects that have none of their own, such as colliders, trigger volumes and rays.</summary>
internal static class DebugShapes
{
    /// <summary>Creates a solid box, or only its edges.</summary>
    public static Node CreateBox(Vector3 size, Color color, bool isOutline = false, Vector3 position = default)
    {
        var mesh = new MeshBuilder().UsePaint(color);
        if (!isOutline)
        {
            mesh.AddBox(position, size, bevel: 0.06f);
            return CreateModelNode("Box", mesh, color);
        }
        var halfSize = size / 2;
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = ((i & 1) * 2 - 1, (i >> 1) * 2 - 1);
            mesh.AddBox(position + new Vector3(0, a * halfSize.Y, b * halfSize.Z), new(size.X, 0.05f, 0.05f));
            mesh.AddBox(position + new Vector3(a * halfSize.X, 0, b * halfSize.Z), new(0.05f, size.Y, 0.05f));
            mesh.AddBox(position + new Vector3(a * halfSize.X, b * halfSize.Y, 0), new(0.05f, 0.05f, size.Z));
        }
        return CreateModelNode("Outline", mesh, color);
    }

    public static Node CreateWheel(float radius, float width, Color color)
    {
        var mesh = new MeshBuilder().UsePaint(VehiclePaints.Rubber);
        mesh.AddLathe(new(-width / 2, 0, 0), Vector3.UnitX, 12, new Ring(0, radius), new(width, radius), new(width, radius * 0.6f));
        mesh.UsePaint(color).AddBox(new(width / 2, 0, 0), new(0.04f, radius, 0.14f));
        return CreateModelNode("Tyre", mesh, color);
    }

    /// <summary>Creates a line of one metre along the node's forward axis. Scale the node to set the length of the line.</summary>
    public static Node CreateRay(Color color)
    {
        var mesh = new MeshBuilder().UseGlow(color);
        mesh.AddLathe(default, Vector3.UnitZ, 4, new Ring(0, 0.035f), new Ring(1, 0.035f));
        return CreateModelNode("Ray", mesh, color);
    }

    private static Node CreateModelNode(string name, MeshBuilder mesh, Color color) => new(name)
    {
        new Model { Mesh = mesh.ToMesh(), CastsShadow = true, Materials = { new Material(MaterialKind.Solid, color) } },
    };
}

/// <summary>Moves a tyre up and down with its wheel's suspension, and rotates it with the wheel.</summary>
internal sealed class TyreAnimator : Component
{
    public required Wheel Wheel { get; init; }
    public required Node Tyre { get; init; }
    private float _rotationDegrees;

    public override void OnFrame()
    {
        _rotationDegrees += Wheel.Rpm * 6 * Clock.Delta;
        Tyre.LocalAngles = new(_rotationDegrees, 0, 0);
        var restingPosition = Wheel.Centre - new Vector3(0, Wheel.SuspensionLength, 0);
        Tyre.LocalPosition = Wheel.IsOnGround(out var groundPoint)
            ? new(0, Node.ToLocal(groundPoint).Y + Wheel.Radius, 0)
            : restingPosition;
    }
}

/// <summary>Lights up while something is inside its trigger volume.</summary>
internal sealed class VolumeIndicator : Component
{
    public required Node IdleOutline { get; init; }
    public required Node ActiveOutline { get; init; }
    private int _objectCount;

    public override void OnCreated() => UpdateOutlines();
    public override void OnVolumeEntered(Collider other) => ChangeObjectCount(1);
    public override void OnVolumeLeft(Collider other) => ChangeObjectCount(-1);

    private void ChangeObjectCount(int change)
    {
        _objectCount += change;
        UpdateOutlines();
    }

    private void UpdateOutlines() => (IdleOutline.IsOn, ActiveOutline.IsOn) = (_objectCount == 0, _objectCount > 0);
}

/// <summary>A rotating ray that ends where it hits something.</summary>
internal sealed class SweepingRay : Component
{
    private const float MaxRayLength = 40;

    public required Node RayLine { get; init; }
    public required Node HitMarker { get; init; }

    public override void OnFrame()
    {
        Node.LocalAngles = new(3, (float)(Clock.Now * 40 % 360), 0);
        var isHit = Rays.Raycast(Node.Position, Node.Forward, MaxRayLength, Layers.DefaultMask, out var hit);
        RayLine.LocalScale = new(1, 1, isHit ? hit.Distance : MaxRayLength);
        HitMarker.IsOn = isHit;
        if (isHit) HitMarker.Position = hit.Point;
    }
}
