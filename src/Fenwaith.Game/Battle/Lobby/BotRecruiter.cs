using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Fills the free slots in a battle with bots.</summary>
internal static class BotRecruiter
{
    // Bots may be this many tiers below or above a player's vehicle. That keeps beginners from meeting much stronger bots.
    private const int TiersBelow = 2, TiersAbove = 1;

    /// <summary>Seconds to wait for another client to add its remaining bots. A bot host adds its last ones within 6 seconds.</summary>
    private const double MaxDelaySeconds = 8;

    public static void FillFreePlaces(Room room)
    {
        var hasBots = room[GameNetwork.RoomParam_IsAiPlayer].Int != 0;
        var isOverdue = GameNetwork.SecondsToBots(room) < -MaxDelaySeconds;
        if (hasBots && !isOverdue && !GameNetwork.LobbyAiPlayers.Any(GameNetwork.IsOwnBot)) return; // another client adds the bots
        AddBots(room, GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount);
    }

    /// <summary>
    /// Adds bots to the room. Each one is matched to a different player in turn, so that all players get suitable opponents.
    /// </summary>
    public static void AddBots(Room room, int places)
    {
        var drivers = MenuAiManager.IsActiveAI ? room.Others : room.Players;
        var players = drivers.Where(static player => !GameNetwork.IsFromMenu(player.Name)).ToArray();
        if (players.Length == 0) return; // the players' vehicles aren't known yet
        var before = GameNetwork.LobbyAiPlayerCount;
        var bots = new string[places];
        for (var i = 0; i < bots.Length; i++)
        {
            var tank = MenuAiManager.OnlyTank ?? ChooseVehicle(players[(before + i) % players.Length], room);
            Library.Prepare(tank.TemplatePath);
            bots[i] = GameNetwork.BuildAiPlayerName(new UserName().CreateNickAI(), tank.GetTankID(), ChooseCannon(tank));
        }
        GameNetwork.SetRoomAiPlayers(room, bots);
    }

    /// <summary>
    /// Picks a vehicle for a bot, of a similar tier to a player's vehicle. The vehicle of players who have just come from the menu isn't
    /// known yet, so they get a bot of the lowest tier.
    /// </summary>
    /// <param name="room">The room's level limits the tier, because the server rejects stronger bots, whatever vehicle the player claims to
    /// have.</param>
    public static Tank ChooseVehicle(Player player, Room room)
    {
        if (GameNetwork.IsFromMenu(player.Name)) return ChooseVehicle(tier: 0);
        var vehicle = GameNetwork.DepackTankIdFromNetPlayerName(player.Name);
        var level = BattleLevel.Of(room[GameNetwork.RoomParam_MatchMakingId].Int);
        return ChooseVehicle(TankManager.Instance.ResolveTierById(vehicle), level.MaxTier);
    }

    public static Tank ChooseVehicle(int tier, int lastTier = int.MaxValue)
    {
        var lowest = Math.Min(tier - TiersBelow, lastTier);
        var highest = Math.Min(tier + TiersAbove, lastTier);
        var fitting = Tanks.ForPlayers.Where(tank => !tank.IsAceTank && tank.Tier >= lowest && tank.Tier <= highest).ToArray();
        return fitting[Dice.NextInteger(0, fitting.Length)];
    }

    /// <summary>
    /// Picks a random cannon for a bot, of the same tier as its vehicle. It often belongs to another vehicle, because players swap cannons
    /// too. Its tier is never higher, so that beginners don't meet stronger bots.
    /// </summary>
    public static int ChooseCannon(Tank tank)
    {
        var cannons = WeaponManager.Instance.GetPrimaryWeaponTierIDList(tank.Tier);
        return cannons[Dice.NextInteger(0, cannons.Count)];
    }
}
