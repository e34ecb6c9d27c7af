namespace Fenwaith.Game;

/// <summary>
/// Makes the bot follow a vehicle: a teammate until it is destroyed, an enemy until it has been out of sight for too long.
/// </summary>
public sealed class AICommand_Follow(VehicleController target) : AICommand
{
    /// <summary>Minimum distance that the bot keeps from a teammate, in metres.</summary>
    private const float _minDistance = 5;

    /// <summary>Distance beyond which the bot drives closer to a teammate again, in metres.</summary>
    private const float FarFromFriend = 22;
    private const float SecondsBetweenPaths = 2;

    private double _seenAt, _nextPathAt;

    public VehicleController Target => target;
    public bool TargetTooClose => Bot.DistanceTo(target) < _minDistance;

    public override void Update()
    {
        var isEnemy = Bot.IsEnemy(target);
        if (Bot.VisibleTank == target || !isEnemy) _seenAt = Clock.Now;
        if (target is not { IsGone: false, IsDestroyed: false } || Clock.Now > _seenAt + Bot.settings.visLostTimeout)
        {
            Finish();
            return;
        }
        var (least, most) = isEnemy
            ? (Bot.settings.minDistanceToEnemy, Bot.settings.maxDistanceToEnemy)
            : (_minDistance, FarFromFriend);
        if (Clock.Now < _nextPathAt || (Bot.DistanceTo(target) < most && !TargetTooClose)) return;
        _nextPathAt = Clock.Now + SecondsBetweenPaths;
        Bot.DriveTo(GetPosAround(least, most));
    }

    protected override void OnActivate() => _seenAt = Clock.Now;

    public Vector3 GetPosAround(float minDistance, float maxDistance) =>
        AIManager.GenerateRandomPositionAround(target.Node.Position, minDistance, maxDistance);
}
