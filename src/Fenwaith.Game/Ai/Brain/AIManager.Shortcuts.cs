namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class AIManager
{
    public BotLeague League { get => Handicap.League; set => Handicap.League = value; }
    public Vector3 ResolveRandomCheckPointPosition(AIController bot) => _destinations.FindCheckpoint(bot);
    public Vector3 FindNewTargetPos(AIController bot) => _destinations.FindEnemyPosition(bot);
    public static bool IsAnyLiveTankNearby(AIController bot) => bot.NearbyVehicles.Count > 0;

    /// <summary>Switches the bot's goal: a guard starts to attack, and any other bot becomes a guard.</summary>
    public static void AssignNewGoal(AIController bot) => bot.Pursuit.SetGoal(bot.Pursuit.Goal is AIGoal_Guard ? new AIGoal_Attack() : new AIGoal_Guard());

    public static Vector2 ToVector2(Vector3 point) => Horizontal.Get(point);
    public static Vector3 GenerateRandomPositionAround(Vector3 centrePosition, float minDistance, float maxDistance) =>
        Horizontal.ChoosePointAround(centrePosition, minDistance, maxDistance);
    public static bool PointInTank(Vector2 point, VehicleController vehicle, Vector2 extent) =>
        VehicleOutline.Contains(point, vehicle, extent);
    public static bool LineLineIntersection(Vector2 start, Vector2 end, Vector2 otherStart, Vector2 otherEnd, out float hitDistance) =>
        VehicleOutline.DoLinesCross(start, end, otherStart, otherEnd, out hitDistance);
    public static bool LineTankIntersection(Vector2 start, Vector2 end, VehicleController vehicle, Vector2 extent, out Vector2 hitPoint) =>
        VehicleOutline.Blocks(start, end, vehicle, extent, out hitPoint);
}
