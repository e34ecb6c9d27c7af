using Fenwaith.Content;

namespace Fenwaith.Tests;

/// <summary>Creates simple models for objects that have none of their own, such as colliders, trigger volumes and rays.</summary>
internal static class DebugShapes
{
    /// <summary>Creates a solid box, or only its edges.</summary>
    public static Node Box(Vector3 size, Color color, bool isOutline = false, Vector3 at = default)
    {
        var mesh = new MeshBuilder().Use(color);
        if (!isOutline)
        {
            mesh.Box(at, size, bevel: 0.06f);
            return Shown("Box", mesh, color);
        }
        var half = size / 2;
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = ((i & 1) * 2 - 1, (i >> 1) * 2 - 1);
            mesh.Box(at + new Vector3(0, a * half.Y, b * half.Z), new(size.X, 0.05f, 0.05f));
            mesh.Box(at + new Vector3(a * half.X, 0, b * half.Z), new(0.05f, size.Y, 0.05f));
            mesh.Box(at + new Vector3(a * half.X, b * half.Y, 0), new(0.05f, 0.05f, size.Z));
        }
        return Shown("Outline", mesh, color);
    }

    public static Node Wheel(float radius, float width, Color color)
    {
        var mesh = new MeshBuilder().Use(Paints.Rubber);
        mesh.Lathe(new(-width / 2, 0, 0), Vector3.UnitX, 12, new Vector2(0, radius), new(width, radius), new(width, radius * 0.6f));
        mesh.Use(color).Box(new(width / 2, 0, 0), new(0.04f, radius, 0.14f));
        return Shown("Tyre", mesh, color);
    }

    /// <summary>Creates a line of one metre along the node's forward axis. Scale the node to set the length of the line.</summary>
    public static Node Ray(Color color)
    {
        var mesh = new MeshBuilder().UseGlow(color);
        mesh.Lathe(default, Vector3.UnitZ, 4, new Vector2(0, 0.035f), new Vector2(1, 0.035f));
        return Shown("Ray", mesh, color);
    }

    private static Node Shown(string name, MeshBuilder mesh, Color color) => new(name)
    {
        new Model { Mesh = mesh.ToMesh(), CastsShadow = true, Materials = { new Material(MaterialKind.Solid, color) } },
    };
}

/// <summary>Moves a tyre up and down with its wheel's suspension, and rotates it with the wheel.</summary>
internal sealed class TyreAnimator : Component
{
    public required Wheel Wheel { get; init; }
    public required Node Tyre { get; init; }
    private float _turn;

    public override void Frame()
    {
        _turn += Wheel.Rpm * 6 * Clock.Delta;
        Tyre.LocalAngles = new(_turn, 0, 0);
        var rest = Wheel.Centre - new Vector3(0, Wheel.SuspensionLength, 0);
        Tyre.LocalPosition = Wheel.IsOnGround(out var point)
            ? new(0, Node.ToLocal(point).Y + Wheel.Radius, 0)
            : rest;
    }
}

/// <summary>Lights up while something is inside its trigger volume.</summary>
internal sealed class VolumeIndicator : Component
{
    public required Node Idle { get; init; }
    public required Node Busy { get; init; }
    private int _inside;

    public override void Created() => Show();
    public override void VolumeEntered(Collider other) => Count(1);
    public override void VolumeLeft(Collider other) => Count(-1);

    private void Count(int change)
    {
        _inside += change;
        Show();
    }

    private void Show() => (Idle.IsOn, Busy.IsOn) = (_inside == 0, _inside > 0);
}

/// <summary>A rotating ray that ends where it hits something.</summary>
internal sealed class SweepingRay : Component
{
    private const float Length = 40;

    public required Node Line { get; init; }
    public required Node Spot { get; init; }

    public override void Frame()
    {
        Node.LocalAngles = new(3, (float)(Clock.Now * 40 % 360), 0);
        var isHit = Rays.Raycast(Node.Position, Node.Forward, Length, Layers.Usual, out var hit);
        Line.LocalScale = new(1, 1, isHit ? hit.Distance : Length);
        Spot.IsOn = isHit;
        if (isHit) Spot.Position = hit.Point;
    }
}
