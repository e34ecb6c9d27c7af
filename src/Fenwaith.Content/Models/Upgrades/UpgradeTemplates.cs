/*
 * Serves upgrade models by path. Both entry points resolve the path with FindPart and take the
 * mesh from a cache, so preparing a path in advance spares the later request the work of building
 * it. BuildUpgrade then wraps the mesh in a node of its own and, for kinds that have them,
 * attaches the vehicle's values before and after the stage.
 */
namespace Fenwaith.Content;

/// <summary>Builds the parts of vehicles that players can upgrade, as shown on a turntable.</summary>
public static class UpgradeTemplates
{
    /// <summary>
    /// The key holds the design and not the vehicle, so vehicles with equal designs share a mesh.
    /// Anything else that changes the shape would have to join the key.
    /// </summary>
    private static readonly LazyCache<(UpgradeKind, VehicleDesign, int), Mesh> _meshes = new();

    [Preparation(UpgradePart.PathPrefix)]
    internal static void PrepareUpgrade(string path)
    {
        // The mesh is discarded here, because the call only has to fill the cache. Unknown paths
        // are ignored.
        if (FindPart(path) is { } found) GetMesh(found.Part, found.Vehicle);
    }

    [Resource(UpgradePart.PathPrefix)]
    internal static Node? BuildUpgrade(string path)
    {
        if (FindPart(path) is not { } found) return null;
        var (part, vehicle) = found;
        var material = new Material(MaterialKind.Solid, VehiclePaints.FriendColor);
        // The node, model and material are new for each request, but the mesh is shared with other
        // requests and mustn't be changed through one of them.
        var upgradeNode = new Node("Upgrade") { new Model { Mesh = GetMesh(part, vehicle), CastsShadow = true, Materials = { material } } };
        if (CreateValueRanges(part, vehicle) is { } ranges) upgradeNode.Add(ranges);
        return upgradeNode;
    }

    private static (UpgradePart Part, Tank Vehicle)? FindPart(string path)
    {
        // A path yields null if it can't be parsed, names a kind without a builder or, below,
        // refers to an unknown tank.
        if (UpgradePart.Parse(path) is not { } part || !UpgradeBuilder.Kinds.Contains(part.Kind)) return null;
        return Tanks.All.FirstOrDefault(tank => tank.Id == part.TankId) is { } vehicle ? (part, vehicle) : null;
    }

    private static Mesh GetMesh(UpgradePart part, Tank vehicle)
    {
        var design = VehicleTemplates.GetDesign(vehicle);
        return _meshes.Get((part.Kind, design, part.Stage), () => UpgradeBuilder.BuildUpgrade(part.Kind, design, part.Stage));
    }

    /// <summary>Creates a component with the vehicle's values before ("Min") and after ("Max") the upgrade stage.</summary>
    private static Component? CreateValueRanges(UpgradePart part, Tank vehicle)
    {
        switch (part.Kind)
        {
            case UpgradeKind.Shield:
                var durability = GetRange(static values => values.HitPoints);
                var absorption = GetRange(static values => values.Armour);
                var ricochet = GetRange(static values => values.RicochetChance);
                return new ArmorUpgrade
                {
                    MinDurability = durability.Before, MaxDurability = durability.After,
                    MinHitAbsorption = absorption.Before, MaxHitAbsorption = absorption.After,
                    MinRicochet = ricochet.Before, MaxRicochet = ricochet.After,
                };
            case UpgradeKind.Engine:
                var speed = GetRange(static values => values.engineSpeed);
                var flammability = GetRange(static values => values.FireChance);
                // "Min" and "Max" mean before and after, not smaller and larger. For a value that
                // falls with upgrades, such as a turning time may, Min is the larger one.
                var rotation = GetRange(static values => values.TurretTurnSeconds);
                return new EngineUpgrade
                {
                    MinSpeed = speed.Before, MaxSpeed = speed.After,
                    MinFlammability = flammability.Before, MaxFlammability = flammability.After,
                    MinCannonTurretRotation = rotation.Before, MaxCannonTurretRotation = rotation.After,
                };
            case UpgradeKind.Range:
                var range = GetRange(static values => values.UnboostedViewRange);
                var zoom = GetRange(static values => values.Zoom);
                return new RangeUpgrade { MinRange = range.Before, MaxRange = range.After, MinZoom = zoom.Before, MaxZoom = zoom.After };
            default:
                // Missiles end up here: they have a model but no value ranges, so their node gets
                // no component.
                return null;
        }

        (int Before, int After) GetRange(Func<TankSettings, int> getValue)
        {
            var (startValue, finalValue) = (getValue(vehicle.StartSettings), getValue(vehicle.MaxSettings));
            // Stage 1 starts from the vehicle's unimproved value, because no stage comes before
            // it, and the last stage ends at the final value.
            return (GetValueAfter(part.Stage - 1), GetValueAfter(part.Stage));

            // Values move in equal steps per stage. With four stages and values from 100 to 200,
            // stage 2 leads from 125 to 150. Without the cast to float, the integer division would
            // give 0 for all but the last stage.
            int GetValueAfter(int stageCount) => MathUtils.Lerp(startValue, finalValue, (float)stageCount / UpgradableItem.StageCount);
        }
    }
}
