using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Decides with which settings and weapons a vehicle enters the battle.</summary>
internal static class VehicleEquipment
{
    /// <summary>Creates the data that this client sends to the others when it spawns a vehicle.</summary>
    public static TankNetDto CreateRecord(GCPlayer player)
    {
        var isBot = GameConfig.AiPlayers.Contains(player);
        var record = new TankNetDto
        {
            NickName = isBot ? player.NickName : UserSettings.Instance.CreateClanNick(player.NickName), // bots have no clan
            PlayerId = player.ID,
            TankId = player.TankId,
            WeaponId = player.WeaponId,
            IsTeamA = player.IsTeamA,
            IsPlatinum = player.IsPlatinum,
            PlayerOrderInTeam = player.OrderInTeam,
        };
        if (isBot) EquipBot(record, GameConfig.startingList?[player.ID] ?? "");
        else EquipPlayer(record);
        return record;
    }

    /// <summary>Fills in the player's upgraded settings, and the boosters for this battle.</summary>
    private static void EquipPlayer(TankNetDto record)
    {
        var boosters = new VehicleBoosters(record.TankId);
        record.CurrentTankSettings = boosters.ApplyBoosters(UserSettings.Instance.OwnedVehicles.GetSettings(record.TankId));
        var weapons = UserSettings.Instance.OwnedWeapons;
        if (record.WeaponId > 0)
        {
            var cannon = weapons.GetSettings(record.WeaponId);
            record.CurrentWeaponSettings = boosters.ApplyWeaponBoosters(cannon);
        }
        var launcherId = new TankUpgrades(record.TankId).MountedWeapons.LauncherId;
        if (launcherId > 0) record.CurrentRocketSettings = weapons.GetSettings(launcherId);
    }

    /// <summary>
    /// Fills in the stock settings of the bot's vehicle and weapons. Bots get no upgrades or boosters, because players wouldn't pay for
    /// advantages that their enemies have too.
    /// </summary>
    /// <param name="listedRecord">The bot's record on the starting list.</param>
    public static void EquipBot(TankNetDto record, string listedRecord)
    {
        var settings = BotHostSettings.Current.IsActive
            ? UserSettings.Instance.OwnedVehicles.GetSettings(record.TankId)
            : Tanks.Get(record.TankId).GetSettings(protectionLevel: 0, mobilityLevel: 0, viewRangeLevel: 0);
        // Another client chose the bot's vehicle, which may not exist. The server rejects vehicles with too few hit points, and the bot
        // would then exist on this client only.
        var minHitPoints = BattleLevel.GetMinBotHitPoints(PlayerNames.GetVehicleTier(listedRecord));
        record.CurrentTankSettings = settings with { HitPoints = Math.Max(settings.HitPoints, minHitPoints) };
        record.CurrentWeaponSettings = Weapons.Get(record.WeaponId).GetSettings(0);
        var launcherId = Tanks.Get(record.TankId).DefaultLauncherId;
        record.CurrentRocketSettings = Weapons.Get(launcherId).GetSettings(0);
    }
}
