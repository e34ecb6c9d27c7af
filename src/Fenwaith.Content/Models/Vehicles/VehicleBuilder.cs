using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Builds all vehicles from shared parts. Measures are in metres for a vehicle of scale 1 (about tier 8); the finished vehicle is scaled as
/// a whole.
/// </summary>
public sealed partial class VehicleBuilder
{
    /// <summary>Number of road wheels on each side of a tracked vehicle.</summary>
    public const int RoadWheels = 5;

    /// <summary>Number of copies of a track's links, one for each step of the track's animation. Only one is visible at a time.</summary>
    public const int LinkPositions = 3;

    internal const int Turret = 1, Gun = 2;
    private const int Body = 0;

    private readonly MeshBuilder _mesh = new();
    private readonly VehicleDesign _design;
    private readonly Paints _paints;
    private readonly List<JointPlan> _joints = [new("Body", -1, default), new("Turret", Body, default), new("Gun", Turret, default)];
    private (Vector3 Centre, Vector3 Size) _engineBox;

    /// <summary>
    /// Whether this is the coarse level of detail. It is built in the same steps, but with fewer sides and without small parts.
    /// </summary>
    private readonly bool _isFar;

    /// <summary>Number of stripes in the accent colour: one to three, more for higher tiers.</summary>
    private int Stripes => 1 + _design.Tier / 4;

    private VehicleBuilder(VehicleDesign design, bool isFar, Paints? paints = null)
    {
        _design = design;
        _paints = paints ?? Paints.Of(design);
        _isFar = isFar;
        _mesh.HasBevels = !isFar;
    }

    /// <summary>Builds the shape of a design, in both levels of detail.</summary>
    public static VehicleShape Make(VehicleDesign design)
    {
        var near = new VehicleBuilder(design, isFar: false);
        var mesh = near.Finish();
        var farMesh = new VehicleBuilder(design, isFar: true).Finish();
        var scale = design.Scale;
        return new(mesh, farMesh, [.. near._joints.Select(joint => joint with { Pivot = joint.Pivot * scale })])
        {
            Armament = near.Armament,
            IsElite = design.IsElite,
            Engine = (near._engineBox.Centre * scale, near._engineBox.Size * scale),
            Mount = near._mount * scale,
            MountPosition = near._mountPosition * scale,
            TubeJoint = near._tubeJoint,
            Tubes = [.. near._tubes.Select(tube => tube * scale)],
        };
    }

    private Mesh Finish()
    {
        Action build = _design.Kind switch
        {
            VehicleKind.Tracked => Tracked,
            VehicleKind.Wheeled => Wheeled,
            VehicleKind.Walking => Walking,
            VehicleKind.Riding => Riding,
            VehicleKind.Rolling => Rolling,
            _ => Flying,
        };
        _mesh.HasUndersides = _design.Kind != VehicleKind.Tracked; // players hardly see tanks from below, but look up at all other vehicles
        build();
        if (!_isFar) AddLuggage();
        AmbientOcclusion.Bake(_mesh.Vertices, reach: 1.5f, hasGround: _design.Kind != VehicleKind.Flying);
        var corners = CollectionsMarshal.AsSpan(_mesh.Vertices);
        foreach (ref var corner in corners) corner.Position = (corner.Position - _joints[corner.Joint].Pivot) * _design.Scale;
        return _mesh.ToMesh();
    }

    /// <summary>Adds a moving part. Parts with the same name are numbered, beginning on the right side.</summary>
    private byte AddJoint(string name, int parent, Vector3 pivot)
    {
        var number = 1 + _joints.Count(joint => joint.IsNamed(name));
        _joints.Add(new($"{name}{number}", parent, Vector3.Transform(pivot, _mesh.Transform)));
        return (byte)(_joints.Count - 1);
    }

    private void SetPivot(int joint, Vector3 pivot) => _joints[joint] = _joints[joint] with { Pivot = pivot };

    private int Sides(int near) => _isFar ? Math.Max(5, near / 2) : near;
    private void Main() => UsePaint(_paints.Main);
    private void Second() => UsePaint(_paints.Second);

    private void UsePaint(Color color)
    {
        _mesh.Use(color);
        if (_paints.Trim is { } trim) _mesh.Edge = trim;
    }
}

/// <summary>A moving part, which turns about its pivot and follows its parent. Pivots are in the vehicle's space.</summary>
public readonly record struct JointPlan(string Name, int Parent, Vector3 Pivot)
{
    /// <summary>Whether the part has this name, followed by a number.</summary>
    public bool IsNamed(string name) => Name.StartsWith(name, StringComparison.Ordinal);
}
