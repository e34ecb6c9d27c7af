namespace Fenwaith.Game;

/// <summary>Chooses where the tutorial's targets appear: on free ground, where the player can see and hit them.</summary>
/// <param name="lastResort">Where a target appears if the search finds no suitable position.</param>
internal sealed class TargetPlacement(
    GameManager battle, VehicleController ownVehicle, Pathfinder? pathfinder, Vector3 lastResort)
{
    private const int SearchStepDegrees = 10;

    private const float MinSearchDistance = 20;
    private const float MaxHeightDifference = 6;

    /// <summary>Minimum distance of other vehicles from the player's line of sight to a target, in metres.</summary>
    private const float MinObstacleDistance = 7;

    /// <summary>Fraction of the line of sight, from the player, beside which other vehicles don't matter.</summary>
    private const float IgnoredSightFraction = 0.2f;

    private static readonly ImmutableArray<float> _distanceFractions = [1, 0.8f, 0.6f]; // farthest first

    public TargetSight Sight { get; } = new(ownVehicle);

    /// <summary>Finds a free position where the player can see and hit a target, straight ahead if possible.</summary>
    /// <param name="distance">Preferred distance in metres. If nothing suits there, tries shorter ones.</param>
    public Vector3 FindPosition(float distance)
    {
        for (; distance > MinSearchDistance; distance /= 2)
        {
            var position = Search(distance, TargetSight.VisibleWidth) ?? Search(distance, TargetSight.MinVisibleWidth);
            if (position != null) return position.Value;
        }
        return DropToGround(lastResort); // for example if the player is among rocks at the edge of the map
    }

    private Vector3? Search(float distance, float visibleWidth)
    {
        var view = (battle.View.Camera?.Node ?? ownVehicle.Node).Forward;
        var heading = MathF.Atan2(view.X, view.Z);
        foreach (var (angle, distanceFraction) in GetSearchOrder())
        {
            var position = GetPosition(heading + angle, distanceFraction * distance);
            if (IsSuitable(position, visibleWidth)) return position;
        }
        return null;
    }

    /// <summary>Returns the places to try: first in front of the player, then farther to both sides.</summary>
    private static IEnumerable<(float Angle, float DistanceFraction)> GetSearchOrder()
    {
        for (var degrees = 0; degrees <= 180; degrees += SearchStepDegrees)
        {
            var angle = float.DegreesToRadians(degrees);
            foreach (var distanceFraction in _distanceFractions)
            {
                yield return (angle, distanceFraction);
                yield return (-angle, distanceFraction);
            }
        }
    }

    private Vector3 GetPosition(float heading, float distance)
    {
        var (sin, cos) = MathF.SinCos(heading);
        return DropToGround(ownVehicle.Node.Position + distance * new Vector3(sin, 0, cos));
    }

    private bool IsSuitable(Vector3 position, float visibleWidth) =>
        (pathfinder == null || pathfinder.IsFree(position))
        && IsAtPlayerHeight(position)
        && IsClearOfVehicles(position)
        && Sight.CanSeeAndHit(position, visibleWidth)
        && TargetSight.CanRocketsReach(position);

    private bool IsAtPlayerHeight(Vector3 position) =>
        MathF.Abs(position.Y - DropToGround(ownVehicle.Node.Position).Y) <= MaxHeightDifference;

    private bool IsClearOfVehicles(Vector3 position)
    {
        var sightStart = Vector3.Lerp(ownVehicle.Node.Position, position, IgnoredSightFraction);
        return battle.Vehicles.All.All(vehicle =>
            vehicle == ownVehicle || GetDistanceFromLine(vehicle.Node.Position, sightStart, position) > MinObstacleDistance);
    }

    /// <summary>Turns a target's side to the player, which is easier to hit, and aligns it with the ground.</summary>
    public Quaternion GetSidewaysRotation(Vector3 position)
    {
        var slopeRotation = Rotations.FromTo(Vector3.UnitY, Terrain.Active?.NormalAt(position) ?? Vector3.UnitY);
        var sideways = Vector3.Cross(Vector3.UnitY, ownVehicle.Node.Position - position);
        return slopeRotation * Rotations.LookAlong(sideways, Vector3.UnitY);
    }

    private static float GetDistanceFromLine(Vector3 point, Vector3 lineStart, Vector3 lineEnd)
    {
        var line = new PathSegment(Horizontal.Get(lineStart), Horizontal.Get(lineEnd));
        return Vector2.Distance(Horizontal.Get(point), line.GetClosestPoint(Horizontal.Get(point)));
    }

    public static Vector3 DropToGround(Vector3 position) =>
        position with { Y = Terrain.Active?.HeightAt(position) ?? position.Y };
}
