namespace Fenwaith.Game;

/// <summary>Fills the free slots in a battle with bots.</summary>
/// <param name="host">The settings of a bot host, a client that only drives bots. Null for a player's game, which adds bots if no host
/// does.</param>
internal sealed class BotRecruiter(RoomClient client, BotHostSettings? host = null)
{
    /// <summary>Seconds to wait for another client to add its remaining bots. A bot host adds its last ones within 6 seconds.</summary>
    private const double MaxBotWaitSeconds = 8;

    private readonly RoomBots _roomBots = new(client);

    public void FillFreeSlots(Room room)
    {
        var hasBots = room[RoomKeys.HasBotsKey].Int != 0;
        var hasOtherClientBegun = hasBots && !_roomBots.Records.Any(_roomBots.IsOwn);
        var secondsSinceBotsWereDue = -room.GetSecondsToBots();
        var isOverdue = secondsSinceBotsWereDue > MaxBotWaitSeconds;
        if (hasOtherClientBegun && !isOverdue) return; // it adds the remaining ones too

        AddBots(room, AppConstant.MaxGamePlayers - room.CountParticipants());
    }

    /// <summary>Adds bots. Each one is matched to another player in turn, so that everyone gets suitable opponents.</summary>
    public void AddBots(Room room, int botCount)
    {
        // A bot host isn't a player who needs opponents.
        var roomPlayers = host == null ? room.Players : room.OtherPlayers;
        var players = roomPlayers.Where(static player => PlayerNames.IncludesVehicle(player.Name)).ToArray();
        if (players.Length == 0) return; // the players' vehicles aren't known yet

        var existingBotCount = _roomBots.Records.Length;
        var bots = new string[botCount];
        for (var i = 0; i < bots.Length; i++)
        {
            var player = players[(existingBotCount + i) % players.Length]; // continues where the existing bots end
            var vehicle = host?.VehicleForAllBots ?? BotEquipment.ChooseVehicle(player, room);
            Library.Prepare(vehicle.TemplatePath); // loads the model before the battle begins
            var nick = new UserName().CreateNickAI();
            bots[i] = NewParticipant.CreateBot(nick, vehicle.Id, BotEquipment.ChooseCannon(vehicle), room.LocalPlayer.Id);
        }
        _roomBots.Add(room, bots);
    }
}

/// <summary>Chooses random vehicles and cannons for bots, so that beginners don't meet much stronger ones.</summary>
internal static class BotEquipment
{
    private const int MaxTiersBelow = 2, MaxTiersAbove = 1;

    /// <summary>Picks a vehicle of a similar tier as a player's, or of the lowest one if the player's vehicle isn't known yet.</summary>
    /// <param name="room">The room that the bot will join. Its level limits the tier, because the server rejects stronger bots.</param>
    public static Tank ChooseVehicle(Player player, Room room)
    {
        if (!PlayerNames.IncludesVehicle(player.Name)) return ChooseVehicle(playerTier: 0);
        var tankId = ParticipantRecord.Parse(player.Name).VehicleId;
        var battleLevel = BattleLevel.GetById(room[RoomKeys.Level].Int);
        return ChooseVehicle(Tanks.GetTier(tankId), battleLevel.MaxTier);
    }

    public static Tank ChooseVehicle(int playerTier, int maxBotTier = int.MaxValue)
    {
        var minTier = Math.Min(playerTier - MaxTiersBelow, maxBotTier);
        var maxTier = Math.Min(playerTier + MaxTiersAbove, maxBotTier);
        var vehicles = Tanks.PlayableTanks.Where(tank => !tank.IsElite && tank.Tier >= minTier && tank.Tier <= maxTier).ToArray();
        return vehicles[Dice.NextInteger(0, vehicles.Length)];
    }

    /// <summary>Picks a cannon of the vehicle's tier.</summary>
    public static int ChooseCannon(Tank vehicle)
    {
        var cannonIds = Weapons.GetCannonIdsOfTier(vehicle.Tier);
        return cannonIds[Dice.NextInteger(0, cannonIds.Count)];
    }
}
