/*
 * Lines up the tanks with ids below 10400, one per lane, and gives each lane a target at every
 * distance. Play creates vehicles and targets, waits, starts the battle and then hands groups of
 * five to FireGroup, which fires the cannons at each distance and then the rockets. The order of
 * _vehicles is the lane number, and vehicle positions, targets and group centres are all derived
 * from it. AimAt and the camera are set before each shot, with a pause for the guns to turn.
 */
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// All vehicles stand on a firing line. Five at a time, they fire their cannons at targets 50, 150 and 400 metres away, and then a salvo of
/// rockets.
/// </summary>
public sealed class ShootingRangeScene : GunneryScene
{
    private const int VehiclesPerGroup = 5;
    private const float LaneWidth = 7, FirstLaneX = 160;

    /// <summary>
    /// GetTargetPosition names 50 and 150 itself, so a change here needs one there too.
    /// </summary>
    private static readonly ImmutableArray<float> _distances = [50, 150, 400];

    private static readonly Color _white = 0xF3F1EC, _red = 0xD8543A;

    /// <summary>
    /// Built at first use and then shared by all targets.
    /// </summary>
    private static readonly Lazy<Mesh> _targetMesh = new(static () =>
    {
        var board = new MeshBuilder().UsePaint(_white);
        board.AddBox(default, new(2.6f, 2.6f, 0.15f), bevel: 0.05f);
        foreach (var (radius, color) in new[] { (1.1f, _red), (0.75f, _white), (0.4f, _red) })
        {
            // Each smaller ring lies a little further forward, at -0.08, -0.087 and -0.094, clear
            // of the board's front at -0.075, so that the faces don't flicker through each other.
            // They face -Z, towards the firing line.
            var discPosition = new Vector3(0, 0, -0.08f - (1.1f - radius) * 0.02f);
            board.UsePaint(color).AddDisc(discPosition, -Vector3.UnitZ, radius, 12);
        }
        return board.ToMesh();
    });

    private readonly List<VehicleController> _vehicles = [];

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForFrames(1);
        var models = from tank in Tanks.All
                     where tank.GetTankID() < 10400
                     orderby tank.IsAceTank, Tank.ResolveNation(tank.GetTankID()), tank.Tier
                     select tank;
        // The count before the vehicle is added is its lane, so the first stands at x 160 and the
        // second at 167.
        foreach (var model in models) _vehicles.Add(AddVehicle(model, FirstLaneX + _vehicles.Count * LaneWidth, FiringLineZ));
        foreach (var distance in _distances)
            for (var lane = 0; lane < _vehicles.Count; lane++) Scenes.Root.Add(CreateTarget(GetTargetPosition(lane, distance)));
        yield return Wait.ForSeconds(0.2);
        StartBattle(_vehicles);
        AimAt(_distances[0]);
        yield return Wait.ForSeconds(2);
        // The last group may be smaller than five, hence the Math.Min.
        for (var firstIndex = 0; firstIndex < _vehicles.Count; firstIndex += VehiclesPerGroup)
            foreach (var wait in FireGroup(firstIndex, Math.Min(VehiclesPerGroup, _vehicles.Count - firstIndex))) yield return wait;
    }

    private IEnumerable<Wait> FireGroup(int firstIndex, int count)
    {
        var (group, name) = (_vehicles.GetRange(firstIndex, count), $"{firstIndex / VehiclesPerGroup + 1}");
        // The middle of the group: for five vehicles from index 5, 160 + 7 * 7 = 209. Dividing by
        // 2f keeps the half lane of an even count.
        var centre = new Vector3(FirstLaneX + (firstIndex + (count - 1) / 2f) * LaneWidth, GroundHeight, FiringLineZ);
        foreach (var distance in _distances)
        {
            AimAt(distance);
            // The nearest distance is used to show the muzzles from the front, the others to show
            // the targets.
            if (distance == _distances[0]) ShowVehicles(centre);
            else ShowTargets(centre);
            yield return Wait.ForSeconds(0.6);
            foreach (var vehicle in group) vehicle.Weapons.FireGuns();
            yield return Wait.ForSeconds(0.04);
            yield return TakeScreenshot($"{name}-{distance:000}-a");
            // Waits longer for farther targets: about 0.36 seconds at 50 m and 1.45 at 400 m.
            yield return Wait.ForSeconds(distance / 320 + 0.2);
            yield return TakeScreenshot($"{name}-{distance:000}-b");
            foreach (var vehicle in group) vehicle.Weapons.StopFire();
        }
        ShowVehicles(centre);
        yield return Wait.ForSeconds(0.5);
        // Each vehicle fires at the 150 m target of its own lane, which is firstIndex + i, as i
        // counts within the group.
        for (var i = 0; i < count; i++) group[i].Weapons.FireRocketsOrGunsAt(GetTargetPosition(firstIndex + i, _distances[1]), isSalvo: true);
        yield return Wait.ForSeconds(0.06);
        yield return TakeScreenshot($"{name}-rockets-a");
        ShowTargets(centre);
        yield return Wait.ForSeconds(0.6);
        yield return TakeScreenshot($"{name}-rockets-b");
    }

    /// <summary>
    /// Looks back at the vehicles from 25 m in front of the firing line, while ShowTargets looks
    /// downrange from 21 m behind it.
    /// </summary>
    private void ShowVehicles(Vector3 centre) => PlaceCamera(centre + new Vector3(-5, 6, 25), centre + new Vector3(0, 1.2f, 0));
    private void ShowTargets(Vector3 centre) => PlaceCamera(centre + new Vector3(-3, 9, -21), centre + new Vector3(0, 0, 45));

    /// <summary>Aims the guns of all vehicles at the targets at this distance.</summary>
    private void AimAt(float distance)
    {
        for (var lane = 0; lane < _vehicles.Count; lane++) _vehicles[lane].Aiming.Bot.Target = GetTargetPosition(lane, distance);
    }

    /// <summary>
    /// Returns the position of a target. Nearer targets stand beside the line of fire, so that they don't cover those behind them.
    /// </summary>
    private static Vector3 GetTargetPosition(int lane, float distance)
    {
        // The boards are 2.6 m wide. In lane 0 the near one ends at x 159.1 and the middle one
        // begins at 160.9, which leaves a gap around x 160 to the farthest.
        var sideOffset = distance switch { 50 => -2.2f, 150 => 2.2f, _ => 0 };
        return new(FirstLaneX + lane * LaneWidth + sideOffset, GroundHeight + 1.6f, FiringLineZ + distance);
    }

    /// <summary>
    /// The collider has the same size as the board in the mesh, so the two have to be changed
    /// together.
    /// </summary>
    private static Node CreateTarget(Vector3 position) => new("Target", position: position)
    {
        new Model { Mesh = _targetMesh.Value, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Color.White) } },
        new Collider { Shape = ColliderShape.Box(2.6f, 2.6f, 0.15f) },
    };
}
