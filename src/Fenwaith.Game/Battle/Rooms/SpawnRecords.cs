using System.IO;

namespace Fenwaith.Game;

/// <summary>
/// Creates and reads the record with which a client spawns a vehicle in the room. The client sends three values: the record, the player's
/// id and the hit points. The last two are repeated, because the server can check them without reading the record.
/// </summary>
internal sealed class SpawnRecords(BattleRoster roster, UserSettings profile, BotHostSettings botHost)
{
    public TankNetDto Create(GCPlayer player)
    {
        var record = new TankNetDto();
        record.SetPlayer(player);
        if (roster.OwnBots.Contains(player)) EquipWithStockSettings(record);
        else EquipFromProfile(record);
        return record;
    }

    /// <summary>Fills in the player's upgraded settings and weapons, with the boosters for this battle.</summary>
    private void EquipFromProfile(TankNetDto record)
    {
        record.NickName = profile.CreateClanNick(record.NickName);
        var boosters = new VehicleBoosters(record.TankId, profile);
        record.CurrentTankSettings = boosters.ApplyBoosters(profile.OwnedVehicles.GetSettings(record.TankId));
        if (record.WeaponId > 0)
            record.CurrentWeaponSettings = boosters.ApplyWeaponBoosters(profile.OwnedWeapons.GetSettings(record.WeaponId));
        var launcherId = new TankUpgrades(record.TankId).MountedWeapons.LauncherId;
        if (launcherId > 0) record.CurrentRocketSettings = profile.OwnedWeapons.GetSettings(launcherId);
    }

    /// <summary>Fills in stock settings, because players pay to be ahead of bots. A bot host uses the upgrades in its profile.</summary>
    private void EquipWithStockSettings(TankNetDto record)
    {
        var vehicle = Tanks.Get(record.TankId);
        var settings = botHost.IsActive
            ? profile.OwnedVehicles.GetSettings(record.TankId)
            : vehicle.GetSettings(protectionLevel: 0, mobilityLevel: 0, viewRangeLevel: 0);
        // Another client chose the bot's vehicle, which may not exist. The server rejects vehicles with too few hit points, and the bot
        // would then exist on this client only.
        var listedTier = PlayerNames.GetVehicleTier(roster.StartingList?[record.PlayerId] ?? "");
        var hitPoints = Math.Max(settings.HitPoints, BattleLevel.GetMinBotHitPoints(listedTier));
        record.CurrentTankSettings = settings with { HitPoints = hitPoints };
        record.CurrentWeaponSettings = Weapons.Get(record.WeaponId).GetSettings(level: 0);
        record.CurrentRocketSettings = Weapons.Get(vehicle.DefaultLauncherId).GetSettings(level: 0);
    }

    /// <summary>Reads a record. The values checked by the server and the starting list take precedence over those in the record.</summary>
    /// <returns>Null if the data can't be read, and the vehicle isn't on the starting list either.</returns>
    public TankNetDto? Read(NetView view)
    {
        var record = Deserialize(view) ?? CreateReplacement(view);
        if (record == null) return null;

        if (view.CreationData is [_, var checkedPlayerId, var checkedHitPoints])
        {
            record.PlayerId = checkedPlayerId.Int;
            var hitPoints = Math.Clamp(checkedHitPoints.Int, 1, TankSettings.HitPointsLimit);
            record.CurrentTankSettings = record.CurrentTankSettings with { HitPoints = hitPoints };
        }

        if (roster.StartingList?.Find(record.PlayerId) is { } player)
        {
            record.SetPlayer(player);
            record.CurrentTankSettings = LimitProtection(record.CurrentTankSettings, Tanks.Get(player.TankId).MaxSettings);
        }
        return record;
    }

    /// <summary>Limits what reduces the damage of hits, so that a forged record can't make a vehicle invulnerable.</summary>
    private static TankSettings LimitProtection(TankSettings settings, TankSettings maxSettings) => settings with
    {
        Armour = Math.Min(settings.Armour, maxSettings.Armour),
        RicochetChance = Math.Min(settings.RicochetChance, maxSettings.RicochetChance),
    };

    private static TankNetDto? Deserialize(NetView view)
    {
        try
        {
            return TankNetDto.Deserialize(view.CreationData is [var bytes, ..] ? bytes.Bytes : []);
        }
        catch (Exception problem) when (problem is IOException or FormatException)
        {
            Log.Error($"{view} has an unreadable record: {problem.Message}");
            return null;
        }
    }

    /// <summary>Replaces unreadable data, because a vehicle that exists in the room must also exist on this client.</summary>
    private TankNetDto? CreateReplacement(NetView view)
    {
        if (view.CreationData is not [_, var playerId, ..]) return null;
        if (roster.StartingList?.Find(playerId.Int) is not { } player) return null;
        var record = new TankNetDto { PlayerId = playerId.Int, TankId = player.TankId, WeaponId = player.WeaponId };
        EquipWithStockSettings(record);
        return record;
    }
}
