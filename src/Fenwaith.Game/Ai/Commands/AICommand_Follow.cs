namespace Fenwaith.Game;

/// <summary>Makes the bot follow a teammate until it is destroyed, or an enemy until it has been out of sight for too long.</summary>
public sealed partial class AICommand_Follow(VehicleController target) : AICommand
{
    private const float MinTeammateDistance = 5, MaxTeammateDistance = 22;
    private const float PathIntervalSeconds = 2;

    private double _lastSeenTime, _nextPathTime;

    public VehicleController Target => target;
    public bool IsTargetTooClose => Bot.DistanceTo(target) < MinTeammateDistance;

    public override void Update()
    {
        var isEnemy = Bot.IsEnemy(target);
        if (Bot.Vision.Target == target || !isEnemy) _lastSeenTime = Clock.Now;
        var isLost = Clock.Now > _lastSeenTime + Bot.Settings.visLostTimeout;
        if (isLost || target.IsGone || target.IsDestroyed)
        {
            Finish();
            return;
        }
        var (minDistance, maxDistance) = isEnemy
            ? (Bot.Settings.minDistanceToEnemy, Bot.Settings.maxDistanceToEnemy)
            : (MinTeammateDistance, MaxTeammateDistance);
        var isInPlace = Bot.DistanceTo(target) < maxDistance && !IsTargetTooClose;
        if (isInPlace || Clock.Now < _nextPathTime) return;
        _nextPathTime = Clock.Now + PathIntervalSeconds;
        Bot.Driver.DriveTo(GetPosAround(minDistance, maxDistance));
    }

    protected override void OnActivate() => _lastSeenTime = Clock.Now;

    public Vector3 GetPosAround(float minDistance, float maxDistance) =>
        Horizontal.ChoosePointAround(target.Node.Position, minDistance, maxDistance);
}
