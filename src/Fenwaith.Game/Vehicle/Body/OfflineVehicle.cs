namespace Fenwaith.Game;

/// <summary>Sets up the vehicles of battles without a server.</summary>
public static class OfflineVehicle
{
    private const int PlatinumChancePercent = 40;

    /// <summary>Generates the player data of a vehicle that stands in the scene.</summary>
    public static void SetUp(VehicleController vehicle)
    {
        vehicle.PlayerId = Dice.NextInteger(1, 1000);
        var randomPercent = Dice.NextInteger(1, 100);
        vehicle.NickName = "Offline" + vehicle.PlayerId.ToString(CultureInfo.InvariantCulture);
        var tankId = Tanks.FindIdByTemplateName(vehicle.Node.Name);
        vehicle.TankId = tankId > 0 ? tankId : Tanks.StarterId;
        vehicle.Setup(vehicle.IsMine);
        if (vehicle.Node.Get<AIController>() is { } bot) StartBot(vehicle, bot);
        vehicle.Drive?.SetUp(vehicle, vehicle.Stats.MaxSpeed, vehicle.Stats.MaxReverseSpeed, vehicle.IsLocalBot);
        GameConfig.Player = new()
        {
            ID = vehicle.PlayerId,
            IsTeamA = vehicle.Owner.IsTeamA,
            IsPlatinum = randomPercent < PlatinumChancePercent,
            NickName = vehicle.NickName,
            TankId = vehicle.TankId,
            WeaponId = new TankUpgrades(vehicle.TankId).MountedWeapons.CannonId,
        };
        vehicle.Stats.RocketBand = 1;
        vehicle.RocketLocking?.Setup(isPlayer: vehicle.IsMine);
        if (!vehicle.IsMine || vehicle.Weapons.Cannon is not { } weapon) return;
        GameGuiManager.Instance?.ControlPanel.Rockets.Show(weapon.Capacity);
    }

    private static void StartBot(VehicleController vehicle, AIController bot)
    {
        vehicle.Owner.SetControl(VehicleControl.Bot, isOn: true);
        vehicle.BotParts.LetAiDrive();
        bot.StartBot();
        vehicle.UpdateKinematicState();
    }
}
