namespace Fenwaith.Game;

/// <summary>Finds positions in which an enemy can't see a vehicle.</summary>
internal sealed class HidingPlaces(Pathfinder pathfinder)
{
    private const int DirectionCount = 8;
    private const float StepMetres = 12, MaxMetres = 2 * StepMetres, VehicleHeight = 1.5f;

    /// <summary>Layers that can hide a vehicle: the terrain and the fixed objects on it.</summary>
    private static readonly int _coverLayerMask = 1 << GameLayers.Default | Layers.DrawnMeshesFlag;

    /// <summary>The nearest position around a point that the enemy can't see. Null if there is none.</summary>
    public Vector3? Find(Vector3 centre, VehicleController enemy)
    {
        if (Terrain.Active is not { } terrain) return null;
        var enemyEyePosition = enemy.Joints.TurretPosition;
        var firstDirection = Dice.NextInteger(0, DirectionCount);
        for (var distance = StepMetres; distance <= MaxMetres; distance += StepMetres)
            for (var i = 0; i < DirectionCount; i++)
            {
                var (sin, cos) = MathF.SinCos((firstDirection + i) * MathF.Tau / DirectionCount);
                var position = centre + new Vector3(sin, 0, cos) * distance;
                position.Y = terrain.HeightAt(position);
                if (pathfinder.IsFree(position) && IsHidden(position, enemyEyePosition)) return position;
            }
        return null;
    }

    private static bool IsHidden(Vector3 position, Vector3 enemyEyePosition)
    {
        var lineOfSight = position + new Vector3(0, VehicleHeight, 0) - enemyEyePosition;
        return Rays.Raycast(enemyEyePosition, Vector3.Normalize(lineOfSight), lineOfSight.Length(), _coverLayerMask, out _);
    }
}
