using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Fills the free slots in a battle with bots.</summary>
internal sealed class BotRecruiter(RoomClient client)
{
    /// <summary>How many tiers a bot may be below or above a player's vehicle, so that beginners don't meet much stronger bots.</summary>
    private const int MaxTiersBelow = 2, MaxTiersAbove = 1;

    /// <summary>Seconds to wait for another client to add its remaining bots. A bot host adds its last ones within 6 seconds.</summary>
    private const double MaxBotWaitSeconds = 8;

    private readonly RoomBots _roomBots = new(client);

    public void FillFreeSlots(Room room)
    {
        var isOverdue = -room.GetSecondsToBots() > MaxBotWaitSeconds;
        var hasOtherClientBegun = room[RoomKeys.HasBotsKey].Int != 0 && !_roomBots.Records.Any(_roomBots.IsOwn);
        if (hasOtherClientBegun && !isOverdue) return; // it adds the remaining ones too
        AddBots(room, AppConstant.MaxGamePlayers - room.CountParticipants());
    }

    /// <summary>Adds bots. Each one is matched to another player in turn, so that everyone gets suitable opponents.</summary>
    public void AddBots(Room room, int botCount)
    {
        var host = BotHostSettings.Current;
        var roomPlayers = host.IsActive ? room.OtherPlayers : room.Players; // a bot drives the host's own vehicle
        var players = roomPlayers.Where(static player => PlayerNames.IncludesVehicle(player.Name)).ToArray();
        if (players.Length == 0) return; // the players' vehicles aren't known yet
        var existingBotCount = _roomBots.Records.Length;
        var bots = new string[botCount];
        for (var i = 0; i < bots.Length; i++)
        {
            var player = players[(existingBotCount + i) % players.Length];
            var vehicle = host.VehicleForAllBots ?? ChooseVehicle(player, room);
            Library.Prepare(vehicle.TemplatePath);
            var nick = new UserName().CreateNickAI();
            bots[i] = NewParticipant.CreateBot(nick, vehicle.Id, ChooseCannon(vehicle), room.LocalPlayer.Id);
        }
        _roomBots.Add(room, bots);
    }

    /// <summary>Picks a vehicle of a similar tier for a bot, or of the lowest one if the player's vehicle isn't known yet.</summary>
    /// <param name="room">The room that the bot will join. Its level limits the bot's tier, because the server rejects stronger
    /// bots.</param>
    public static Tank ChooseVehicle(Player player, Room room)
    {
        if (!PlayerNames.IncludesVehicle(player.Name)) return ChooseVehicle(tier: 0);
        var tankId = ParticipantRecord.Parse(player.Name).VehicleId;
        var battleLevel = BattleLevel.GetById(room[RoomKeys.Level].Int);
        return ChooseVehicle(Tanks.GetTier(tankId), battleLevel.MaxTier);
    }

    public static Tank ChooseVehicle(int tier, int tierLimit = int.MaxValue)
    {
        var minTier = Math.Min(tier - MaxTiersBelow, tierLimit);
        var maxTier = Math.Min(tier + MaxTiersAbove, tierLimit);
        var vehicles = Tanks.PlayableTanks.Where(tank => !tank.IsElite && tank.Tier >= minTier && tank.Tier <= maxTier).ToArray();
        return vehicles[Dice.NextInteger(0, vehicles.Length)];
    }

    /// <summary>Picks a random cannon for a bot, of its vehicle's tier, so that beginners don't meet stronger bots.</summary>
    public static int ChooseCannon(Tank vehicle)
    {
        var cannons = Weapons.GetCannonsOfTier(vehicle.Tier);
        return cannons[Dice.NextInteger(0, cannons.Count)];
    }
}
