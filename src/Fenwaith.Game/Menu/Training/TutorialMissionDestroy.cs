namespace Fenwaith.Game;

/// <summary>A mission to destroy a drone as the text describes. If the player does it in another way, a new drone appears.</summary>
public sealed partial class TutorialMissionDestroy : TutorialMission
{
    private const float RespawnSeconds = 1.5f;
    private const float MaxStopWaitSeconds = 5; // before the drone appears, because some players never stop

    private TutorialDrone? _drone; // null while the next drone hasn't appeared yet

    /// <summary>Distance from the player at which the drone first appears, in metres.</summary>
    public required float TargetDistance { get; init; }
    public required int HitPoints { get; init; }

    /// <summary>Whether the drone is invulnerable until the player has done what the mission teaches.</summary>
    public bool RequiresPractice { get; init; }

    public required Node Marker { get; init; }

    public override void OnCreated() => Marker.IsOn = false;

    public override void Start(TutorialBattle battle)
    {
        base.Start(battle);
        // Already chooses a position for the drone, so that the screen immediately shows its direction.
        Node.Position = battle.Targets.FindPosition(TargetDistance);
        Begin(SpawnDrone(battle, TargetDistance));
    }

    private IEnumerator<Wait> SpawnDrone(TutorialBattle battle, float distance)
    {
        var deadline = Clock.Now + MaxStopWaitSeconds;
        while (battle.IsPlayerMoving && Clock.Now < deadline) yield return Wait.ForFrames(1);
        Node.Position = battle.Targets.FindPosition(distance);
        Marker.IsOn = true;
        Begin(battle.SpawnDrone(Node.Position, HitPoints, vehicle => _drone = new(vehicle, battle, marker: Node, distance)));
    }

    public override void Update(TutorialBattle battle)
    {
        base.Update(battle);
        if (_drone is not { } drone) return;
        if (RequiresPractice && HasPractised) drone.AwaitRockets();
        else if (RequiresPractice) drone.Protect();
        var areRocketsLockedOn = RequiresPractice && !HasPractised && battle.OwnVehicle.RocketLocking is { State: LockState.locked };
        if (!drone.IsDestroyed) drone.KeepInReach(areRocketsLockedOn);
        if (!drone.IsDestroyed) return;
        _drone = null;
        Marker.IsOn = false;
        if (HasPractised) End();
        else RunAfter(RespawnSeconds, () => Begin(SpawnDrone(battle, drone.Distance)));
    }
}
