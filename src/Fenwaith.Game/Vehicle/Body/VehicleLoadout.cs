namespace Fenwaith.Game;

/// <summary>The vehicle, weapons and upgrades with which a player or a bot enters a battle.</summary>
/// <param name="CannonId">-1 to fight without a cannon.</param>
public sealed record VehicleLoadout(int TankId, int CannonId, TankSettings Vehicle, WeaponSettings Cannon, WeaponSettings Rockets)
{
    /// <summary>Returns a vehicle with the player's upgrades.</summary>
    /// <param name="hasChosenWeapons">Whether it has the weapons that the player has mounted, and not those that come with it.</param>
    public static VehicleLoadout FromProfile(UserSettings profile, int tankId, bool hasChosenWeapons)
    {
        var model = Tanks.Get(tankId);
        var chosen = new TankUpgrades(tankId).MountedWeapons;
        var cannonId = hasChosenWeapons && chosen.CannonId > 0 ? chosen.CannonId : model.DefaultCannonId;
        var rocketsId = hasChosenWeapons && chosen.LauncherId > 0 ? chosen.LauncherId : model.DefaultLauncherId;
        return new(tankId, cannonId, profile.OwnedVehicles.GetSettings(tankId),
            profile.OwnedWeapons.GetSettings(cannonId), profile.OwnedWeapons.GetSettings(rocketsId));
    }

    /// <summary>Equips a vehicle, before or after it has joined its battle. A bot that gets a new driver is equipped again.</summary>
    public void Equip(VehicleController vehicle, bool isBot)
    {
        vehicle.Owner.SetControl(VehicleControl.Bot, isOn: isBot);
        vehicle.TankId = TankId;
        vehicle.WeaponId = CannonId;
        vehicle.Stats.Apply(Tanks.Get(TankId), Vehicle, Cannon, Rockets);
        vehicle.Health.Refill(Vehicle.HitPoints);
        vehicle.Drive?.SetUp(vehicle, vehicle.Stats.MaxSpeed, vehicle.Stats.MaxReverseSpeed, isBot);
        if (isBot) vehicle.BotParts.LetAiDrive();
        if (vehicle.IsMine) GameManager.UpdateManagersByMyTankSettings(Vehicle);
        vehicle.Weapons.MountCannon(CannonId);
        vehicle.RocketLocking ??= vehicle.Node.Get<RocketLocking>();
        if (vehicle.RocketLocking != null) vehicle.RocketLocking.Setup(isPlayer: vehicle.IsMine);
        else Log.Error("Rocket Locking is still null");
        vehicle.Joints.FindWeaponJoints(); // the cannon has brought its own joints
        vehicle.Weapons.ApplyStats();
        vehicle.Weapons.Connect();
        vehicle.UpdateKinematicState();
    }
}
