namespace Fenwaith.Game;

/// <summary>The vehicle, weapons and upgrades with which a player or a bot enters a battle.</summary>
/// <param name="CannonId">-1 to fight without a cannon.</param>
public sealed record VehicleLoadout(int TankId, int CannonId, TankSettings Vehicle, WeaponSettings Cannon, WeaponSettings Rockets)
{
    /// <summary>Returns the player's own weapons and upgrades, or the default weapons of the vehicle's model if they have none.</summary>
    /// <param name="hasChosenWeapons">Whether the player has chosen the weapons. Other vehicles get the default ones.</param>
    public static VehicleLoadout FromProfile(UserSettings profile, int tankId, bool hasChosenWeapons)
    {
        var (model, mountedWeapons) = (Tanks.Get(tankId), new TankUpgrades(tankId).MountedWeapons);
        var cannonId = hasChosenWeapons && mountedWeapons.CannonId > 0 ? mountedWeapons.CannonId : model.DefaultCannonId;
        var rocketsId = hasChosenWeapons && mountedWeapons.LauncherId > 0 ? mountedWeapons.LauncherId : model.DefaultLauncherId;
        return new(tankId, cannonId, profile.OwnedVehicles.GetSettings(tankId),
            profile.OwnedWeapons.GetSettings(cannonId), profile.OwnedWeapons.GetSettings(rocketsId));
    }

    /// <summary>
    /// Gives a vehicle these weapons and settings. The vehicle may have joined its battle already, or do so later. A bot that gets a new
    /// driver is equipped again.
    /// </summary>
    public void Equip(VehicleController vehicle, bool isBot)
    {
        vehicle.Owner.SetControl(VehicleControl.Bot, isOn: isBot);
        vehicle.TankId = TankId;
        vehicle.WeaponId = CannonId;
        vehicle.Stats.Apply(Tanks.Get(TankId), Vehicle);
        vehicle.Stats.Apply(Cannon, Rockets);
        vehicle.MaxHP = Vehicle.HitPoints;
        vehicle.Drive?.SetUp(vehicle, vehicle.Stats.MaxSpeed, vehicle.Stats.MaxReverseSpeed, isBot);
        if (isBot) vehicle.BotParts.LetAiDrive();
        if (vehicle.IsMine) GameManager.UpdateManagersByMyTankSettings(Vehicle);
        MountCannon(vehicle);
        vehicle.RocketLocking ??= vehicle.Node.Get<RocketLocking>();
        if (vehicle.RocketLocking != null) vehicle.RocketLocking.Setup(isBot, vehicle.IsMine);
        else Log.Error("Rocket Locking is still null");
        vehicle.Joints.FindWeaponJoints(); // the cannon has brought its own joints
        vehicle.Weapons.ApplyStats();
        vehicle.Weapons.Connect();
        vehicle.UpdateKinematicState();
    }

    /// <summary>Replaces the cannon of the vehicle's template with the chosen one.</summary>
    private void MountCannon(VehicleController vehicle)
    {
        if (CannonId == 0) Log.Error("Weapon id is 0 :" + vehicle.Node.Name);
        var templatePath = CannonId > 0 ? Weapons.Get(CannonId).TemplatePath : null;
        foreach (var hub in vehicle.Weapons.Hubs)
        {
            if (!hub.IsPrimary || !hub.IsReplaceable || hub.jointPoint is not { } joint) continue;
            if (joint.ChildCount > 0) joint.Child(0).Destroy();
            if (templatePath == null) continue;
            if (Library.Find<Template>(templatePath) is { } template) hub.weapon = CreateCannon(template, joint);
            else Log.Error($"Weapon instantiate fault :{vehicle.Node.Name} weapon path: {templatePath}");
        }
    }

    private static Weapon? CreateCannon(Template template, Node joint)
    {
        var model = template.Instantiate(joint);
        model.LocalPosition = default;
        model.LocalRotation = Quaternion.Identity;
        model.LocalScale = Vector3.One;
        return model.Get<Weapon>();
    }
}
