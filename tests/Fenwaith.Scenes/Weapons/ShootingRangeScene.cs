using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// All vehicles stand on a firing line. Five at a time, they fire their cannons at targets 50, 150 and 400 metres away, and then a salvo of
/// rockets.
/// </summary>
public sealed class ShootingRangeScene : GunneryScene
{
    private const int Together = 5;
    private const float LaneWidth = 7, FirstLane = 160;

    private static readonly ImmutableArray<float> _distances = [50, 150, 400];

    private static readonly Color _white = 0xF3F1EC, _red = 0xD8543A;

    private static readonly Lazy<Mesh> _board = new(static () =>
    {
        var board = new MeshBuilder().Use(_white);
        board.Box(default, new(2.6f, 2.6f, 0.15f), bevel: 0.05f);
        foreach (var (radius, color) in new[] { (1.1f, _red), (0.75f, _white), (0.4f, _red) })
        {
            var inFront = new Vector3(0, 0, -0.08f - (1.1f - radius) * 0.02f);
            board.Use(color).Dot(inFront, -Vector3.UnitZ, radius, 12);
        }
        return board.ToMesh();
    });

    private readonly List<VehicleController> _line = [];

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.Frames(1);
        var models = from tank in Tanks.All
                     where tank.GetTankID() < 10400
                     orderby tank.IsAceTank, Tank.ResolveNation(tank.GetTankID()), tank.Tier
                     select tank;
        foreach (var model in models) _line.Add(AddVehicle(model, FirstLane + _line.Count * LaneWidth, FiringLine));
        foreach (var distance in _distances)
            for (var lane = 0; lane < _line.Count; lane++) Scenes.Root.Add(Target(TargetOf(lane, distance)));
        yield return Wait.Seconds(0.2);
        Begin(_line);
        Aim(_distances[0]);
        yield return Wait.Seconds(2);
        for (var first = 0; first < _line.Count; first += Together)
            foreach (var wait in Show(first, Math.Min(Together, _line.Count - first))) yield return wait;
    }

    private IEnumerable<Wait> Show(int first, int count)
    {
        var (group, name) = (_line.GetRange(first, count), $"{first / Together + 1}");
        var middle = new Vector3(FirstLane + (first + (count - 1) / 2f) * LaneWidth, Ground, FiringLine);
        foreach (var distance in _distances)
        {
            Aim(distance);
            if (distance == _distances[0]) ShowVehicles(middle);
            else LookAhead(middle);
            yield return Wait.Seconds(0.6);
            foreach (var vehicle in group) vehicle.Fire();
            yield return Wait.Seconds(0.04);
            yield return Photograph($"{name}-{distance:000}-a");
            yield return Wait.Seconds(distance / 320 + 0.2);
            yield return Photograph($"{name}-{distance:000}-b");
            foreach (var vehicle in group) vehicle.StopFire();
        }
        ShowVehicles(middle);
        yield return Wait.Seconds(0.5);
        for (var i = 0; i < count; i++) group[i].AiFire(TargetOf(first + i, _distances[1]));
        yield return Wait.Seconds(0.06);
        yield return Photograph($"{name}-rockets-a");
        LookAhead(middle);
        yield return Wait.Seconds(0.6);
        yield return Photograph($"{name}-rockets-b");
    }

    private void ShowVehicles(Vector3 middle) => Look(middle + new Vector3(-5, 6, 25), middle + new Vector3(0, 1.2f, 0));
    private void LookAhead(Vector3 middle) => Look(middle + new Vector3(-3, 9, -21), middle + new Vector3(0, 0, 45));

    /// <summary>Aims the guns of all vehicles at the targets at this distance.</summary>
    private void Aim(float distance)
    {
        for (var lane = 0; lane < _line.Count; lane++) _line[lane].ExternalTargetPoint = TargetOf(lane, distance);
    }

    /// <summary>
    /// Returns the position of a target. Nearer targets stand beside the line of fire, so that they don't cover those behind them.
    /// </summary>
    private static Vector3 TargetOf(int lane, float distance)
    {
        var aside = distance switch { 50 => -2.2f, 150 => 2.2f, _ => 0 };
        return new(FirstLane + lane * LaneWidth + aside, Ground + 1.6f, FiringLine + distance);
    }

    private static Node Target(Vector3 at) => new("Target", at: at)
    {
        new Model { Mesh = _board.Value, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Color.White) } },
        new Collider { Shape = ColliderShape.Box(2.6f, 2.6f, 0.15f) },
    };
}
