using System.IO;
using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The data with which a vehicle's owner has spawned it in the room.</summary>
internal static class SpawnRecord
{
    /// <summary>
    /// Reads the data that a vehicle's owner has sent. The player and the vehicle's model are taken from the starting list instead.
    /// </summary>
    public static TankNetDto? Read(NetView view)
    {
        if ((Deserialize(view) ?? CreateMissing(view)) is not { } record) return null;
        if (view.CreationData is [_, { Int: var playerId }, { Int: var hitPoints }])
        {
            record.PlayerId = playerId;
            var validHitPoints = Math.Clamp(hitPoints, 1, TankSettings.HitPointsLimit);
            record.CurrentTankSettings = record.CurrentTankSettings with { HitPoints = validHitPoints };
        }
        if (GameConfig.startingList?.Find(record.PlayerId) is { } player) ApplyPlayerData(record, player);
        return record;
    }

    /// <summary>
    /// Applies the player's data from the starting list, which is the same on all clients. Limits the armour to the maximum of the
    /// vehicle's model.
    /// </summary>
    private static void ApplyPlayerData(TankNetDto record, GCPlayer player)
    {
        record.PlayerId = player.ID;
        record.NickName = player.NickName;
        record.TankId = player.TankId;
        record.WeaponId = player.WeaponId;
        record.IsTeamA = player.IsTeamA;
        record.IsPlatinum = player.IsPlatinum;
        record.PlayerOrderInTeam = player.OrderInTeam;
        var settings = record.CurrentTankSettings;
        var maxSettings = Tanks.Get(player.TankId).MaxSettings;
        record.CurrentTankSettings = settings with
        {
            Armour = Math.Min(settings.Armour, maxSettings.Armour),
            RicochetChance = Math.Min(settings.RicochetChance, maxSettings.RicochetChance),
        };
    }

    /// <summary>The weapons and settings with which the vehicle enters the battle.</summary>
    public static VehicleLoadout GetLoadout(TankNetDto record) =>
        new(record.TankId, record.WeaponId, record.CurrentTankSettings, record.CurrentWeaponSettings, record.CurrentRocketSettings);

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

    /// <summary>
    /// Creates the data for a vehicle whose own data can't be read. The vehicle exists in the room, so it has to exist on this client too.
    /// Otherwise, this player couldn't hit it, and the battle wouldn't end.
    /// </summary>
    private static TankNetDto? CreateMissing(NetView view)
    {
        if (view.CreationData is not [_, { Int: var playerId }, ..] || GameConfig.startingList?.Find(playerId) is not { } player)
            return null;
        var record = new TankNetDto { PlayerId = playerId, TankId = player.TankId, WeaponId = player.WeaponId };
        VehicleEquipment.EquipBot(record, GameConfig.startingList?[playerId] ?? "");
        return record;
    }
}
