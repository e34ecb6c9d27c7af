namespace Fenwaith.Game;

/// <summary>The offline battle of the tutorial, in which the player destroys stationary drones.</summary>
public sealed class TutorialBattle(GameManager battle, VehicleController ownVehicle, Pathfinder? pathfinder, Vector3 start)
{
    /// <summary>Frames until the parts of a new vehicle have been created.</summary>
    public const int VehicleSetupFrames = 2;

    private const int MaxReloadSeconds = 3; // of rockets, so that players who fire before they have locked on can soon try again
    private const float MaxStationarySpeed = 2;

    public GameManager Battle => battle;
    public VehicleController OwnVehicle => ownVehicle;
    internal TargetPlacement Targets { get; } = new(battle, ownVehicle, pathfinder, lastResort: start);
    public int OwnShots => GameStats.Instance.GetMyPlayerStats().Shots;
    public bool IsPlayerMoving => ownVehicle.CurrentSpeed > MaxStationarySpeed;

    public static VehicleController SpawnVehicle(int tankId, Vector3 position, Quaternion rotation, bool isMine)
    {
        var template = Library.Find<Template>(Tanks.Get(tankId).TemplatePath)!;
        var vehicle = template.Instantiate(position, rotation).Get<VehicleController>()!;
        if (isMine) vehicle.Owner.Control = VehicleControl.Player;
        vehicle.Owner.IsTeamA = isMine;
        return vehicle;
    }

    public void ShortenReloadTime()
    {
        ownVehicle.Stats.RocketReloadSeconds = Math.Min(ownVehicle.Stats.RocketReloadSeconds, MaxReloadSeconds);
        ownVehicle.Weapons.ApplyStats();
    }

    /// <summary>Refills the rockets once they are used up, because some missions need them.</summary>
    public void RefillRockets()
    {
        if (ownVehicle.Weapons.RocketLauncher is { Capacity: 0 }) ownVehicle.Weapons.ApplyStats();
    }

    public IEnumerator<Wait> SpawnDrone(Vector3 position, int hitPoints, Action<VehicleController> onSpawned)
    {
        var drone = SpawnVehicle(Tanks.StarterId, position, Targets.GetSidewaysRotation(position), isMine: false);
        yield return Wait.ForFrames(VehicleSetupFrames);
        drone.NickName = UiText.Target;
        VehicleLoadout.FromProfile(UserSettings.Instance, drone.TankId, hasChosenWeapons: false).Equip(drone, isBot: false);
        battle.OnTankJoinedTheGame(drone);
        drone.Health.Refill(hitPoints);
        onSpawned(drone);
    }

    public void Destroy(VehicleController drone) => battle.Damage.Hit(drone.Node, drone.Health.Current, ownVehicle.Node);
}
